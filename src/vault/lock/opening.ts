import type { BizState } from "@/store/bizState";
import { persistedDocument } from "@/store/records/document";
import { CLOUD_OFF_KEY } from "@/store/session/sessionFields";
import { rememberedAccount } from "../account/remembered";
import type { Fields } from "../journal/journalOps";
import { mendList } from "../record/businessList";
import { migrateOldVault } from "../record/oldVault";
import { type HeldKeys, type Safe, emptyKeys, journalKeys, makeKeys, openedDocument } from "../safe";
import { type Books, asOwnerSaid, putBack } from "../staff/ownersWord";
import { putRight } from "../staff/putRight";

/** The state of a business that has just been opened. Nothing of the one before it stays. */
export const openedState = (document: Fields, activeBizId: string): Partial<BizState> => ({
  ...openedDocument(document),
  activeBizId,
  locked: false,
  hasVault: true,
  storageFull: false,
  openElsewhere: false,
  loginEnded: false,
  syncNote: null,
});

/**
 * Begins to work with an opened business. Throws when it was deleted, or another window took the vault, while it was
 * opening: nothing that is entered here would be stored. An owner's business never shows without keys, which a damaged
 * record can lack: the journal would miss the first bill.
 */
export function beginSession(safe: Safe, keys: HeldKeys, state: Partial<BizState>, own?: Books): void {
  const bizId = state.activeBizId ?? "";
  if (!safe.mayWrite(bizId)) throw new Error("This window cannot store the business.");
  if (keys.kind === "owner" && !keys.business.has(bizId)) makeKeys(keys, bizId);
  if (safe.keys && safe.keys !== keys) emptyKeys(safe.keys);
  safe.keys = keys;
  const { books, wrong } = asOwnerSaid(state, own);
  safe.set({ ...books, ...lastBackup(safe, bizId) });
  const journalled = journalKeys(keys, bizId);
  if (safe.journal.leftOut.has(bizId))
    void import("../staff/ownerNotes").then(({ tellLeftOut }) => tellLeftOut(safe, bizId));
  if (wrong.length === 0 || !journalled) return;
  putRight(safe, bizId, journalled, persistedDocument(state as BizState) as Fields);
  safe.set({ syncNote: { text: [state.syncNote?.text ?? [], putBack(wrong)].flat().join("\n"), dupes: [] } });
}

/** The time of the last backup counts for the business's own account alone: another one holds no copy of it. */
function lastBackup({ get, platform: { storage } }: Safe, bizId: string): Partial<BizState> {
  const { user } = get();
  const account = rememberedAccount(storage, bizId);
  return user && account ? { lastSync: account === user.uid ? storage.get("ravelkit.lastSync") : null } : {};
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

/** Looks for the marks and the records on the device, unless they are known. */
export async function readRecords(safe: Safe): Promise<void> {
  const { window, records } = safe;
  if (records.isComplete() && safe.knownSince === window.times() && window.isHeld()) return;
  await safe.marks.load(window.isHeld());
  // Also when another window of this device stopped the sync.
  if (safe.platform.storage.get(CLOUD_OFF_KEY) === "1") safe.set({ cloudOff: true });
  if (window.isHeld()) await migrateOldVault(safe);
  await records.load(safe.readMeta()?.salt ?? "", window.isHeld());
  if (window.isHeld()) await mendList(safe);
  // What this window deleted, another one may have brought back.
  for (const { id } of safe.readMeta()?.businesses ?? []) safe.deleted.delete(id);
  safe.knownSince = window.times();
}
