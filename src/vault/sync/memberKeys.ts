import { object, oneOf, type Shape, soundOf, text } from "@/base/reply";
import type { Staff } from "@/store/records/staff";
import type { KeyWrap } from "../record/vaultRecord";
import type { Safe } from "../safe";
import type { KeyedLink, Link } from "./link";
import { mayLogIn } from "../shared/staffLoginIndex";
import { unsentLogins } from "../account/unsettled";
import { SyncError, accepted, createSyncRequest } from "./syncRequest";

/** The business key under somebody's PIN, as the server keeps it. */
interface ServerKey extends KeyWrap {
  kid: string;
}

/** A business that has given an account a login. */
export interface Invite {
  bizId: string;
  staffId: string;
  key: ServerKey;
}

const wrap = { kid: text, salt: text, iv: text, data: text };
export const serverKey: Shape<ServerKey> = object(wrap);
const held = object({ keys: soundOf(object({ ...wrap, holder: text })) });
/** The account's own businesses are no invitations. */
const mine = object({
  businesses: soundOf(object({ bizId: text, staffId: text, role: oneOf("staff"), key: serverKey })),
});

/** By staff id. */
type Wraps = Record<string, KeyWrap>;

export const canLogIn = (member: Staff | undefined): member is Staff & { loginEmail: string } =>
  member !== undefined && mayLogIn(member);

/** The logins that the signed-in account has been given. */
export async function readInvites({ platform }: Safe): Promise<Invite[]> {
  return (await createSyncRequest(platform)("/api/sync/mine", mine)).businesses;
}

/** The staff's wraps of this business key that the server has. */
export async function readMemberKeys({ request }: Link, kid: string): Promise<Wraps> {
  const { keys } = await request("keys/*", held);
  const members = keys.filter((key) => key.holder !== "owner" && key.kid === kid);
  return Object.fromEntries(members.map(({ holder, salt, iv, data }) => [holder, { salt, iv, data }]));
}

const putKey = ({ request, kid }: KeyedLink, staffId: string, email: string, { salt, iv, data }: KeyWrap) =>
  request("members", accepted, { method: "PUT", body: { email, staffId, key: { kid, salt, iv, data } } });

const deleteKey = ({ request }: Link, staffId: string) =>
  request(`members/${encodeURIComponent(staffId)}`, accepted, { method: "DELETE" });

/** One login that the server refuses must not hold up the bills. */
function unlessRefused(error: unknown) {
  if (!(error instanceof SyncError && error.status === 400)) throw error;
}

type UnsentLogins = ReturnType<typeof unsentLogins>;

/** Tells the server of logins that were set or revoked on this device, once their entries are pushed. */
export async function sendLogins(link: KeyedLink, logins: UnsentLogins): Promise<void> {
  const { safe, bizId } = link;
  for (const { staffId, isSet, confirm } of logins) {
    // In a turn: the wrap may still be on its way into the record.
    const wrap = await safe.inTurn(async () => safe.records.readHead(bizId)?.wraps[staffId]);
    const member = safe.get().staff.find(({ id }) => id === staffId);
    if (!isSet || !canLogIn(member) || !wrap) await deleteKey(link, staffId);
    else await putKey(link, staffId, member.loginEmail, wrap).catch(unlessRefused);
    confirm();
  }
}

/**
 * Makes the keys agree with the staff list. `theirs` were read before the list was pulled to its end, so the list knows
 * of every login among them. See "Staff logins" in docs/sync.md.
 */
export async function reconcileMemberKeys(link: KeyedLink, staff: Staff[], theirs: Wraps): Promise<void> {
  const { safe, bizId } = link;
  const stored = () => safe.records.readHead(bizId)?.wraps ?? {};
  const isChangedHere = (staffId: string) =>
    unsentLogins(safe.platform.storage, bizId).some((login) => login.staffId === staffId);
  const ours = stored();
  const changes = new Map<string, KeyWrap | null>();
  for (const staffId of new Set([...Object.keys(ours), ...Object.keys(theirs)])) {
    if (isChangedHere(staffId)) continue;
    const member = staff.find(({ id }) => id === staffId);
    const isMerelyInactive = Boolean(member?.loginEmail);
    if (!canLogIn(member)) {
      if (theirs[staffId]) await deleteKey(link, staffId);
      if (ours[staffId] && !isMerelyInactive) changes.set(staffId, null);
    } else if (!theirs[staffId]) await putKey(link, staffId, member.loginEmail, ours[staffId]).catch(unlessRefused);
    // Each login wraps the key anew, but only a new PIN has a new salt.
    else if (theirs[staffId].salt !== ours[staffId]?.salt) changes.set(staffId, theirs[staffId]);
  }
  if (changes.size === 0) return;
  await safe.inTurn(async () => {
    link.check();
    const wraps = { ...stored() };
    for (const [staffId, wrap] of changes) {
      if (isChangedHere(staffId)) continue;
      if (wrap) wraps[staffId] = wrap;
      else delete wraps[staffId];
    }
    await safe.records.rewrap(bizId, wraps);
  });
}
