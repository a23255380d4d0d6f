/*
 * Lets two or three devices of one business work on the same stock without knowing of each other's
 * changes, then syncs them and checks what each one holds. A first device opens with given books
 * and the others join it by its bizId. The order in which devices are handed to syncAll is part of
 * the story, and some tests run both orders. Besides the figures, the tests read syncNote, the
 * text that tells people what a merge did or asks them to count again. The expected stocks are
 * sums over the moves made, so a move lost or applied twice shows as a wrong number.
 */
import { describe, expect, it } from "vitest";
import { clockTime, todayISO } from "@/base/dates";
import { anItem, aParty, aProduct, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice, RAVI, staffDevice } from "@/test/cloud/devices";
import { minutesPass, RICE, storyCloud, syncAll } from "@/test/cloud/stories";
import type { BizState } from "../bizState";
import type { ImportBatch } from "../records/stock";
import { STOCK_COUNT } from "./crossedCounts";

const cloud = await storyCloud();
const line = anItem({ productId: "rice", name: "Rice", qty: 10, rate: 40, gstRate: 0 });
const bought = { date: "2026-07-17", supplierId: "mill", total: 400 };

const aBag = { productId: "rice", name: "Rice", qty: 1, price: 50 };
const now = () => ({ date: todayISO(), time: clockTime() });

/** 100 bags of rice: 60 in the shop and 40 in the main stock, of which 30 are of one batch. */
const BOOKS: Partial<BizState> = {
  products: [
    aProduct({
      id: "rice",
      name: "Rice",
      stock: 100,
      stockAt: { shop: 60 },
      batchTrack: true,
      batches: [{ no: "B1", exp: "2027-01", qty: 30 }],
    }),
  ],
  godowns: [{ id: "shop", name: "Shop" }],
  suppliers: [{ id: "mill", name: "Akash Mills" }],
};

/**
 * The three numbers are what both devices must hold in the end, starting from 100, 60 and 30. Work
 * that names no godown leaves the 60 in the shop alone, and work that names no batch leaves the 30
 * of B1. The purchase for the shop moves all three by 10, to 110, 70 and 40.
 */
const WORK: [what: string, work: (state: BizState) => unknown, stock: number, inShop: number, inBatch: number][] = [
  ["a purchase", (state) => state.addPurchaseBill({ ...bought, items: [line] }), 110, 60, 30],
  [
    "a purchase of one batch for the shop",
    (state) =>
      state.addPurchaseBill({ ...bought, godownId: "shop", items: [{ ...line, batch: "B1", exp: "2027-01" }] }),
    110,
    70,
    40,
  ],
  [
    "an invoice",
    (state) =>
      state.addInvoice(
        { date: "2026-07-17", billTo: "Gupta", taxType: "cgst-sgst", items: [line] },
        { mode: "credit" },
      ),
    90,
    60,
    30,
  ],
  ["a stock count", (state) => state.adjustStock("rice", -3, "adjust", "Counted"), 97, 60, 30],
];

// Doubles each row, so that the work is tried once with its device syncing first and once with the
// deletion going first. The outcome must not depend on that.
it.each(WORK.flatMap(([what, ...rest]) => [[what, "before", ...rest] as const, [what, "after", ...rest] as const]))(
  "keeps an item whose goods %s has moved, synced %s another device's deletion of it",
  async (_, when, work, stock, inShop, inBatch) => {
    const shop = await firstDevice(cloud, BOOKS);
    const home = await ownerDevice(cloud, shop.bizId);
    work(shop.state);
    home.state.deleteProduct("rice");
    // A second item of the same name, so that the return of the first leaves two called Rice and
    // the note has to say so.
    home.state.addProduct({ name: "Rice", price: 50, stock: 0 });
    const devices = when === "before" ? [shop, home] : [home, shop];
    await syncAll(...devices);

    for (const { state } of devices) {
      const rice = state.products.find(({ id }) => id === "rice");
      expect(rice).toMatchObject({ stock, stockAt: { shop: inShop }, batches: [{ no: "B1", qty: inBatch }] });
    }
    expect(home.state.syncNote?.text).toContain(`they are back with their stock: Rice (${stock}`);
    expect(home.state.syncNote?.text).toContain("there twice: Rice.");

    // By now home has seen the shop's work, so this deletion holds. What stays is the item added
    // by hand, with its stock of 0.
    home.state.deleteProduct("rice");
    await syncAll(...devices);
    for (const { state } of devices) expect(state.products).toMatchObject([{ name: "Rice", stock: 0 }]);
  },
);

it("lets an item go whose goods whoever deleted it knew, or that were only moved to another godown", async () => {
  const shop = await firstDevice(cloud, BOOKS);
  const home = await ownerDevice(cloud, shop.bizId);
  // The move from the shop to the main stock leaves the total at 100. No goods came or went, so
  // the deletion stands although home makes it before its next sync.
  shop.state.transferStock("rice", "shop", "", 5);
  await shop.sync();
  home.state.deleteProduct("rice");
  await syncAll(home, shop);
  for (const { state } of [shop, home]) expect(state.products).toEqual([]);
});

it("puts the goods of a sale that three devices deleted back once, also when an import is undone in between", async () => {
  const shop = await firstDevice(cloud, BOOKS);
  const sold = { productId: "rice", name: "Rice", qty: 10, price: 50 };
  // The sale takes the stock from 100 to 90. Three deletions added up would give 120, so the 100
  // expected below means that the goods came back once.
  const saleId = shop.state.addSale(aSale({ amount: 500, lines: [sold] }));
  const update = [{ id: "rice", patch: { price: 55 } }];
  const none = { add: [], update: [] };
  const prices = { label: "prices", products: { add: [], update }, contacts: none, suppliers: none, sales: [] };
  const undo = shop.state.importBatch(prices);
  await shop.sync();
  const [home, van] = [await ownerDevice(cloud, shop.bizId), await ownerDevice(cloud, shop.bizId)];
  for (const { state } of [shop, home, van]) state.deleteSale(saleId);
  await syncAll(shop, home);
  // The undo falls between the two deletions that are already merged and van's, which is still to
  // come. It must take back the price of 55 without letting van's deletion add the 10 bags again.
  shop.state.undoImport(undo);
  await syncAll(van, shop, home);
  for (const { state } of [shop, home, van]) expect(state.products[0]).toMatchObject({ price: 1000, stock: 100 });
});

it("keeps what the owner has bought since when a member, who cannot see that, undoes his import", async () => {
  const shop = await firstDevice(cloud, RICE);
  const buy = async (productId: string, rate: number) => {
    const items = [anItem({ productId, qty: 10, rate, gstRate: 0 })];
    shop.state.addPurchaseBill({ date: "2026-07-17", total: 10 * rate, items });
    await shop.state.whenStored();
  };
  // Ravi gets sales and undo but no right to purchases, so his device cannot tell that goods were
  // bought after his import.
  await shop.state.setStaffLogin(RAVI.staffId, RAVI.email, RAVI.pin, ["sales", "undo"]);
  await buy("p1", 45);
  await syncAll(shop);
  const ravi = await staffDevice(cloud);

  const [dal, idle] = ["Dal", "Idle"].map((name) => ({ kind: "product", name, price: 90, stock: 0 }) as const);
  const products = { add: [dal, idle], update: [{ id: "p1", patch: { price: 65 } }] };
  const none = { add: [], update: [] };
  ravi.state.importBatch({ label: "items.xlsx", products, contacts: none, suppliers: none, sales: [] });
  await syncAll(ravi, shop);
  await buy("p1", 55);
  await buy(shop.state.products[1]!.id, 70);
  await syncAll(shop, ravi);

  const { auditLogs, undoActivity } = ravi.state;
  // The undo runs on Ravi's device. Rice gets its price of 50 back but keeps the cost of 55 and
  // both purchases of 10. Dal stays because it has been bought since, and Idle, which nobody
  // touched, goes.
  expect(undoActivity(auditLogs.find(({ action }) => action === "data.import")!.id)).toBeNull();
  await syncAll(ravi, shop);
  expect(shop.state.products.map(({ name, price, cost, stock }) => [name, price, cost, stock])).toEqual([
    ["Rice", 50, 55, 1020],
    ["Dal", 90, 70, 10],
  ]);
});

it("takes the goods of an import out of the stock once when two devices undo it before they sync", async () => {
  const shop = await firstDevice(cloud, BOOKS);
  // Setting the stock to 150 adds 50 to the 100 in the books. Two undos that each took 50 off
  // would leave 50 instead of 100.
  const [none, update] = [{ add: [], update: [] }, [{ id: "rice", patch: { stock: 150 } }]];
  const batch = { label: "rice.csv", contacts: none, suppliers: none, sales: [] };
  shop.state.importBatch({ ...batch, products: { add: [], update } });
  await shop.sync();
  const home = await ownerDevice(cloud, shop.bizId);
  for (const { state } of [shop, home]) {
    expect(state.undoActivity(state.auditLogs.find(({ action }) => action === "data.import")!.id)).toBeNull();
    await state.whenStored();
  }
  await syncAll(shop, home);
  expect([shop, home].map(({ state }) => state.products[0].stock)).toEqual([100, 100]);
});

it("tells of a file that two devices have imported, and counts it once after both imports are undone and one is done", async () => {
  const shop = await firstDevice(cloud, BOOKS);
  const home = await ownerDevice(cloud, shop.bizId);
  const none = { add: [], update: [] };
  // Dal, Gupta and the sale to Mehta are new rows, so two imports make two of each, while Rice
  // goes up by 50 each time: 100 + 50 + 50 = 200.
  const file: ImportBatch = {
    label: "4 rows",
    products: { add: [aProduct({ name: "Dal", stock: 20 })], update: [{ id: "rice", patch: { stock: 150 } }] },
    contacts: { add: [{ name: "Gupta", phone: "", openingBalance: 500, createdDate: "2026-07-17" }], update: [] },
    suppliers: none,
    sales: [aSale({ customer: "Mehta", mode: "credit", amount: 900 })],
  };
  const figures = ({ state }: CloudDevice) => [
    state.products.map(({ name, stock }) => `${name} ${stock}`),
    state.contacts.map(({ openingBalance }) => openingBalance),
    state.sales.map(({ amount }) => amount),
  ];
  shop.state.importBatch(file);
  minutesPass(1);
  home.state.importBatch(file);
  await syncAll(shop, home);
  for (const device of [shop, home]) {
    expect(figures(device)).toEqual([
      ["Rice 200", "Dal 20", "Dal 20"],
      [500, 500],
      [900, 900],
    ]);
    expect(device.state.syncNote?.text).toContain("Two devices imported the same rows (4 rows)");
  }

  // Dismissed so that the last check sees just what a later sync writes. The shop has both imports
  // in its log by now and undoes both. The one that home makes afterwards must then not be taken
  // for a second.
  shop.state.dismissSyncNote();
  for (const { id } of shop.state.auditLogs.filter(({ undo }) => undo?.importData)) shop.state.undoActivity(id);
  await syncAll(shop, home);
  home.state.importBatch(file);
  await syncAll(home, shop);
  for (const device of [shop, home]) expect(figures(device)).toEqual([["Rice 150", "Dal 20"], [500], [900]]);
  expect(shop.state.syncNote?.text ?? "").not.toContain("Two devices");
});

it("tells of no import that counts once: the same prices on two devices, dues that go up again, or a supplier who buys too", async () => {
  const shop = await firstDevice(cloud, { ...BOOKS, contacts: [aParty({ id: "gupta", openingBalance: 0 })] });
  const home = await ownerDevice(cloud, shop.bizId);
  const none = { add: [], update: [] };
  const file: ImportBatch = { label: "1 row", products: none, contacts: none, suppliers: none, sales: [] };
  // A price that is set to 55 on two devices is still 55, so nothing has been counted double.
  const prices = { add: [], update: [{ id: "rice", patch: { price: 55 } }] };
  for (const { state } of [shop, home]) state.importBatch({ ...file, products: prices });
  // The dues go to 500, back to 0 and up to 700, with a sync after each step so that home knows
  // the one before.
  for (const openingBalance of [500, 0, 700]) {
    shop.state.importBatch({ ...file, contacts: { add: [], update: [{ id: "gupta", patch: { openingBalance } }] } });
    await syncAll(shop, home);
    expect(home.state.contacts).toMatchObject([{ openingBalance }]);
  }
  shop.state.importBatch({ ...file, contacts: { add: [{ name: "Mehta", phone: "", createdDate: "" }], update: [] } });
  home.state.importBatch({ ...file, suppliers: { add: [{ name: "Mehta", phone: "" }], update: [] } });
  await syncAll(shop, home);
  for (const { state } of [shop, home]) expect(state.syncNote?.text ?? "").not.toContain("Two devices");
});

/**
 * Nets out at one bag sold: the first sale is deleted and typed again, and the transfer leaves the
 * total alone. With the count of -1 that gives 98, as in the other rows.
 */
const sellAnew = (state: BizState) => {
  const sell = () => state.addSale(aSale({ ...now(), lines: [aBag] }));
  state.transferStock("rice", "shop", "", 5);
  state.deleteSale(sell());
  sell();
};

// Whoever counts finds the shelf already short of a bag that van sold earlier. The -1 and the sale
// then both take off the same bag, giving 98 where 99 are there, hence the request to count again.
// If the bag went after the count, 98 is right. The flag sets which comes first and is also the
// expected answer.
it.each<[what: string, before: boolean, act: (state: BizState) => unknown, stock: number]>([
  ["a sale from before a count", true, (state) => state.addSale(aSale({ ...now(), lines: [aBag] })), 98],
  ["a sale from before a count, typed anew after a transfer,", true, sellAnew, 98],
  ["a sale from after a count", false, (state) => state.addSale(aSale({ ...now(), lines: [aBag] })), 98],
  ["another count of that day", true, (state) => state.adjustStock("rice", -1, "adjust", STOCK_COUNT), 98],
])("asks whoever has counted to do so again only where that took off %s too", async (_, isBefore, act, stock) => {
  const shop = await firstDevice(cloud, BOOKS);
  const van = await ownerDevice(cloud, shop.bizId);
  if (isBefore) act(van.state);
  minutesPass(2);
  shop.state.adjustStock("rice", -1, "adjust", STOCK_COUNT);
  minutesPass(2);
  if (!isBefore) act(van.state);
  await syncAll(van, shop);
  expect([shop, van].map(({ state }) => state.products[0].stock)).toEqual([stock, stock]);
  expect((shop.state.syncNote?.text ?? "").includes("Count again: Rice.")).toBe(isBefore);
  expect(van.state.syncNote?.text ?? "").not.toContain("Count again");
});

it("asks nobody to count again where all knew of the count, whatever the dates and the clocks say", async () => {
  const shop = await firstDevice(cloud, BOOKS);
  const van = await ownerDevice(cloud, shop.bizId);
  const sell = ({ state }: CloudDevice) => state.addSale(aSale({ ...now(), lines: [aBag] }));
  // The count is stamped half an hour ahead of the clock by which the next sales are made. Going
  // by time they would seem older than the count, though both devices knew of it before they sold.
  minutesPass(30);
  shop.state.adjustStock("rice", -1, "adjust", STOCK_COUNT);
  minutesPass(-30);
  await syncAll(shop, van);
  sell(van);
  sell(shop);
  await syncAll(van, shop);
  sell(shop);
  shop.state.addPurchaseBill({ ...bought, items: [line] });
  sell(van);
  await syncAll(shop, van);
  for (const { state } of [shop, van]) {
    // 100 - 1 counted - 4 sold + 10 bought.
    expect(state.products[0].stock).toBe(105);
    expect(state.syncNote?.text ?? "").not.toContain("Count again");
  }
});

describe("an item that gets another unit", () => {
  const inGrams = (state: BizState) => state.updateProduct("dal", { unit: "g", stock: 50_000, price: 0.1 });
  const dal = aProduct({ id: "dal", name: "Dal", unit: "kg", stock: 50, price: 100 });
  // Sells 3 of whatever unit the item has on that device at the time: 3 kg before the change, 3 g
  // after it.
  const sell = (state: BizState) =>
    state.addSale(aSale({ lines: [{ productId: "dal", name: "Dal", qty: 3, price: 1 }] }));

  it.each<[what: string, crossing: (state: BizState) => unknown]>([
    ["a sale", sell],
    ["a stock count", (state) => state.adjustStock("dal", -2, "adjust", "Counted")],
    ["another change of its unit", inGrams],
  ])("asks on both devices for a count where %s has crossed that, and whoever was first", async (_, crossing) => {
    for (const isFirst of [true, false]) {
      const shop = await firstDevice(cloud, { products: [dal] });
      const home = await ownerDevice(cloud, shop.bizId);
      inGrams(shop.state);
      crossing(home.state);
      const devices = isFirst ? [shop, home] : [home, shop];
      await syncAll(...devices, ...devices);
      for (const { state } of devices)
        expect(state.syncNote?.text).toContain(
          "Dal got another unit while another device worked with it. Count its stock.",
        );
    }
  });

  it("asks for nothing where everybody knew of it", async () => {
    const shop = await firstDevice(cloud, { products: [dal] });
    const home = await ownerDevice(cloud, shop.bizId);
    sell(shop.state);
    await shop.state.whenStored();
    // The stock goes from 47 kg to 46,000 g, and the next sale of 3 g leaves 45,997. Deleting both
    // sales gives back 3,000 g and 3 g, which makes 49,000, and the last sale brings it to 48,997.
    // If the first sale came back as 3 instead of 3,000, the figure would be 2,997 too low.
    shop.state.updateProduct("dal", { unit: "g", stock: 46_000, price: 0.1 });
    sell(shop.state);
    await syncAll(shop, home);
    home.state.deleteSale(home.state.sales[0]!.id);
    home.state.deleteSale(home.state.sales[0]!.id);
    sell(shop.state);
    await syncAll(home, shop, home);
    for (const { state } of [shop, home]) {
      expect(state.products).toMatchObject([{ unit: "g", stock: 48_997 }]);
      expect(state.syncNote?.text ?? "").not.toContain("Dal");
    }
  });
});
