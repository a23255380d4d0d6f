/*
 * Runs the whole store on a test platform to check what leaves it as a backup and what the device
 * remembers. A second store made on the same platform plays the part of a restart: it can know the
 * language and theme only from storage.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createBiz } from "../createBiz";
import { createTestPlatform } from "@/test/testPlatform";
import { PERSISTED_KEYS } from "../records/document";

// Saves are scheduled with a delay, so fake timers keep them from firing on the real clock during
// a test.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it("writes a plain backup without the secrets of the profile", () => {
  const biz = createBiz(createTestPlatform());
  const securityQuestion = { id: "q1", question: "First pet?", answer: "Rex", updatedAt: "" };
  biz.getState().setBusiness({ name: "Sri Traders", smtpUser: "a@b.in", smtpPass: "hush", securityQuestion });
  biz.setState({ auditLogs: [] });
  const text = biz.getState().exportPlain();
  expect(text).not.toMatch(/hush|Rex/);
  const { app, version, data } = JSON.parse(text);
  expect([app, version, data.business.smtpUser, data.invoiceSeq]).toEqual(["ravelkit", 3, "a@b.in", 1]);
  expect(data.business.securityQuestion.question).toBe("First pet?");
  // The comparison minds the order too: the file must list its keys as PERSISTED_KEYS does, with
  // these two absent.
  expect(Object.keys(data)).toEqual(PERSISTED_KEYS.filter((key) => key !== "invoicePrefs" && key !== "clinicConfig"));
});

it("keeps language and theme, also where the device refuses to store them", () => {
  const platform = createTestPlatform();
  const { getState: get } = createBiz(platform);
  get().setLang("hi");
  get().setTheme("dark");
  const later = createBiz(platform).getState();
  expect([later.lang, later.theme]).toEqual(["hi", "dark"]);

  // With storage refusing, the running store still switches to "mr", while a new one reads "hi",
  // the last value that was stored.
  platform.test.storage = "refused";
  get().setLang("mr");
  expect([get().lang, createBiz(platform).getState().lang]).toEqual(["mr", "hi"]);

  // A stored theme the program does not know must fall back to "light".
  platform.test.storage = "ok";
  platform.storage.set("ravelkit.theme", "blue");
  expect(createBiz(platform).getState().theme).toBe("light");
});

it("gives the device one id for its old sync settings", () => {
  const platform = createTestPlatform();
  const { getState: get } = createBiz(platform);
  get().setSync("https://sync.test", "t1");
  const { deviceId } = get();
  get().setSync("", "");
  expect([get().deviceId, platform.storage.get("ravelkit.deviceId")]).toEqual([deviceId, deviceId]);
});
