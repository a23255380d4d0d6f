import type { BizState } from "@/store/bizState";
import type { Fields } from "../journal/journalOps";
import { type HeldKeys, type Safe, holdKeyPair, journalKeys, openedDocument } from "../safe";

/**
 * Opens the owner's copy of a business with the secret that the keys hold, and puts back what its last save missed.
 * Throws when the secret does not open it; then the keys are as they were.
 */
export async function openOwnerCopy(safe: Safe, keys: HeldKeys, bizId: string): Promise<Fields> {
  const opened = await safe.records.openOwner(bizId, keys.secret);
  keys.business.delete(bizId);
  if (opened.keyPair) holdKeyPair(keys, bizId, opened.keyPair);
  const watermark = safe.records.readHead(bizId)?.jw?.owner;
  return safe.journal.replay(bizId, journalKeys(keys, bizId), opened.document, watermark);
}

/** The state of a business that has just been opened. Nothing of the one before it stays. */
export const openedState = (document: Fields, activeBizId: string): Partial<BizState> => ({
  ...openedDocument(document),
  activeBizId,
  locked: false,
  hasVault: true,
  storageFull: false,
  openElsewhere: false,
});

/**
 * Begins to work with an opened business. Throws when it was deleted, or another window took the vault, while it was
 * opening: nothing that is entered here would be stored.
 */
export function beginSession(safe: Safe, keys: HeldKeys, state: Partial<BizState>): void {
  if (!safe.mayWrite(state.activeBizId ?? "")) throw new Error("This window cannot store the business.");
  safe.keys = keys;
  safe.set(state);
}

/**
 * Runs a task in its turn, in the one window that has the vault. Records are looked for again when another window had it
 * meanwhile, or when they could not be read before.
 */
export async function withVault<T>(safe: Safe, task: () => Promise<T>): Promise<T> {
  // Before the turn: the window may be giving up the vault, which takes a turn of its own.
  await safe.window.hold();
  return safe.inTurn(async () => {
    if (!safe.window.isHeld()) throw new Error("Another window has the vault.");
    await readRecords(safe);
    return task();
  });
}

/** Looks for the records on the device, unless they are known. */
export async function readRecords(safe: Safe): Promise<void> {
  const { window, records } = safe;
  if (records.isComplete() && safe.knownSince === window.times() && window.isHeld()) return;
  await records.load(safe.readMeta()?.salt ?? "", window.isHeld());
  safe.knownSince = window.times();
}
