import { object } from "@/base/reply";
import { persistedDocument } from "@/store/records/document";
import type { Fields } from "../journal/journalOps";
import { businessKeyId, joinKeys, newSalt, splitKeys } from "../cipher/keys";
import { belongsTo, moveToAccount } from "../account/remembered";
import { deepEqual } from "../journal/merge3";
import type { JournalKeys } from "../journal/openEntry";
import { businessKeyFor } from "../record/saving";
import type { KeyWrap } from "../record/vaultRecord";
import { type HeldKeys, type Safe, journalKeys, keyPairOf, openKeyPair } from "../safe";
import { sealSecretsAnew } from "../shared/deviceSecrets";
import { markBack } from "../shared/syncMarks";
import { findArrived } from "./exchange";
import { type Link, withKeys } from "./link";
import { canLogIn, readMemberKeys, serverKey } from "./memberKeys";
import { formerPins, owedUnderNewPin, settle, unsentLogins } from "../account/unsettled";
import { SyncError, type SyncRequest, accepted, codeOf, createBusinessRequest } from "./syncRequest";

/** Offers a key pair under the owner's PIN, and answers the one that the server holds afterwards. */
async function deposit({ cipher }: Safe, request: SyncRequest, secret: string, keyPair: string, replace: boolean) {
  const salt = newSalt();
  const kid = await businessKeyId(splitKeys(keyPair).sk);
  const body = { kid, salt, ...(await cipher.encryptVault(secret, salt, keyPair)), ...(replace && { replace }) };
  const { key } = await request("keys/owner", object({ key: serverKey }), { method: "PUT", body });
  const openWith = (pin: string) => cipher.decryptVault(pin, key.salt, key.iv, key.data).then(splitKeys, () => null);
  return { isOurs: key.kid === kid, kid: key.kid, opened: await openWith(secret), openWith };
}

/** The keys that all devices of the business use: the first that were deposited. */
async function claimOwnerKey({ safe, bizId, request }: Link, secret: string, ours: JournalKeys, replace: boolean) {
  const keyPair = joinKeys(ours.businessKey, ours.ownerOnlyKey);
  await request(`claim?after=${safe.journal.currentWatermark(bizId).srv}`, accepted, { method: "POST" });
  let { isOurs, kid, opened, openWith } = await deposit(safe, request, secret, keyPair, replace);
  if (isOurs && opened && !opened.ok && ours.ownerOnlyKey)
    ({ opened } = await deposit(safe, request, secret, keyPair, true));
  if (!isOurs && !opened) {
    for (const pin of await formerPins(safe.platform.storage, safe.cipher, bizId, ours.ownerOnlyKey))
      opened ??= await openWith(pin);
    if (!opened) throw new SyncError("OTHER_PIN");
    await deposit(safe, request, secret, joinKeys(opened.sk, opened.ok), true);
  }
  if (!isOurs && opened && (await businessKeyId(opened.sk)) !== kid) throw new SyncError("KEY_CHECK");
  const businessKey = opened && !isOurs ? opened.sk : ours.businessKey;
  return { kid, keys: { businessKey, ownerOnlyKey: opened?.ok ?? ours.ownerOnlyKey } };
}

/**
 * Stores the session's keys with the owner's copy alone, within the caller's turn. Sealing the staff copy under new keys
 * takes long, and the snapshot that follows takes its place anyway.
 */
async function saveKeys({ safe, bizId }: Link, held: HeldKeys, taken = takeState(safe, bizId)): Promise<void> {
  const { wraps = {}, jw } = safe.records.readHead(bizId) ?? {};
  const keyPair = keyPairOf(held, bizId);
  if (!keyPair) throw new SyncError("NO_KEY");
  if (!safe.mayWrite(bizId)) throw new SyncError("BUSY");
  const job = {
    salt: held.salt,
    wraps,
    jw: { ...jw, owner: taken.watermark },
    owner: { secret: held.secret, keyPair },
  };
  const outcome = await safe.records.save(bizId, taken.document, job).catch(() => "refused");
  if (outcome !== "ok") throw new SyncError("SAVE_FAILED");
  held.unsaved.delete(bizId);
}

const takeState = ({ get, journal }: Safe, bizId: string) => ({
  document: persistedDocument(get()) as Fields,
  watermark: journal.currentWatermark(bizId),
});

/** Makes the business the account's, and this device's keys those of the owner's other devices. */
export async function claimKeys(link: Link, held: HeldKeys, uid: string): Promise<void> {
  const { safe, bizId } = link;
  const { storage } = safe.platform;
  // Of a business that the server has, it knows the account better than a note that anybody at this PC can write.
  const { joined } = await link.journal.journalMeta(bizId);
  if (!joined && !belongsTo(storage, bizId, uid)) throw new SyncError("FORBIDDEN");
  if (!held.business.has(bizId) || held.unsaved.has(bizId)) {
    // The server keeps the first key for good, so it gets none that a power cut could take from this device.
    await safe.inTurn(async () => {
      await businessKeyFor(safe, held, bizId);
      link.check();
      if (held.unsaved.has(bizId)) await saveKeys(link, held);
    });
  }
  const ours = journalKeys(held, bizId);
  const { secret } = held;
  if (!ours || !secret) throw new SyncError("NO_KEY");
  const hasNewPin = owedUnderNewPin(storage, "keys").includes(bizId);
  const { kid, keys } = await claimOwnerKey(link, secret, ours, hasNewPin);
  moveToAccount(storage, bizId, uid);
  markBack(storage, bizId);
  if (hasNewPin && held.secret === secret) settle(storage, "keys", bizId);
  if (keys.businessKey !== ours.businessKey || keys.ownerOnlyKey !== ours.ownerOnlyKey)
    await adoptKeys(link, held, ours, keys, kid);
}

/** Moves the business to other keys: the journal first, then the record, and with the next whole save the recovery keys. */
async function adoptKeys(link: Link, held: HeldKeys, from: JournalKeys, to: JournalKeys, kid: string) {
  const { safe, bizId, journal } = link;
  const isOtherKey = to.businessKey !== from.businessKey;
  // Sealed anew, one whose reply was lost would count as another entry. The server has none under another business key.
  if (!isOtherKey && (await journal.journalMeta(bizId)).joined)
    await findArrived(await withKeys(link, from)).catch((error: unknown) => {
      if (codeOf(error) !== "RESYNC") throw error;
    });
  const wraps = isOtherKey ? await readMemberKeys(link, kid).catch((): Record<string, KeyWrap> => ({})) : null;
  // A staff PIN that was chosen here holds, but nobody can put the other key under it: it has to be set again.
  for (const { staffId } of wraps ? unsentLogins(safe.platform.storage, bizId) : []) delete wraps![staffId];
  const hold = ({ businessKey, ownerOnlyKey }: JournalKeys) => {
    held.business.set(bizId, businessKey);
    if (ownerOnlyKey) held.ownerOnly.set(bizId, ownerOnlyKey);
  };

  await safe.inTurn(async () => {
    link.check();
    // Until the record has the new keys it opens none of the entries, so it must hold all that they do.
    await saveKeys(link, held);
    if (!(await safe.journal.retryFailed(bizId))) throw new SyncError("SAVE_FAILED");
    // The server's snapshot has a proof under the former key, which the owner's next device does not know.
    await journal.setJournalMeta(bizId, isOtherKey ? { adopt: "anybody" } : { snapNo: undefined });
    if (isOtherKey) await sealSecretsAnew(safe.platform.storage, bizId, from.businessKey, to.businessKey);
    link.check();
    const former = safe.records.readHead(bizId)?.wraps ?? {};
    const { staff } = safe.get();
    const taken = takeState(safe, bizId);
    // At one and the same moment, so that each entry is either written anew or made with the new keys.
    hold(to);
    held.unsaved.add(bizId);
    await journal.rekeyJournal(bizId, from, to).catch(() => {
      hold(from);
      throw new SyncError("SAVE_FAILED");
    });
    held.renewed.add(bizId);
    // Before the save: a wrap of the old key beside the new one would be published as a login that opens nothing.
    if (wraps && !deepEqual(wraps, former)) await safe.records.rewrap(bizId, wraps);
    await saveKeys(link, held, taken);
    link.check();
    const lost = wraps
      ? staff.filter((member) => canLogIn(member) && member.id in former && !(member.id in wraps))
      : [];
    const names = lost.map(({ name }) => name).join(", ");
    const text = `Set the staff login again for ${names}: this device now uses the business key from your other device.`;
    if (lost.length > 0) safe.set({ syncNote: { text, dupes: [] } });
  });
}

/** After a new PIN: deposits the keys of the businesses that are not open. What fails is tried in the next cycle. */
export async function depositUnderNewPin({ safe, bizId: open, check }: Link, held: HeldKeys, uid: string) {
  const { storage } = safe.platform;
  for (const bizId of owedUnderNewPin(storage, "keys")) {
    const { secret } = held;
    if (bizId === open || !belongsTo(storage, bizId, uid)) continue;
    const keyPair = await openKeyPair(safe, safe.records.readHead(bizId), secret);
    check();
    if (!keyPair) continue;
    const request = createBusinessRequest(safe.platform, bizId);
    const isThere = await deposit(safe, request, secret, keyPair, true).then(
      ({ isOurs }) => isOurs,
      () => false,
    );
    check();
    if (isThere && held.secret === secret) settle(storage, "keys", bizId);
  }
}
