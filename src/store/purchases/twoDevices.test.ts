/*
 * Plays devices of one business against a cloud, to check that suppliers, their bills and goods
 * returned come out the same whatever each device knew when it acted. Each test lets devices work
 * apart, so that their changes cross, then syncs them in a chosen order and compares the books.
 * The order of the syncs is part of what is tested: a sync put in earlier would let one device
 * hear of the other and take the conflict away.
 */
import { expect, it } from "vitest";
import { anItem } from "@/test/builders";
import { firstDevice, ownerDevice, staffDevice } from "@/test/cloud/devices";
import { RICE, storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();
const nothing = { add: [], update: [] };

it.each(["before", "after"])(
  "keeps the khata of a supplier whose bill came %s another device's undo of the import that had brought the supplier",
  async (when) => {
    const shop = await firstDevice(cloud, {});
    // The import only brings a supplier, so its undo takes away nothing but him.
    const suppliers = { add: [{ name: "Akash Mills", phone: "" }], update: [] };
    const batch = { label: "1 suppliers", products: nothing, contacts: nothing, suppliers, sales: [] };
    const undo = shop.state.importBatch(batch);
    await shop.sync();
    const home = await ownerDevice(cloud, shop.bizId);

    const [{ id: supplierId }] = shop.state.suppliers;
    shop.state.addPurchaseBill({
      date: "2026-07-17",
      supplierId,
      total: 400,
      items: [anItem({ rate: 400, gstRate: 0 })],
    });
    // Home has not synced since the bill was entered at the shop, so its undo sees a supplier
    // without bills.
    home.state.undoImport(undo);
    expect(home.state.suppliers).toEqual([]);

    // The first to sync has its change reach the cloud first: the shop its bill, home its undo.
    const devices = when === "before" ? [shop, home] : [home, shop];
    await syncAll(...devices);
    // The device that knows supplier and bill puts this right, and the other hears of it next.
    await syncAll(...devices);
    // The array must match in length too, so a second copy of the supplier would fail here.
    for (const { state } of devices) expect(state.suppliers).toMatchObject([{ id: supplierId, name: "Akash Mills" }]);
  },
);

it("makes one supplier of a new one whose first bills two devices enter at once", async () => {
  const shop = await firstDevice(cloud, {});
  const home = await ownerDevice(cloud, shop.bizId);
  const bill = { date: "2026-07-17", items: [anItem({ rate: 400, gstRate: 0 })], total: 400 };
  for (const { state } of [shop, home]) {
    // The same name and phone give the same id on both devices, which is what lets the two entries
    // meet as one.
    const supplierId = state.addSupplier({ name: "Akash Mills", phone: "9811111111" });
    state.addPurchaseBill({ ...bill, supplierId });
    await state.whenStored();
  }
  await syncAll(shop, home);
  for (const { biz, state } of [shop, home]) {
    expect(state.suppliers).toMatchObject([{ name: "Akash Mills" }]);
    // Both bills count, though they are alike: 400 + 400 = 800.
    expect(biz.books.supplierLedger(state.suppliers[0]).at(-1)?.balance).toBe(800);
  }

  // One who is deleted, and entered anew, begins without his old bills.
  shop.state.deleteSupplier(shop.state.suppliers[0].id);
  // The old bills still bear the id that this name and phone give, so `addSupplier` takes a fresh
  // one and the ledger starts empty.
  shop.state.addSupplier({ name: "Akash Mills", phone: "9811111111" });
  expect(shop.biz.books.supplierLedger(shop.state.suppliers[0])).toEqual([]);
});

it("lets a member return no goods of his bill that the owner has returned, though he sees no such note", async () => {
  const shop = await firstDevice(cloud, { ...RICE, suppliers: [{ id: "sup1", name: "Akash Mills" }] });
  const ravi = await staffDevice(cloud);
  const rice = anItem({ productId: "p1", name: "Rice", qty: 10, rate: 40, gstRate: 0 });
  const date = "2026-07-17";
  const billId = ravi.state.addPurchaseBill({ date, supplierId: "sup1", total: 400, items: [rice] });
  await syncAll(ravi, shop);
  shop.state.addDebitNote({ date, billId, items: [{ ...rice, qty: 3 }] });
  // This note is deleted at once, so its 2 units must be free to return again.
  shop.state.deleteDebitNote(shop.state.addDebitNote({ date, billId, items: [{ ...rice, qty: 2 }] }));
  await syncAll(shop, ravi);

  // Ravi asks to return all 10. With 3 gone already only 7 may count, which makes 7 × 40 = 280.
  ravi.state.addDebitNote({ date, billId, items: [rice] });
  await syncAll(ravi, shop);
  const { products, debitNotes, suppliers } = shop.state;
  // Newest first: 280 for his 7, then 120 for the owner's 3. Together they make up the bill's 400,
  // so the balance below is 0.
  expect(debitNotes.map(({ total }) => total)).toEqual([280, 120]);
  expect([products[0]!.stock, shop.biz.books.supplierLedger(suppliers[0]!).at(-1)!.balance]).toEqual([1000, 0]);
});
