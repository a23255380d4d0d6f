import { isEmail } from "@/base/typed";
import type { Staff } from "@/store/records/staff";
import { newSalt } from "../cipher/keys";
import type { Fields } from "../journal/journalOps";
import { type HeldKeys, type Safe, newKeys } from "../safe";
import { PIN_RULE } from "../shared/ownerSecret";
import { beginSession, openedState, withVault } from "../lock/opening";
import { type Saving, businessKeyFor } from "../record/saving";
import { type StaffMatch, mayLogIn, readStaffLoginIndex } from "../shared/staffLoginIndex";

/** Logins of staff: each opens a business with a PIN of its own, and sees only what it may. */
export interface StaffLoginActions {
  /** Gives a staff member a login or changes it; an empty PIN keeps the present one. False for a bad e-mail or PIN. */
  setStaffLogin(staffId: string, email: string, pin: string, perms: string[]): Promise<boolean>;
  /** Takes a login away; false in a staff session, where it does nothing. */
  removeStaffLogin(staffId: string): Promise<boolean>;
  staffHasLogin(staffId: string): boolean;
  /** The businesses that an e-mail and a PIN open, to be entered with `enterAsStaff`. */
  staffAuth(email: string, pin: string): Promise<StaffMatch[]>;
  /** Ids of the businesses that the last login opened. */
  staffVerifiedIds(): string[];
  /** Opens a business for a staff member whom the last `staffAuth` found there. */
  enterAsStaff(bizId: string, staffId: string): Promise<boolean>;
}

/** Older logins may have shorter PINs than new ones. */
const PIN_TRIED = /^\d{4,12}$/;

const securityEntry = { module: "security", entityType: "staff", outcome: "success" } as const;

export function staffLoginActions(safe: Safe, saving: Saving): StaffLoginActions {
  const { get, set, platform, services, records, cipher } = safe;

  const memberOf = (document: Fields, staffId: string) =>
    (document.staff as Staff[] | undefined)?.find((member) => member.id === staffId);

  const changeMember = (staffId: string, patch: Partial<Staff>) =>
    set((state) => ({
      staff: state.staff.map((member) => (member.id === staffId ? { ...member, ...patch } : member)),
    }));

  /** Changes who can open a business, from what is stored at that moment. */
  const rewrap = (bizId: string, change: (wraps: Wraps) => Wraps) =>
    safe.inTurn(async () => {
      const head = records.readHead(bizId);
      if (head && safe.mayWrite(bizId)) await records.rewrap(bizId, change(head.wraps));
      // Who has a login is no field of the store, yet the screens that ask `staffHasLogin` must ask again.
      set({});
    });

  async function wrapUnder(pin: string, keys: HeldKeys, bizId: string) {
    const businessKey = PIN_RULE.test(pin) && (await safe.inTurn(() => businessKeyFor(safe, keys, bizId)));
    if (!businessKey) return undefined;
    const salt = newSalt();
    return { salt, ...(await cipher.wrapStaffKey(pin, salt, businessKey)) };
  }

  /** A staff copy as staff see it, with what the journal has had since. */
  async function broughtUpToDate(bizId: string, businessKey: string, stored: Fields) {
    const { document, setAside } = await safe.boxing.unboxDocument(stored, null);
    const watermark = records.readHead(bizId)?.jw?.staff;
    const journalled = { businessKey, ownerOnlyKey: null };
    return { current: await safe.journal.replay(bizId, journalled, document, watermark), setAside };
  }

  async function tryLogin(bizId: string, staffId: string, email: string, pin: string): Promise<StaffMatch | null> {
    const wrap = records.readHead(bizId)?.wraps[staffId];
    if (!wrap) return null;
    const businessKey = await cipher.unwrapStaffKey(pin, wrap.salt, wrap.iv, wrap.data);
    const stored = await records.openStaff(bizId, businessKey);
    const isLetIn = (found?: Staff): found is Staff =>
      found !== undefined && mayLogIn(found) && found.loginEmail?.toLowerCase() === email;
    let member = memberOf(stored, staffId);
    // Until the next whole save, a new login stands in the journal alone.
    if (!isLetIn(member)) member = memberOf((await broughtUpToDate(bizId, businessKey, stored)).current, staffId);
    if (!isLetIn(member)) return null;
    safe.verified.push({ bizId, staffId, businessKey });
    const match = { bizId, staffId, name: member.name, perms: member.perms ?? [] };
    if (!(await cipher.isOldStaffKey(pin, wrap.salt, wrap.iv, wrap.data))) return match;
    // Wrapped again, an old login is as hard to guess as a new one. A login changed meanwhile stays as it is.
    const renewed = { salt: wrap.salt, ...(await cipher.wrapStaffKey(pin, wrap.salt, businessKey)) };
    const { wraps = {} } = records.readHead(bizId) ?? {};
    if (wraps[staffId]?.data === wrap.data && safe.mayWrite(bizId))
      await records.rewrap(bizId, { ...wraps, [staffId]: renewed });
    return match;
  }

  async function enter(bizId: string, staffId: string): Promise<boolean> {
    const login = safe.verified.find((entry) => entry.bizId === bizId && entry.staffId === staffId);
    if (!login) return false;
    if (safe.keys) await saving.write(safe.keys, get());
    // Nothing of the owner's session may stay behind in the one of his staff, nor a PIN that he has only typed.
    cipher.clearKeyCache();
    await records.forget();
    const keys = newKeys("staff");
    keys.business.set(bizId, login.businessKey);
    const stored = await records.openStaff(bizId, login.businessKey);
    const { current, setAside } = await broughtUpToDate(bizId, login.businessKey, stored);
    keys.setAside.set(bizId, setAside);
    const member = memberOf(current, staffId);
    // The journal can know of a login revoked since the staff copy was written.
    if (!member || !mayLogIn(member)) return false;
    beginSession(safe, keys, {
      ...openedState(current, bizId),
      businesses: safe.readMeta()?.businesses ?? get().businesses,
      pickBiz: false,
      // The owner's may name what somebody is paid.
      syncNote: null,
      session: { kind: "staff", staffId, name: member.name, perms: member.perms ?? [] },
    });
    return true;
  }

  return {
    async setStaffLogin(staffId, email, pin, perms) {
      const { activeBizId: bizId, staff } = get();
      const { keys } = safe;
      const loginEmail = email.trim().toLowerCase();
      if (!bizId || keys?.kind !== "owner" || !isEmail(loginEmail)) return false;
      const member = staff.find(({ id }) => id === staffId);
      const wrap = pin ? await wrapUnder(pin, keys, bizId) : records.readHead(bizId)?.wraps[staffId];
      if (!wrap || get().activeBizId !== bizId || safe.keys !== keys) return false;
      changeMember(staffId, { loginEmail, perms });
      const written = pin && rewrap(bizId, (wraps) => ({ ...wraps, [staffId]: wrap }));
      get().addAuditLog({
        ...securityEntry,
        action: "staff.login_configured",
        entityId: staffId,
        summary: `Configured login credentials and permissions for "${member?.name || staffId}" (${loginEmail})`,
        diff: { perms: { old: member?.perms ?? [], new: perms } },
      });
      safe.scheduleSave();
      // With other rights alone, it could take the place of a new PIN from another device.
      if (pin || member?.loginEmail !== loginEmail) services.liveSync.publishMemberKey(bizId, staffId, loginEmail);
      await written;
      return true;
    },

    async removeStaffLogin(staffId) {
      const { activeBizId: bizId, staff } = get();
      if (!bizId || safe.keys?.kind !== "owner") return false;
      const member = staff.find(({ id }) => id === staffId);
      changeMember(staffId, { loginEmail: "", perms: [] });
      const written = rewrap(bizId, ({ [staffId]: _, ...others }) => others);
      get().addAuditLog({
        ...securityEntry,
        action: "staff.login_removed",
        entityId: staffId,
        summary: `Revoked login access for staff member "${member?.name || staffId}"`,
      });
      safe.scheduleSave();
      services.liveSync.publishMemberKey(bizId, staffId, null);
      await written;
      return true;
    },

    staffHasLogin(staffId) {
      const { activeBizId } = get();
      return Boolean(activeBizId && records.readHead(activeBizId)?.wraps[staffId]);
    },

    async staffAuth(typed, pin) {
      const email = typed.trim().toLowerCase();
      safe.verified = [];
      if (!email || !PIN_TRIED.test(pin)) return [];
      return withVault(safe, async () => {
        safe.verified = [];
        const matches: StaffMatch[] = [];
        for (const entry of readStaffLoginIndex(platform.storage)) {
          if (entry.loginEmail !== email || entry.status !== "active") continue;
          const match = await tryLogin(entry.bizId, entry.staffId, email, pin).catch(() => null);
          if (match) matches.push(match);
        }
        cipher.clearKeyCache();
        return matches;
      });
    },

    staffVerifiedIds: () => [...new Set(safe.verified.map(({ bizId }) => bizId))],

    async enterAsStaff(bizId, staffId) {
      const entered = await withVault(safe, () => enter(bizId, staffId)).catch(() => false);
      const { session } = get();
      if (!entered || session?.kind !== "staff") return false;
      services.liveSync.start();
      get().addAuditLog({
        ...securityEntry,
        businessId: bizId,
        actorType: "staff",
        actorId: staffId,
        actorName: session.name,
        action: "security.staff_login",
        entityId: staffId,
        summary: `${session.name} logged in`,
      });
      return true;
    },
  };
}

type Wraps = NonNullable<ReturnType<Safe["records"]["readHead"]>>["wraps"];
