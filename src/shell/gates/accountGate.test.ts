import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createBiz } from "@/store/createBiz";
import { createTestPlatform, type TestOptions } from "@/test/testPlatform";
import { forgetDeviceTrust, markDeviceTrusted } from "@/vault/shared/deviceTrust";
import { createAccountGate } from "./accountGate";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function start(options: TestOptions) {
  const platform = createTestPlatform(options);
  const get = createBiz(platform).getState;
  const gate = createAccountGate(platform, get);
  gate.follow();
  async function after(milliseconds = 0) {
    await vi.advanceTimersByTimeAsync(milliseconds);
    return gate.accountOf(gate.standing.getState(), get().user?.uid);
  }
  return { platform, get, gate, after };
}

it("asks each account for its own proof, and forgets none that the service loses", async () => {
  const { platform, get, after } = start({ account: null });
  expect(await after()).toBe("missing");
  platform.test.signInAs({ uid: "u1", email: "asha@example.com" });
  expect(await after()).toBe("unproven");
  expect(get().user).toEqual({ uid: "u1", name: "Owner", email: "asha@example.com" });
  markDeviceTrusted(platform.storage, "u1");
  platform.test.signInAs(null);
  expect(await after()).toBe("signedIn");
  platform.test.signInAs({ uid: "u2", email: "ravi@example.com" });
  expect(await after()).toBe("unproven");
});

it("breaks off no work when the server wants another code, and asks for it when the user is ready", async () => {
  const { platform, gate, after } = start({ account: null });
  markDeviceTrusted(platform.storage, "u1");
  platform.test.signInAs({ uid: "u1", email: "asha@example.com" });
  await after();
  forgetDeviceTrust(platform.storage, "u1");
  expect(await after()).toBe("signedIn");
  gate.askForCode();
  expect(await after()).toBe("unproven");
  gate.letIn("u1");
  expect(await after()).toBe("signedIn");
});

it("waits 1.5 s for the way back from Google, and then lets the user go on without an account", async () => {
  const signIn = { isRedirectLanding: () => true, consumeRedirectResult: () => new Promise<never>(() => {}) };
  const { platform, get, gate, after } = start({ account: null, signIn });
  expect([await after(1499), await after(1)]).toEqual(["checking", "missing"]);
  gate.skip();
  expect(await after()).toBe("none");

  platform.test.signInAs({ uid: "u1", email: "asha@example.com" });
  expect(await after()).toBe("unproven");
  get().setUser(null);
  expect(await after()).toBe("missing");
});
