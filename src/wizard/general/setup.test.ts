import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { PinLookup } from "@/platform/pinCodes";
import { createTestPlatform } from "@/test/testPlatform";
import { createSetup } from "./setup";
import { newState } from "./state";

const DRAFT = "ravelkit.onboarding.draft";
const WEEK = 604_800_000;
const INITIAL = newState({ name: " Asha Devi Navrangi ", email: "asha@example.com" });

beforeEach(() => void vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => void vi.useRealTimers());

function open(draft?: object, lookupPin: PinLookup = async () => undefined, hasOthers = false) {
  const { storage, images, test } = createTestPlatform();
  if (draft) storage.set(DRAFT, JSON.stringify(draft));
  const device = {
    storage,
    images,
    lookupPin,
    setLang: vi.fn<(lang: string) => void>(),
    tellMenuChange: vi.fn<() => void>(),
    hasOthers,
  };
  const stored = (key: string): unknown => JSON.parse(storage.get(key) ?? "null");
  return { ...device, test, stored, get: createSetup(device, INITIAL).getState };
}

it.each([
  [WEEK, 3, 3, "Meera"],
  [WEEK + 1, 3, 1, "Asha"],
  [-WEEK, 2, 2, "Meera"],
  [0, "2", 1, "Meera"],
  [0, 4, 1, "Meera"],
])("opens a draft %i ms old of phase %o at phase %i for %s", (age, phase, opened, firstName) => {
  const { get, stored } = open({ at: Date.now() - age, phase, state: { firstName: "Meera" } });
  const state = { ...INITIAL, firstName, lastName: "Devi Navrangi" };
  expect(get()).toMatchObject({ phase: opened, subStep: "scale", state });
  expect(stored(DRAFT)).toEqual({ at: Date.now(), phase: opened, state });
});

it("gives a draft's field of the wrong kind its initial value", () => {
  const wrong = {
    city: 7,
    email: null,
    enabledAppHrefs: ["/", 3],
    staffCount: "many",
    clinicDoctors: [{ id: "doc_1" }],
  };
  const { get } = open({ at: Date.now(), state: { ...wrong, clinicCapabilities: [], clinicDegrees: "BDS" } });
  expect(get().state).toEqual({ ...INITIAL, clinicDegrees: "BDS" });
});

it("fills in the place of the latest PIN code, and in India only", async () => {
  const lookupPin = vi.fn<PinLookup>(async (pin) => ({ city: pin === "411001" ? "Pune" : "", state: "Maharashtra" }));
  const { get } = open(undefined, lookupPin);
  get().updateState({ city: "Poona" });
  await Promise.all([get().changePin("411001"), get().changePin("41100")]);
  expect(get().state).toMatchObject({ city: "Poona", state: "" });
  await get().changePin("400001");
  expect(get().state).toMatchObject({ city: "Poona", state: "Maharashtra" });
  await get().changePin(" 411001 ");
  expect(get()).toMatchObject({ finding: "", state: { city: "Pune", pin: " 411001 " } });

  get().updateState({ country: "Singapore" });
  await get().changePin("560123");
  expect(lookupPin.mock.calls.flat()).toEqual(["411001", "400001", "411001"]);
});

it("launches once, with language and menu, and writes no draft afterwards", async () => {
  const { get, stored, setLang, tellMenuChange } = open();
  const enabledAppHrefs = ["/news", "/staff", "/jewellery", "/school"];
  get().updateState({
    language: "ta",
    operatingScale: "school",
    staffCount: "individual",
    loadSampleData: true,
    enabledAppHrefs,
  });
  const onDone = vi.fn<() => void>();
  await Promise.all([get().finish(onDone), get().finish(onDone)]);
  get().updateState({ city: "Late" });

  expect(onDone.mock.calls).toEqual([[expect.objectContaining({ workshop: "school", sells: "services" }), true, true]]);
  expect([setLang.mock.calls, tellMenuChange.mock.calls]).toEqual([[["ta"]], [[]]]);
  expect(stored("ravelkit.nav.order")).toEqual(["/", "/news", "/school", "/classes", "/timetable"]);
  expect(stored("ravelkit.nav.hidden")).toEqual(expect.arrayContaining(["/staff", "/jewellery", "/sales"]));
  expect(stored("ravelkit.nav.hidden")).toHaveLength(25);
  expect(stored(DRAFT)).toBeNull();
});

it.each([true, false])(
  "leaves the menu of the other businesses but for the pages it needs (sample: %o)",
  async (loadSampleData) => {
    const { get, stored, storage } = open(undefined, undefined, true);
    storage.set("ravelkit.nav.order", '["/","/inventory","/sales"]');
    storage.set("ravelkit.nav.hidden", '["/news","/opd","/patients"]');
    get().updateState({ operatingScale: "clinic", enabledAppHrefs: ["/", "/opd"], loadSampleData });
    await get().finish(() => undefined);
    expect(stored("ravelkit.nav.order")).toEqual(["/", "/inventory", "/sales"]);
    expect(stored("ravelkit.nav.hidden")).toEqual(["/news", "/patients"]);
  },
);

it("keeps entries and draft when the business cannot be created, and tries again on a device that stores nothing", async () => {
  const { get, stored, test } = open();
  get().updateState({ businessName: "Asha Stores" });
  await get().finish(() => Promise.reject(new Error("No room")));
  expect(get().launch).toBe("failed");
  expect(stored(DRAFT)).toMatchObject({ state: { businessName: "Asha Stores" } });

  test.storage = "refused";
  const onDone = vi.fn<() => void>();
  await get().finish(onDone);
  expect(onDone).toHaveBeenCalledWith(expect.objectContaining({ owner: "Asha Devi Navrangi" }), false, false);
});

it("hands over a plain shop and keeps the draft when the entries make no profile", async () => {
  const logged = vi.spyOn(console, "error").mockImplementation(() => undefined);
  const { get, stored } = open();
  get().updateState({ businessName: " Gyan ", operatingScale: "school", loadSampleData: true, city: undefined });
  const onDone = vi.fn<() => void>();
  await get().finish(onDone);
  expect(onDone).toHaveBeenCalledWith(expect.objectContaining({ name: "Gyan", type: "Retail Store" }), true, false);
  expect(logged).toHaveBeenCalledWith("[handleLaunch error]", expect.any(TypeError));
  expect(stored(DRAFT)).not.toBeNull();
  logged.mockRestore();
});

it.each([
  ["retail", true],
  ["clinic", true],
  ["jewellery", false],
  ["wholesale", false],
])("gives a %s the samples it asked for: %s, since they must be of its trade", async (operatingScale, isGiven) => {
  const { get } = open();
  get().updateState({ operatingScale, loadSampleData: true });
  const onDone = vi.fn<() => void>();
  await get().finish(onDone);
  expect(onDone).toHaveBeenCalledWith(expect.anything(), isGiven, false);
});
