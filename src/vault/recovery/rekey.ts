import { businessKeyId, joinKeys, newSalt, splitKeys } from "../cipher/keys";
import { beginSession, openedState } from "../lock/opening";
import { type Done, refused } from "../lock/ownerSecretActions";
import { listEntry } from "../record/saving";
import { noteNewPin } from "../account/unsettled";
import { type Fields, recordsIn } from "../journal/journalOps";
import { type Safe, newKeys, openedDocument } from "../safe";
import { noteStaffCopy, unboxStaffCopy } from "../lock/staffCopy";

const NOT_OF_THIS = "The recovery key does not match this business. Set up recovery again from the device you use.";

/** Whether something that the owner has sealed in the staff copy has opened. */
const hasOpened = (document: Fields, stored: Fields) =>
  Object.keys(stored).some((list) => {
    const sealed = new Set(recordsIn(stored[list]).flatMap(({ id, _o }) => (_o ? [id] : [])));
    return recordsIn(document[list]).some(({ id, _o }) => !_o && sealed.has(id));
  });

/** Opens the business from its staff copy, and seals it as the owner's copy under the new secret. */
export async function rekeyFromRecovery(safe: Safe, bizId: string, keyPair: string, secret: string): Promise<Done> {
  const { records, journal } = safe;
  const { storage } = safe.platform;
  const { sk: businessKey, ok: ownerOnlyKey } = splitKeys(keyPair);
  // Staff have the business key too: alone it does not make anybody the owner.
  if (!ownerOnlyKey) return refused(NOT_OF_THIS);
  const meta = safe.readMeta();
  const target = records.readHead(bizId)?.staff ? bizId : (meta?.activeId ?? bizId);
  const head = records.readHead(target);
  if (!head?.staff)
    return refused("This device has no copy of the business to recover. Use the device where you run the app.");
  const isOwners = !head.ownersKey || head.ownersKey === (await businessKeyId(ownerOnlyKey));
  const stored = isOwners && (await records.openStaff(target, businessKey).catch(() => null));
  if (!stored) return refused(NOT_OF_THIS);
  const document = await unboxStaffCopy(safe, stored, ownerOnlyKey, { document: null });
  const keys = newKeys("owner", secret, newSalt());
  keys.business.set(target, businessKey);
  keys.ownerOnly.set(target, ownerOnlyKey);
  const journalled = { businessKey, ownerOnlyKey };
  // Staff saved without seeing the owner's last changes of hidden lists.
  const current = await journal.replay(target, journalled, document, head.jw?.staff, head.jw?.owner);
  // Only the owner's real key opens where he has set up recovery. Staff can take that away, so all else tells, too.
  const isReal = head.ownersKey || openedDocument(current).business.recoveryMethod || hasOpened(document, stored);
  if (!isReal) return refused(NOT_OF_THIS);

  // Before the change, for a power cut in it; and after it, for an upload that ended meanwhile.
  noteNewPin(storage, target);
  await noteStaffCopy(safe, target, journalled);
  await safe.marks.stored();
  const outcome = await records
    .save(target, current, {
      salt: keys.salt,
      wraps: head.wraps,
      jw: { ...head.jw, owner: journal.currentWatermark(target) },
      owner: { secret, keyPair: joinKeys(businessKey, keys.ownerOnly.get(target)) },
      hasNewSecret: true,
    })
    .catch(() => "refused");
  if (outcome !== "ok") return refused("Failed to reset PIN.");
  noteNewPin(storage, target);
  const state = openedState(current, target);
  const businesses = meta?.businesses ?? [listEntry(target, state.business?.name)];
  safe.writeMeta({ salt: keys.salt, activeId: target, businesses });
  beginSession(safe, keys, { ...state, businesses, session: { kind: "owner" }, pickBiz: false });
  return { ok: true };
}
