import { expect, it } from "vitest";
import { QUICK_ROUNDS } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { createDevice } from "./createDevice";
import { workActions } from "./workActions";

it("opens and switches businesses before the day's work has come, which then leaves the books as they are", async () => {
  const device = createDevice(createTestPlatform(), { rounds: QUICK_ROUNDS });
  const get = device.getState;
  await get().setupPin("482019");
  const first = await get().createBusiness({ name: "Navrangi Traders" });
  await get().createBusiness({ name: "Rangoli Stores" });
  get().lock();
  await expect.poll(() => get().locked).toBe(true);
  expect(await get().unlock("482019")).toBe(true);
  expect(await get().switchBusiness(first)).toBe(true);
  expect(get()).not.toHaveProperty("addInvoice");

  device.addActions(workActions);
  const items = [{ name: "Rice", qty: 2, unit: "bag", rate: 2150, gstRate: 5 }];
  get().addInvoice({ date: "2026-07-17", billTo: "Asha", items, taxType: "cgst-sgst" });
  expect([get().business.name, get().invoices.length]).toEqual(["Navrangi Traders", 1]);
});
