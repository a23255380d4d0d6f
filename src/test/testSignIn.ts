import type { Account, SignIn } from "@/platform/platform";
import { noSignIn } from "@/platform/signIn/noSignIn";
import { waitForUser } from "@/platform/signIn/waitForUser";
import type { Device, TestWindow } from "@/test/testDevice";

export interface TestAccount {
  uid: string;
  email: string;
  displayName?: string;
  /** As after a Google sign-in. Whoever signs up with a password has not proven his address. */
  emailVerified?: boolean;
}

/** The sign-in project of the emulator, which the tokens name. */
export const TEST_PROJECT = "demo-local";

/** An unsigned ID token like the emulator's, good for an hour from now. */
function testToken({ uid, email, emailVerified = false }: TestAccount, signedInAt: number): string {
  const now = Math.floor(Date.now() / 1000);
  const encode = (part: object) =>
    btoa(JSON.stringify(part)).replaceAll("+", "-").replaceAll("/", "_").replaceAll("=", "");
  const project = { aud: TEST_PROJECT, iss: `https://securetoken.google.com/${TEST_PROJECT}` };
  const person = { sub: uid, user_id: uid, email, email_verified: emailVerified };
  return `${encode({ alg: "none", typ: "JWT" })}.${encode({ ...project, ...person, auth_time: signedInAt, iat: now, exp: now + 3600 })}.`;
}

const asUser = ({ uid, email, displayName }: TestAccount): Account => ({
  uid,
  email,
  displayName: displayName ?? null,
});

/** Signs a device in or out, and tells its windows. */
export function signInAs(device: Device, account: TestAccount | null) {
  device.account = account;
  device.signedInAt = Math.floor(Date.now() / 1000);
  for (const window of device.windows) window.onAccount.forEach((listener) => listener(account && asUser(account)));
}

/** A sign-in service that takes every password; the account of "ravi@example.com" has the id "uid-ravi". */
export function testSignIn(device: Device, window: TestWindow): SignIn {
  const none = noSignIn();
  const configured = () => device.account !== undefined;

  async function enter(email: string, displayName?: string) {
    const account = { uid: `uid-${email.split("@")[0]}`, email, displayName };
    signInAs(device, account);
    return asUser(account);
  }

  const signIn: SignIn = {
    ...none,
    currentUser: () => (device.account ? asUser(device.account) : null),
    waitForUser: async (timeout) => (configured() ? waitForUser(signIn, timeout) : null),
    watchAuth(listener) {
      window.onAccount.add(listener);
      queueMicrotask(() => window.onAccount.has(listener) && listener(signIn.currentUser()));
      return () => void window.onAccount.delete(listener);
    },
    idToken: async () => (device.account ? testToken(device.account, device.signedInAt) : null),
    emailLogin: (email, password) => (configured() ? enter(email) : none.emailLogin(email, password)),
    emailSignup: (name, email, password) =>
      configured() ? enter(email, name) : none.emailSignup(name, email, password),
    passwordReset: async (email) => (configured() ? undefined : none.passwordReset(email)),
    deleteAccount: () => signIn.logout(),
    async logout() {
      if (configured()) signInAs(device, null);
    },
  };
  // A device that a test signs in later has a project from then on, unless the test says otherwise.
  let said: boolean | undefined;
  return Object.defineProperty(signIn, "configured", {
    get: () => said ?? configured(),
    set(value: boolean) {
      said = value;
    },
  });
}
