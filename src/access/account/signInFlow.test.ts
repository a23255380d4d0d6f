/*
 * Pins down how failures are worded, which form faults are found, and when an account counts as
 * fresh. The tables call pure functions; the last test runs `enterByEmail` on test platforms,
 * where single sign-in calls can be replaced by refusals.
 */
import { expect, it } from "vitest";
import { t } from "@/language/dictionary";
import { createTestPlatform } from "@/test/testPlatform";
import { isFreshSignup } from "@/vault/shared/deviceTrust";
import { enterByEmail, failureText, faultOf, type Typed } from "./signInFlow";

/**
 * The spaces must not count as a fault, and "secret" has exactly the six characters that are
 * needed; "12345" below is one short.
 */
const ASHA: Typed = { tab: "signup", name: " Asha ", email: " asha@example.com ", password: "secret" };
const refusing = (code: string) => () => Promise.reject(new Error(`Firebase: Error (auth/${code}).`));

// The code is matched in any case. An unknown one is cut out and the remaining words are shown, or
// the general text if none remain. "constructor" must not find what every object inherits.
it.each([
  ["Firebase: Error (auth/too-many-requests).", "Too many attempts. Wait a minute and try again."],
  ["Firebase: Error (AUTH/Invalid-Credential).", "Email or password is wrong."],
  ["Firebase: This account is closed (auth/user-disabled).", "This account is closed"],
  ["Firebase: Error (auth/constructor).", "Could not sign in"],
  ["Sign-in cancelled. Try again.", "Sign-in cancelled. Try again."],
])("says %j as %j", (message, text) => {
  expect(failureText(new Error(message), (key) => t("en", key))).toBe(text);
});

it.each<[Partial<Typed>, string | null]>([
  [{}, null],
  [{ name: " A " }, "au_err_name"],
  [{ name: "", tab: "login" }, null],
  [{ email: "asha@example" }, "au_err_email_pw"],
  [{ password: "12345" }, "au_err_email_pw"],
])("finds in a form with %j the fault %j", (change, fault) => {
  expect(faultOf({ ...ASHA, ...change })).toBe(fault);
});

it("counts only a new account as fresh: one that exists is logged in to, and is never deleted as mistyped", async () => {
  const user = { uid: "uid-asha", name: "Asha", email: "asha@example.com" };
  const first = createTestPlatform({ account: null });
  const second = createTestPlatform({ account: null, signIn: { emailSignup: refusing("email-already-in-use") } });
  expect([await enterByEmail(first, ASHA), await enterByEmail(second, ASHA)]).toEqual([user, user]);
  expect([first, second].map(({ session }) => isFreshSignup(session, user.uid))).toEqual([true, false]);

  // When the login fails too, the refusal of the signup is what comes out, not the wrong password.
  second.signIn.emailLogin = refusing("invalid-credential");
  await expect(enterByEmail(second, ASHA)).rejects.toThrow("email-already-in-use");
});
