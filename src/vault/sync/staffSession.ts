import { deepEqual } from "../journal/merge3";
import type { Safe } from "../safe";
import type { KeyedLink } from "./link";
import { canLogIn, readInvites } from "./memberKeys";

/** Locks, and has the lock screen say why. */
function signOut({ get, set }: Safe) {
  set({ loginEnded: true });
  get().lock();
}

/** After a merge: signs a member out who may no longer log in, and else gives him the rights that he has now. */
export function followStaffList(safe: Safe): void {
  const { session, staff } = safe.get();
  if (session?.kind !== "staff") return;
  const member = staff.find(({ id }) => id === session.staffId);
  if (!canLogIn(member)) return signOut(safe);
  const perms = member.perms ?? [];
  if (!deepEqual(perms, session.perms)) safe.set({ session: { ...session, perms } });
}

/**
 * The server has refused the business. On a member's own phone that is all he ever learns of his removal: he is signed
 * out, and his PIN opens nothing. What he has not sent stays for a new login.
 */
export async function signOutRefused(safe: Safe, bizId: string): Promise<void> {
  const { records, platform } = safe;
  const { session, staff } = safe.get();
  if (session?.kind !== "staff" || records.readHead(bizId)?.owner) return;
  const email = staff.find(({ id }) => id === session.staffId)?.loginEmail?.toLowerCase();
  if (!email) return;
  // Not he is refused, but the one who had this phone before him and is still signed in. What he is typing comes first.
  // On a PC, it may be the owner of another firm.
  if (email !== platform.signIn.currentUser()?.email?.toLowerCase())
    return platform.page.asksBeforeLeaving() || !safe.get().isForStaffAlone() ? undefined : safe.get().setUser(null);
  signOut(safe);
  await safe.inTurn(async () => {
    const { [session.staffId]: _, ...others } = records.readHead(bizId)?.wraps ?? {};
    if (safe.mayWrite(bizId)) await records.rewrap(bizId, others);
  });
}

/** On a member's own phone: the PIN that the owner has given him meanwhile opens the business from now on, and no other. */
export async function takeNewPin({ safe, bizId, kid, check }: KeyedLink): Promise<void> {
  const { records } = safe;
  // On the owner's device, a PIN can be newer than the server's.
  if (records.readHead(bizId)?.owner) return;
  const invites = await readInvites(safe);
  check();
  const { session } = safe.get();
  const own = invites.find(
    (invite) => session?.kind === "staff" && invite.bizId === bizId && invite.staffId === session.staffId,
  );
  if (own?.key.kid !== kid) return;
  const { salt, iv, data } = own.key;
  await safe.inTurn(async () => {
    check();
    const wraps = records.readHead(bizId)?.wraps ?? {};
    // Each login wraps the key anew, but only a new PIN has a new salt.
    if (wraps[own.staffId]?.salt !== salt) await records.rewrap(bizId, { ...wraps, [own.staffId]: { salt, iv, data } });
  });
}
