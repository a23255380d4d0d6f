import { isEmail } from "@/base/typed";
import type { BizState } from "@/store/bizState";
import type { Staff } from "@/store/records/staff";
import { PIN_RULE } from "@/vault/shared/ownerSecret";
import type { StaffKey } from "../language/en";

/** A member's app login as it is being typed. */
export interface LoginDraft {
  email: string;
  /** Empty keeps the PIN that the member has. */
  pin: string;
  perms: string[];
}

/** What the result line says. */
export interface LoginResult {
  ok: boolean;
  says: StaffKey;
}

export const LOGIN_FAILED: LoginResult = { ok: false, says: "login_failed" };

/** The login as the member has it, also without any rights, or else the one to start from. */
export const loginDraftOf = ({ loginEmail, perms = [] }: Staff, otherEmail = ""): LoginDraft => ({
  email: loginEmail || otherEmail,
  pin: "",
  perms: loginEmail || perms.length > 0 ? perms : ["home", "sales", "attendance"],
});

/**
 * A login as it was typed into a form that began with `opened`, with what another device has set since in the member `now`.
 * Else an old form would bring back a right that was taken away.
 */
export function upToDate(typed: LoginDraft, opened: LoginDraft, now?: Staff): LoginDraft {
  if (!now?.loginEmail) return typed;
  const kept = (now.perms ?? []).filter((perm) => typed.perms.includes(perm) || !opened.perms.includes(perm));
  const ticked = typed.perms.filter((perm) => !opened.perms.includes(perm) && !kept.includes(perm));
  return { ...typed, email: typed.email === opened.email ? now.loginEmail : typed.email, perms: [...kept, ...ticked] };
}

/** Gives a member a login or changes it. It is called saved only once the device has stored it. */
export async function saveLogin(
  biz: BizState,
  staffId: string,
  { email, pin, perms }: LoginDraft,
): Promise<LoginResult> {
  const loginEmail = email.trim().toLowerCase();
  if (!isEmail(loginEmail)) return { ok: false, says: "err_login_email" };
  if (pin ? !PIN_RULE.test(pin) : !biz.staffHasLogin(staffId)) return { ok: false, says: "err_pin" };

  const isSet = await biz.setStaffLogin(staffId, loginEmail, pin, perms);
  return isSet ? stored(biz, pin ? "login_saved" : "login_updated") : LOGIN_FAILED;
}

/** Takes a member's login away. It is called removed only once the device has stored that. */
export const removeLogin = async (biz: BizState, staffId: string): Promise<LoginResult> =>
  (await biz.removeStaffLogin(staffId)) ? stored(biz, "login_revoked") : LOGIN_FAILED;

// The journal is not enough: the lock screen goes by the saved business and its list of logins.
const stored = async (biz: BizState, says: StaffKey): Promise<LoginResult> =>
  (await biz.flushSave()) ? { ok: true, says } : LOGIN_FAILED;
