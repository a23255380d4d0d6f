import type { Fields } from "../journal/journalOps";
import type { CopyWithKeys } from "../keeper/sealedCopy";
import { type HeldKeys, type Safe, holdKeyPair, journalKeys, keyPairOf, makeKeys } from "../safe";
import { endRemoving } from "./businessList";
import type { RecordHead } from "./vaultRecord";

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
  const holdKeysOf = async ({ salt = "", ownerWrap }: Partial<RecordHead>) => {
    if (!ownerWrap || keys.business.has(bizId)) return;
    const keyPair = await cipher.decryptVault(secret, salt, ownerWrap.iv, ownerWrap.data).catch(() => null);
    if (keyPair) holdKeyPair(keys, bizId, keyPair);
  };
  await holdKeysOf(records.readHead(bizId) ?? {});
  const isKnownHere = keys.business.has(bizId);
  await holdKeysOf(copy);
  // The business is back on this device.
  safe.deleted.delete(bizId);
  endRemoving(safe, [bizId]);
  await askForSnapshot(safe, bizId);
  const replayed = await journal.replay(bizId, journalKeys(keys, bizId), document, undefined);
  // Only a copy from a damaged record came without keys. Whatever is entered next needs some.
  if (!keys.business.has(bizId)) makeKeys(keys, bizId);
  const wrap = await cipher.encryptVault(secret, copy.salt, keyPairOf(keys, bizId) ?? "");
  const outcome = await records.replaceOwner(bizId, copy, wrap, isKnownHere);
  if (outcome !== "ok") throw new Error("The device could not store the business.");
  keys.unsaved.delete(bizId);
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
