import { expect, it } from "vitest";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import { aJewellerySale, aRing } from "@/test/jewelleryBills";

const cloud = await storyCloud();

it("calls a bill paid once two counters have each taken the last part of it", async () => {
  const bill = aJewellerySale();
  const pc = await firstDevice(cloud, { jewellerySales: [bill] });
  const phone = await ownerDevice(cloud, pc.bizId);
  const devices = [pc, phone];
  const pay = (at: number, amount: number) =>
    devices[at].state.recordJewelleryPayment(bill.id, { amount, date: "2026-07-18", mode: "Cash" });
  const statuses = () => devices.map(({ state }) => state.jewellerySales[0].status);

  pay(0, 60_000);
  pay(1, 2000);
  await syncAll(...devices);
  expect(statuses()).toEqual(["partial", "partial"]);
  pay(0, 100);
  pay(1, 50.2);
  await syncAll(...devices);
  expect(statuses()).toEqual(["paid", "paid"]);
});

it("invoices the weight that one counter corrects, whatever the other one writes on the bill", async () => {
  const pc = await firstDevice(cloud, {});
  const { id } = pc.state.addJewellerySale(aJewellerySale());
  const phone = await ownerDevice(cloud, pc.bizId);
  await syncAll(pc, phone);
  pc.state.updateJewellerySale(id, { lines: [aRing({ grossWt: 12 })] });
  phone.state.updateJewellerySale(id, { note: "Gift" });
  await syncAll(pc, phone);
  for (const { state } of [pc, phone])
    expect(state.invoices).toMatchObject([{ note: "Gift", items: [{ rate: 72_580 }] }]);
});
