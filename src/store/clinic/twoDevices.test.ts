import { afterAll, afterEach, expect, it, vi } from "vitest";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { createTestCloud } from "@/test/cloud/testCloud";

const cloud = await createTestCloud();
afterAll(() => cloud.close());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it("keeps every patient and both deductions when two devices worked offline", async () => {
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"] });
  const desk = await firstDevice(cloud, { clinicInventory: [{ id: "dolo", name: "Dolo", qty: 100, unit: "tablets" }] });
  const chamber = await ownerDevice(cloud, desk.bizId);

  for (const [device, names, taken] of [
    [desk, ["Asha", "Bala"], 10],
    [chamber, ["Chitra", "Dev"], 15],
  ] as const) {
    device.line.fault = () => "offline";
    for (const name of names) {
      // Both devices draw the same number, which is the worst that chance can do.
      vi.spyOn(Math, "random").mockReturnValueOnce(0.5);
      device.state.addPatient({ name });
    }
    device.state.dispenseMedicine("dolo", taken, names[0]);
    expect(await device.sync()).toMatchObject({ ok: false });
    device.line.fault = () => undefined;
  }
  expect([desk, chamber].map(({ state }) => state.clinicInventory[0].qty)).toEqual([90, 85]);
  for (const device of [chamber, desk, chamber]) expect(await device.sync()).toMatchObject({ ok: true });

  for (const { state } of [desk, chamber]) {
    expect(state.clinicPatients.map(({ name }) => name).toSorted()).toEqual(["Asha", "Bala", "Chitra", "Dev"]);
    expect(state.clinicInventory).toMatchObject([{ qty: 75 }]);
  }
});
