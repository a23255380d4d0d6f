import type { Fields } from "../journal/journalOps";
import type { OwnerCopy } from "../keeper/sealedCopy";
import { type HeldKeys, type Safe, holdKeyPair, journalKeys, keyPairOf } from "../safe";
import { markStopgapKeys } from "../shared/syncMarks";
import { endRemoving } from "./businessList";

/**
 * Puts the cloud's copy of a business in place of the one on this device, within a turn of its own. Answers the document
 * with the changes of this device that the cloud does not have; the next save writes them.
 */
export async function writePulledRecord(
  safe: Safe,
  keys: HeldKeys,
  bizId: string,
  copy: OwnerCopy,
  document: Fields,
): Promise<Fields> {
  const { records, cipher, journal } = safe;
  const head = records.readHead(bizId);
  if (!keys.business.has(bizId) && head?.ownerWrap) {
    const { iv, data } = head.ownerWrap;
    const keyPair = await cipher.decryptVault(keys.secret, head.salt, iv, data).catch(() => null);
    if (keyPair) holdKeyPair(keys, bizId, keyPair);
  }
  // The business is back on this device.
  safe.deleted.delete(bizId);
  endRemoving(safe, [bizId]);
  await askForSnapshot(safe, bizId);
  const replayed = await journal.replay(bizId, journalKeys(keys, bizId), document, undefined);
  const keyPair = keyPairOf(keys, bizId);
  if (!keyPair) markStopgapKeys(safe.platform.storage, bizId, true);
  const wrap = keyPair ? await cipher.encryptVault(keys.secret, copy.salt, keyPair) : null;
  const outcome = await records.replaceOwner(bizId, copy.salt, copy, wrap);
  if (outcome !== "ok") throw new Error("The device could not store the business.");
  return replayed;
}

/** Nobody knows which of the server's entries a copy from elsewhere holds: live sync has to start from its snapshot. */
export async function askForSnapshot({ journal }: Safe, bizId: string): Promise<void> {
  const meta = await journal.store.meta(bizId);
  if (meta.joined) {
    const value = { ...meta, adopt: "anybody" as const, staffSnap: undefined };
    await journal.queued(() => journal.store.change({ meta: { biz: bizId, value } }));
  }
}
