import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { PinLookup } from "@/platform/pinCodes";
import { createTestPlatform } from "@/test/testPlatform";
import { createSetup } from "./setup";

const DRAFT = "hatuvesk.onboarding.draft";
const WEEK = 7 * 24 * 60 * 60 * 1000;
const ASHA = { name: "Asha Navrangi", email: "" };
const nowhere: PinLookup = async () => undefined;

beforeEach(() => void vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => void vi.useRealTimers());

const open = (platform = createTestPlatform(), lookupPin = nowhere) => createSetup(platform, lookupPin, ASHA).getState;

it("goes on within a week where the owner stopped, and afterwards from the start", () => {
  const platform = createTestPlatform();
  open(platform)().change({ firstName: "Ashalata" });
  vi.setSystemTime(Date.now() + WEEK);
  expect(open(platform)().form.firstName).toBe("Ashalata");
  vi.setSystemTime(Date.now() + WEEK + 1);
  expect(open(platform)().form.firstName).toBe("Asha");
});

it.each([
  [9, 5],
  [-2, 0],
  [2.7, 2],
  ["x", 0],
])("opens a draft of step %o on step %i, whatever it lacks", (step, opened) => {
  const platform = createTestPlatform();
  platform.storage.set(DRAFT, JSON.stringify({ at: Date.now(), step, form: { city: "Indore" } }));
  expect(open(platform)()).toMatchObject({ step: opened, form: { city: "Indore", firstName: "", staff: "small" } });
});

it.each(["{", "null", '{"at":9e15}'])("starts afresh from the damaged draft %s", (text) => {
  const platform = createTestPlatform();
  platform.storage.set(DRAFT, text);
  expect(open(platform)().form.firstName).toBe("Asha");
});

it("takes the place of a PIN code only while that stands in the field, and never over what was typed", async () => {
  const answers: Record<string, (place: { city: string; state: string }) => void> = {};
  const setup = open(undefined, (pin) => new Promise((resolve) => (answers[pin] = resolve)));
  const [late, right] = [setup().changePin("452 007"), setup().changePin("110001")];
  answers["452007"]!({ city: "Indore", state: "Madhya Pradesh" });
  await late;
  expect(setup()).toMatchObject({ finding: "110001", form: { pin: "110001", city: "", state: "" } });

  setup().change({ city: "New Delhi" });
  answers["110001"]!({ city: "Central Delhi", state: "Delhi" });
  await right;
  expect(setup()).toMatchObject({ finding: "", form: { city: "New Delhi", state: "Delhi" } });
});

it("hands the business over once, and leaves no draft behind", async () => {
  const platform = createTestPlatform();
  const setup = open(platform);
  setup().change({ businessName: "Navrangi Traders" });
  const onDone = vi.fn(async () => {});
  for (let step = 0; step < 5; step++) await setup().goOn(onDone);
  const presses = [setup().goOn(onDone), setup().goOn(onDone)];
  setup().change({ logo: "data:image/png,late" });
  await Promise.all(presses);
  await setup().goOn(onDone);
  expect(onDone).toHaveBeenCalledTimes(1);
  expect(onDone).toHaveBeenCalledWith(expect.objectContaining({ name: "Navrangi Traders" }), false);
  expect(platform.storage.get(DRAFT)).toBeNull();
});

it("keeps every entry when the business could not be created, and tries again", async () => {
  const platform = createTestPlatform();
  platform.storage.set(DRAFT, JSON.stringify({ at: Date.now(), step: 5, form: { businessName: "Navrangi Traders" } }));
  const setup = open(platform);
  const onDone = vi.fn().mockRejectedValueOnce(new Error("No room left."));
  await setup().goOn(onDone);
  expect(setup()).toMatchObject({ launch: "failed", step: 5, form: { businessName: "Navrangi Traders" } });
  expect(open(platform)().form.businessName).toBe("Navrangi Traders");
  await setup().goOn(onDone);
  expect(onDone).toHaveBeenCalledTimes(2);
});
