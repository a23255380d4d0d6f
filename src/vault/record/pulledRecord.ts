import type { Fields } from "../journal/journalOps";
import type { CopyWithKeys } from "../keeper/sealedCopy";
import { type HeldKeys, type Safe, holdKeyPair, journalKeys, keyPairOf, makeKeys, openKeyPair } from "../safe";
import { endRemoving } from "./businessList";

/**
 * Puts the cloud's copy of a business in place of the one on this device, within a turn of its own. Answers the document
 * with the changes of this device that the cloud does not have; the next save writes them.
 */
export async function writePulledRecord(
  safe: Safe,
  keys: HeldKeys,
  bizId: string,
  copy: CopyWithKeys,
  document: Fields,
): Promise<Fields> {
  const { records, cipher, journal } = safe;
  const { secret } = keys;
  const stored = keyPairOf(keys, bizId) ?? (await openKeyPair(safe, records.readHead(bizId), secret));
  const keyPair = stored ?? (await openKeyPair(safe, copy, secret));
  if (keyPair) holdKeyPair(keys, bizId, keyPair);
  // Only a copy of a damaged record came without keys. Whatever is entered next needs some.
  else makeKeys(keys, bizId);
  // The business is back on this device.
  safe.deleted.delete(bizId);
  endRemoving(safe, [bizId]);
  await askForSnapshot(safe, bizId);
  const replayed = await journal.replay(bizId, journalKeys(keys, bizId), document, undefined);
  const wrap = await cipher.encryptVault(secret, copy.salt, keyPairOf(keys, bizId) ?? "");
  const outcome = await records.replaceOwner(bizId, copy, wrap, stored !== null);
  if (outcome !== "ok") throw new Error("The device could not store the business.");
  keys.unsaved.delete(bizId);
  return replayed;
}

/** Nobody knows which of the server's entries a copy from elsewhere holds: live sync has to start from its snapshot. */
export async function askForSnapshot({ journal }: Safe, bizId: string): Promise<void> {
  const meta = await journal.store.meta(bizId);
  const value = {
    ...meta,
    restored: 1 as const,
    ...(meta.joined && { adopt: "anybody" as const, staffSnap: undefined }),
  };
  await journal.queued(() => journal.store.change({ meta: { biz: bizId, value } }));
}
