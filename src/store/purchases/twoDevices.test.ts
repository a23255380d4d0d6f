import { expect, it } from "vitest";
import { anItem } from "@/test/builders";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();
const nothing = { add: [], update: [] };

it.each(["before", "after"])(
  "keeps the khata of a supplier whose bill came %s another device's undo of the import that had brought the supplier",
  async (when) => {
    const shop = await firstDevice(cloud, {});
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
    home.state.undoImport(undo);
    expect(home.state.suppliers).toEqual([]);

    const devices = when === "before" ? [shop, home] : [home, shop];
    await syncAll(...devices);
    // The device that knows supplier and bill puts this right, and the other hears of it next.
    await syncAll(...devices);
    for (const { state } of devices) expect(state.suppliers).toMatchObject([{ id: supplierId, name: "Akash Mills" }]);
  },
);

it("makes one supplier of a new one whose first bills two devices enter at once", async () => {
  const shop = await firstDevice(cloud, {});
  const home = await ownerDevice(cloud, shop.bizId);
  const bill = { date: "2026-07-17", items: [anItem({ rate: 400, gstRate: 0 })], total: 400 };
  for (const { state } of [shop, home]) {
    const supplierId = state.addSupplier({ name: "Akash Mills", phone: "9811111111" });
    state.addPurchaseBill({ ...bill, supplierId });
    await state.whenStored();
  }
  await syncAll(shop, home);
  for (const { biz, state } of [shop, home]) {
    expect(state.suppliers).toMatchObject([{ name: "Akash Mills" }]);
    expect(biz.books.supplierLedger(state.suppliers[0]).at(-1)?.balance).toBe(800);
  }

  // One who is deleted, and entered anew, begins without his old bills.
  shop.state.deleteSupplier(shop.state.suppliers[0].id);
  shop.state.addSupplier({ name: "Akash Mills", phone: "9811111111" });
  expect(shop.biz.books.supplierLedger(shop.state.suppliers[0])).toEqual([]);
});
