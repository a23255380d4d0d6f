import { isEmail } from "@/base/typed";
import { errorText } from "@/base/unknown";
import type { TextKey } from "@/language/texts";
import type { Account, Platform } from "@/platform/platform";
import type { BizState } from "@/store/bizState";
import { setFreshSignup } from "@/vault/shared/deviceTrust";

export type User = NonNullable<BizState["user"]>;

/** What the sign-in form holds. */
export interface Typed {
  tab: "signup" | "login";
  name: string;
  email: string;
  password: string;
}

const FAILURES: Readonly<Record<string, TextKey>> = {
  "invalid-credential": "au_wrong_credentials",
  "invalid-login-credentials": "au_wrong_credentials",
  "user-not-found": "au_no_account",
  "wrong-password": "au_wrong_credentials",
  "email-already-in-use": "au_account_exists",
  "weak-password": "au_pw_short",
  "invalid-email": "au_email_bad",
  "too-many-requests": "au_too_many",
  "network-request-failed": "au_no_internet",
  "popup-closed-by-user": "au_google_closed",
  "popup-blocked": "au_popup_blocked",
  "account-exists-with-different-credential": "au_email_other_method",
  "operation-not-allowed": "au_fb_disabled",
  "unauthorized-domain": "au_fb_domain",
  "invalid-api-key": "au_fb_key_missing",
  "app-not-authorized": "au_not_authorised",
};

/** A failure of the sign-in service in the user's words. */
export function failureText(failure: unknown, t: (key: TextKey) => string): string {
  const message = errorText(failure);
  const code = /\((?:auth|permission)\/([a-z-]+)\)/i.exec(message)?.[1].toLowerCase() ?? "";
  if (Object.hasOwn(FAILURES, code)) return t(FAILURES[code]);
  const rest = message
    .replace(/^Firebase:\s*/, "")
    .replace(/\s*\([\w-]+\/[\w-]+\)\.?/, "")
    .replace(/^Error:?$/, "");
  return rest.trim() || t("au_signin_failed");
}

/** The account as the store keeps it; what the service does not know is taken from the form. */
export const userOf = ({ uid, displayName, email }: Account, name = "", typedEmail = ""): User => ({
  uid,
  name: displayName || name || "Owner",
  email: email || typedEmail,
});

/** What is still wrong with the form, if anything. */
export function faultOf({ tab, name, email, password }: Typed): TextKey | null {
  if (tab === "signup" && name.trim().length < 2) return "au_err_name";
  return isEmail(email.trim()) && password.length >= 6 ? null : "au_err_email_pw";
}

/** Signs up or logs in. Whoever signs up a second time, with the right password, is simply let in. */
export async function enterByEmail({ signIn, session }: Platform, typed: Typed): Promise<User> {
  const name = typed.name.trim();
  const email = typed.email.trim();
  const logIn = () => signIn.emailLogin(email, typed.password);

  async function signUp() {
    try {
      const made = await signIn.emailSignup(name, email, typed.password);
      setFreshSignup(session, made.uid);
      return made;
    } catch (refusal) {
      if (!errorText(refusal).includes("email-already-in-use")) throw refusal;
      return logIn().catch(() => Promise.reject(refusal as Error));
    }
  }

  return userOf(await (typed.tab === "signup" ? signUp() : logIn()), name, email);
}
