import { QUICK_ROUNDS } from "@/test/startDevice";
import { createCipher } from "@/vault/cipher/cipher";
import type { Fields, JournalOp } from "@/vault/journal/journalOps";
import { type CloudDevice, type Member, OWNER, RAVI } from "./devices";
import type { TestCloud } from "./testCloud";

const cipher = createCipher(QUICK_ROUNDS);

/** The key that a member's PIN opens, and its name. */
async function memberKey(cloud: TestCloud, bizId: string, member: Member) {
  const { businesses } = await cloud.as(member)("GET /api/sync/mine");
  const { key } = businesses.find((business: { bizId: string }) => business.bizId === bizId);
  return { kid: key.kid, businessKey: await cipher.unwrapStaffKey(member.pin, key.salt, key.iv, key.data) };
}

/**
 * Sends an entry that a member has written himself, past the program: sealed with the key that his PIN opens, like any
 * other. Changes can also be given as the text that is sealed.
 */
export async function forge(cloud: TestCloud, bizId: string, changes: JournalOp[] | string, member: Member = RAVI) {
  const { kid, businessKey } = await memberKey(cloud, bizId, member);
  const text = typeof changes === "string" ? changes : JSON.stringify(changes);
  const sealed = await cipher.encryptWithKey(businessKey, text);
  const entry = { opId: `console:${sealed.iv}`, deviceId: "console", author: member.staffId, ...sealed };
  const { ok } = await cloud.as(member)(`POST /api/sync/${bizId}/push`, { kid, entries: [entry] });
  if (!ok) throw new Error("The server took no entry.");
}

/**
 * Puts a snapshot in place of the server's that a member has changed himself, at a PC where the owner's account is signed
 * in.
 */
export async function forgeSnapshot(cloud: TestCloud, bizId: string, change: (books: Fields) => Fields) {
  const { kid, businessKey } = await memberKey(cloud, bizId, RAVI);
  const { iv, data, proof } = await cloud.as(OWNER)(`GET /api/sync/${bizId}/snapshot`);
  const books = JSON.parse(await cipher.decryptWithKey(businessKey, iv, data)) as Fields;
  const sealed = await cipher.encryptWithKey(businessKey, JSON.stringify(change(books)));
  const [business] = await cloud.database.query<{ last_seq: number }>("select last_seq from businesses");
  const body = { seq: Number(business.last_seq), kid, iv: sealed.iv, proof, parts: [sealed.data] };
  const { ok } = await cloud.as(OWNER)(`PUT /api/sync/${bizId}/snapshot`, body);
  if (!ok) throw new Error("The server took no snapshot.");
}

/**
 * Changes the staff copy that lies on a device's disk, and has the owner's next unlock open that one. Answers the record,
 * which is what a folder backup holds.
 */
export async function forgeStaffCopy(
  { platform }: CloudDevice,
  bizId: string,
  change: (books: Fields) => Fields,
  ahead = 9,
) {
  const disk = await platform.databases.open("ravelkit-vault", 1, []);
  const k = `ravelkit.vault.${bizId}`;
  const record = JSON.parse(await (await disk.get<{ v: Blob }>("blobs", [k]))!.v.text());
  const { salt, iv, data } = record.wraps[RAVI.staffId];
  const businessKey = await cipher.unwrapStaffKey(RAVI.pin, salt, iv, data);
  const books = JSON.parse(await cipher.decryptWithKey(businessKey, record.staff.iv, record.staff.data)) as Fields;
  const staff = await cipher.encryptWithKey(businessKey, JSON.stringify(change(books)));
  // As if the journal had lost what staff did since.
  const jw = { ...record.jw, staff: { ...record.jw.owner, seq: record.jw.owner.seq + ahead, ahead } };
  const v = JSON.stringify({ ...record, staff, jw });
  await disk.write([{ store: "blobs", put: { k, v } }]);
  return v;
}
