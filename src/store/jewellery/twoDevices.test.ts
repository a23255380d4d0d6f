import { expect, it } from "vitest";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import { aJewellerySale, aRing } from "@/test/jewelleryBills";

const cloud = await storyCloud();

it.each([
  [0, 1],
  [1, 0],
])(
  "keeps on the invoice the weight that one counter corrects while another one notes the buyer's GSTIN (%i first)",
  async (...order) => {
    const pc = await firstDevice(cloud);
    const { id } = pc.state.addJewellerySale(aJewellerySale());
    await pc.sync();
    const devices = [pc, await ownerDevice(cloud, pc.bizId)];
    devices[0].state.updateJewellerySale(id, { lines: [aRing({ grossWt: 12 })] });
    devices[1].state.updateJewellerySale(id, { custGstin: "27ABCDE1234F1Z5" });
    await syncAll(...order.map((at) => devices[at]));
    // 11.5 g at ₹6,000 with 2% wastage, making, stones and discount.
    for (const { state } of devices)
      expect(state.invoices[0]).toMatchObject({ billGstin: "27ABCDE1234F1Z5", items: [{ rate: 72_580 }] });
  },
);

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

it("tells both counters of a bill that each has taken the money for, but of no change that one has given", async () => {
  const paid = [{ id: "jpay", amount: 62_150.2, date: "2026-07-17", mode: "UPI" }];
  const bills = [
    aJewellerySale(),
    aJewellerySale({ id: "jsale_2", customer: "Asha" }),
    aJewellerySale({ id: "jsale_3", customer: "Usha", payments: paid, status: "paid" }),
  ];
  const pc = await firstDevice(cloud, { jewellerySales: bills });
  const phone = await ownerDevice(cloud, pc.bizId);
  const pay = ({ state }: typeof phone, at: number, amount: number, mode: string) =>
    state.recordJewelleryPayment(bills[at].id, { amount, date: "2026-07-18", mode });
  pay(pc, 0, 62_150, "Cash");
  pay(phone, 0, 62_150.2, "UPI");
  pay(phone, 1, 62_200, "Cash");
  // She also takes a small ring of ₹5,417.80.
  phone.state.updateJewellerySale("jsale_3", { lines: [aRing(), aRing({ id: "jl_small", grossWt: 1 })] });
  pay(phone, 2, 5500, "Cash");
  await syncAll(pc, phone);
  for (const { state } of [pc, phone])
    expect(state.syncNote?.text.split("\n").slice(1)).toEqual([
      "Two devices took money for the jewellery bill INV-0007 of Meera Joshi: ₹62,150 more than it came to. Check what was really taken, and give back what is too much.",
    ]);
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
