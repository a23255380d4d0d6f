/*
 * Checks the warning for dues that were paid on two devices before they synced. The pc and the
 * phone take the same money of Gupta, while a laptop takes no part and learns of it all in one
 * sync. Two cases that look alike are mixed in and must stay out of the sum: returned goods and a
 * corrected opening balance.
 */
import { expect, it } from "vitest";
import { anItem, aParty, aSale } from "@/test/builders";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();
const today = { date: "2026-07-18" };

it("tells every device once of all the money that two have taken for a party's bills, but of no goods taken back", async () => {
  const lines = [{ name: "Rice", qty: 2, price: 500 }];
  const bills = ["one", "three"].map((id) => aSale({ id, mode: "credit", custId: "gupta", lines }));
  const pc = await firstDevice(cloud, {
    contacts: ["Gupta", "Rao"].map((name) => aParty({ id: name.toLowerCase(), name, openingBalance: 500 })),
    sales: bills,
  });
  const phone = await ownerDevice(cloud, pc.bizId);
  const laptop = await ownerDevice(cloud, pc.bizId);
  const pay = ({ state }: typeof phone, id: string, amount: number) =>
    state.addSalePayment(id, { ...today, amount, mode: "cash" });
  pay(pc, "three", 400);
  // Recorded as a new bill without the old id. The sync below must bring it to the phone, which is
  // to take money for it too.
  const { id: _, ...bill } = bills[0];
  const two = pc.state.addSale(bill);
  await syncAll(pc, phone);
  // Each device takes 500 for the opening balance and 1000 for each of two bills. That is 2500
  // twice for dues of 2500, hence the ₹2,500 in the warning.
  for (const device of [pc, phone]) {
    device.state.receivePartyPayment("gupta", { ...today, amount: 500, mode: "cash" });
    for (const id of ["one", two]) pay(device, id, 1000);
  }
  pc.state.addCreditNote({ ...today, saleId: "three", items: [anItem({ name: "Rice", rate: 500 })], restock: false });
  // With the 400 from before, this comes to the 1000 of the bill. The goods returned on the pc
  // lower what is owed, but no money was taken twice.
  pay(phone, "three", 600);
  // Only when Rao had paid, somebody saw that it was ₹300.
  phone.state.receivePartyPayment("rao", { ...today, amount: 500, mode: "cash" });
  phone.state.crmUpdate("contacts", "rao", { openingBalance: 300 });
  await syncAll(pc, phone);
  await laptop.sync();
  // Past its first line the note must hold this sentence alone, so a word about Rao or the bill
  // "three" would fail.
  for (const { state } of [pc, phone, laptop])
    expect(state.syncNote?.text.split("\n").slice(1)).toEqual([
      "Two devices took money for the same dues of Gupta: ₹2,500 more than they came to. If a payment was entered twice, undo one in Activity Logs.",
    ]);
});
