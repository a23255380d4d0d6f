import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { Account } from "@/platform/platform";
import { createTestPlatform, type TestOptions } from "@/test/testPlatform";
import { createSignIn } from "./createSignIn";
import type { SignInService } from "./firebase";

const ASHA: Account = { uid: "u1", email: "asha@example.com", displayName: "Asha" };
const PENDING = "ravelkit:googleRedirectPending";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** The sign-in of a device, with a stand-in for Google. */
function device(service: Partial<SignInService>, options: TestOptions = {}, address = "/") {
  const platform = createTestPlatform(options);
  const bar = { read: () => `https://shop.example${address}`, replace: (next: string) => void (address = next) };
  const whole = { currentUser: () => null, redirectResult: async () => null, ...service } as SignInService;
  return { signIn: createSignIn(platform, bar, async () => whole), session: platform.session, address: () => address };
}

const phoneThat = (signInWithGoogle: () => Promise<unknown>): TestOptions => ({
  phone: { system: "android", plugins: { FirebaseAuthentication: { signInWithGoogle } } },
});

it("asks Google by a pop-up in a browser, by the phone itself in its app, and by leaving in the desktop app", async () => {
  expect(await device({ googleByPopup: async () => ASHA }).signIn.googleLogin()).toEqual(ASHA);

  const phone = phoneThat(async () => ({ credential: { idToken: "from-google" } }));
  const { signIn } = device({ googleByToken: async (uid) => ({ ...ASHA, uid }) }, phone);
  expect(await signIn.googleLogin()).toMatchObject({ uid: "from-google" });

  const googleByRedirect = vi.fn(() => new Promise<never>(() => {}));
  const desktop = device({ googleByRedirect }, { desktop: async () => null });
  void desktop.signIn.googleLogin();
  await vi.advanceTimersByTimeAsync(0);
  expect(googleByRedirect).toHaveBeenCalledOnce();
  expect(desktop.session.get(PENDING)).toBe(String(Date.now()));
});

it.each([
  ["12501: ", "Sign-in cancelled. Try again."],
  ["No PROVIDER", "Google sign-in not configured on this build"],
  ["7: network", "Google sign-in failed — check internet, or use email login."],
  [null, "Google gave no token — try again or use email login."],
])("puts the phone's failure %j into plain words", async (failure, text) => {
  const phone = phoneThat(async () => (failure ? Promise.reject(new Error(failure)) : { credential: null }));
  await expect(device({}, phone).signIn.googleLogin()).rejects.toThrow(text);
});

it("takes the account that Google sent back, and clears the address of its traces", async () => {
  const { signIn, session, address } = device({ redirectResult: async () => ASHA }, {}, "/crm?code=4&tab=due#top");
  session.set(PENDING, String(Date.now()));
  expect(await signIn.consumeRedirectResult()).toEqual({ ok: true, user: ASHA });
  expect([address(), signIn.isRedirectLanding()]).toEqual(["/crm?tab=due#top", false]);
});

it.each([
  [899_999, expect.stringContaining("the callback was lost")],
  [900_000, null],
])("back without an account after %i ms, the reason is %j", async (away, reason) => {
  const { signIn, session } = device({});
  session.set(PENDING, String(Date.now() - away));
  expect(await signIn.consumeRedirectResult()).toMatchObject({ ok: false, user: null });
  expect(signIn.LAST_REDIRECT.error).toEqual(reason);
  expect(signIn.isRedirectLanding()).toBe(false);
});

it("keeps the service's own reason for a failed return, and clears the address ten seconds later", async () => {
  const redirectResult = () => Promise.reject(new Error("Blocked."));
  const { signIn, address } = device({ redirectResult }, {}, "/?error=denied");
  expect(await signIn.consumeRedirectResult()).toEqual({ ok: false, user: null, error: "Blocked." });
  await vi.advanceTimersByTimeAsync(9999);
  expect(address()).toBe("/?error=denied");
  await vi.advanceTimersByTimeAsync(1);
  expect(address()).toBe("/");
});

it("waits for an account, though no longer than it was told to", async () => {
  const watchers = new Set<(user: Account | null) => void>();
  const { signIn } = device({ watchAuth: (watcher) => (watchers.add(watcher), () => watchers.delete(watcher)) });
  const [hasty, patient] = [signIn.waitForUser(3000), signIn.waitForUser()];
  await vi.advanceTimersByTimeAsync(3000);
  for (const user of [null, ASHA]) watchers.forEach((watcher) => watcher(user));
  expect([await hasty, await patient]).toEqual([null, ASHA]);
  await vi.advanceTimersByTimeAsync(0);
  expect(watchers.size).toBe(0);
});

it("has no token while the service's code does not arrive, and asks for it again", async () => {
  const load = vi.fn<() => Promise<SignInService>>().mockRejectedValueOnce(new TypeError("Failed to fetch"));
  load.mockResolvedValue({ idToken: async () => "token" } as SignInService);
  const signIn = createSignIn(createTestPlatform(), { read: () => "", replace() {} }, load);
  expect([await signIn.idToken(), await signIn.idToken()]).toEqual([null, "token"]);
});
