import { expect, it } from "vitest";
import { APP_ID } from "@/base/config";
import { startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { createTestSensor } from "@/test/testSensor";
import { createFingerprint } from "./fingerprint";

const PIN = "482913";
const PROMPT = { title: "Unlock with fingerprint", cancel: "Not now" };

async function ownersPhone() {
  const sensor = createTestSensor();
  const platform = createTestPlatform({ phone: { system: "android", plugins: { NativeBiometric: sensor } } });
  const biz = await startDevice(platform);
  const act = biz.getState();
  await act.setupPin(PIN);
  const bizId = await act.createBusiness({ name: "Sri Traders" });
  const finger = biz.fingerprint;
  const isOffered = () => {
    finger.markOfferAfterPin();
    return finger.takeOffer();
  };
  return { sensor, biz, bizId, act, finger, isOffered };
}

it("keeps the owner's PIN behind the sensor; a cancelled prompt changes nothing", async () => {
  const { sensor, act, finger, isOffered } = await ownersPhone();
  sensor.cancels = true;
  expect(await act.enableFingerprint(PROMPT)).toBe(false);
  expect([finger.bioOn(), isOffered(), finger.takeOffer()]).toEqual([false, true, false]);

  sensor.cancels = false;
  expect(await act.enableFingerprint(PROMPT)).toBe(true);
  sensor.cancels = true;
  expect(await finger.bioGetPin(PROMPT)).toBeNull();
  expect(finger.bioOn()).toBe(true);
  sensor.cancels = false;
  expect(await finger.bioGetPin(PROMPT)).toBe(PIN);

  await finger.bioDisable();
  expect([finger.bioOn(), sensor.kept.size, isOffered()]).toEqual([false, 0, false]);
});

type Phone = Awaited<ReturnType<typeof ownersPhone>>;

it.each<[string, (phone: Phone) => unknown]>([
  ["a finger was added", ({ sensor, finger }) => (sensor.fingers++, finger.bioGetPin(PROMPT))],
  ["the phone lost the PIN", ({ sensor, finger }) => (sensor.kept.clear(), finger.bioGetPin(PROMPT))],
  ["the PIN was changed", ({ act }) => act.changeOwnerPin("771204")],
  ["the device was erased", ({ act }) => (act.factoryReset(), new Promise(setImmediate))],
])("is off, and offered again, when %s", async (_, happen) => {
  const phone = await ownersPhone();
  await phone.act.enableFingerprint(PROMPT);
  expect(phone.isOffered()).toBe(false);
  await happen(phone);
  expect([phone.finger.bioOn(), phone.sensor.kept.size, phone.isOffered()]).toEqual([false, 0, true]);
});

it("cannot be turned on while locked, nor by staff", async () => {
  const { sensor, biz, bizId, act } = await ownersPhone();
  biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active" }] });
  await act.setStaffLogin("st1", "ravi@sri.in", "224466", ["sales"]);
  act.lock();
  expect(await act.enableFingerprint(PROMPT)).toBe(false);
  await act.staffAuth("ravi@sri.in", "224466");
  expect(await act.enterAsStaff(bizId, "st1")).toBe(true);
  expect(await act.enableFingerprint(PROMPT)).toBe(false);
  expect(sensor.prompts).toEqual([]);
});

it("is absent in a browser, whatever the device remembers", async () => {
  const platform = createTestPlatform();
  platform.storage.set(`${APP_ID}.bio.on`, "1");
  const finger = createFingerprint(platform);
  expect([finger.bioOn(), await finger.bioAvailable(), await finger.bioGetPin(PROMPT)]).toEqual([false, false, null]);
});
