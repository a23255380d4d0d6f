import { expect, it } from "vitest";
import { anItem, aProduct, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, OWNER, ownerDevice, staffDevice } from "@/test/cloud/devices";
import { bill, minutesPass, RICE, storyCloud, syncAll } from "@/test/cloud/stories";
import { createTestPlatform } from "@/test/testPlatform";
import { type BizState } from "../bizState";
import { createBiz } from "../createBiz";
import { pnl } from "./pnl";

const buy = (state: BizState, rate: number, { date = "2026-07-18", gstRate = 0 } = {}) =>
  state.addPurchaseBill({ date, total: 10 * rate, items: [anItem({ productId: "p1", qty: 10, rate, gstRate })] });

const nothing = { add: [], update: [] };
const importCost = (state: BizState, cost: number) =>
  state.importBatch({
    label: "1 product",
    products: { add: [], update: [{ id: "p1", patch: { cost } }] },
    contacts: nothing,
    suppliers: nothing,
    sales: [],
  });

/** What is done, and the profit after it: ₹100 less what two packets cost. */
type Story = [act: (state: BizState) => unknown, profit: number][];

it.each<[what: string, story: Story]>([
  [
    "a bill, also once another one comes, or is entered late",
    [
      [(state) => buy(state, 40), 20],
      [(state) => buy(state, 45), 20],
      [(state) => buy(state, 35, { date: "2026-07-16" }), 30],
    ],
  ],
  [
    "a bill that is deleted for a slip in its price",
    [
      [(state) => buy(state, 4000), -7900],
      [(state) => state.deletePurchaseBill(state.purchaseBills[0]!.id), 100],
      [(state) => buy(state, 40), 20],
      [(state) => state.undoActivity(state.auditLogs.find(({ action }) => action === "purchase.create")!.id), 100],
      [(state) => state.updateProduct("p1", { cost: 50 }), 0],
      [(state) => buy(state, 45), 10],
      [(state) => state.deletePurchaseBill(state.purchaseBills[0]!.id), 10],
      [(state) => state.updateProduct("p1", { cost: 0 }), 100],
    ],
  ],
  [
    "a bill that is deleted for a slip once its item is counted in dozens",
    [
      [(state) => buy(state, 4000), -7900],
      [(state) => state.updateProduct("p1", { unit: "dozen", price: 600 }, 1 / 12), -7900],
      [(state) => state.deletePurchaseBill(state.purchaseBills[0]!.id), 100],
    ],
  ],
  [
    "the item's editor, until there is a bill",
    [
      [(state) => state.updateProduct("p1", { cost: 4000 }), -7900],
      [(state) => state.updateProduct("p1", { cost: 40 }), 20],
      [(state) => buy(state, 45), 10],
      [(state) => state.updateProduct("p1", { cost: 50 }), 10],
    ],
  ],
  [
    "an import, until that is undone",
    [
      [(state) => importCost(state, 4000), -7900],
      [(state) => state.undoImport(state.auditLogs[0]!.undo!.importData!), 100],
    ],
  ],
  [
    "the kilogram, of goods that were sold in grams",
    [
      [(state) => state.updateProduct("p1", { unit: "kg", stock: 0.008, cost: 40_000 }), 20],
      [(state) => buy(state, 30_000), 40],
      [(state) => state.updateProduct("p1", { unit: "g", stock: 10_008, cost: 30 }), 40],
    ],
  ],
  [
    "a bill whose GST a composition dealer cannot claim, also once he can",
    [
      [(state) => state.setBusiness({ gstStatus: "composition" }), 100],
      [(state) => buy(state, 40, { gstRate: 5 }), 16],
      [(state) => state.setBusiness({ gstStatus: "registered" }), 16],
      [(state) => buy(state, 45), 16],
    ],
  ],
  [
    "an item until it is deleted",
    [
      [(state) => buy(state, 40), 20],
      [(state) => state.deleteProduct("p1"), 20],
      [(state) => state.deletePurchaseBill(state.purchaseBills[0]!.id), 20],
    ],
  ],
])("costs goods that were sold before their cost was known by %s", async (_, story) => {
  const { getState, setState } = createBiz(createTestPlatform());
  setState({ products: [aProduct({ id: "p1", name: "Rice", unit: "g", stock: 10 })] });
  const lines = [{ productId: "p1", name: "Rice", qty: 3, price: 50, cost: 0 }];
  const saleId = getState().addSale(aSale({ lines, amount: 150, tax: 0 }));
  expect(getState().sales[0]!.lines).toMatchObject([{ cost: 0, costLater: true }]);
  const items = [anItem({ productId: "p1", name: "Rice", qty: 1, rate: 50, gstRate: 0 })];
  getState().addCreditNote({ saleId, date: "2026-07-17", items, restock: true });
  const profits: number[] = [];
  for (const [act] of story) {
    minutesPass(1);
    act(getState());
    profits.push(pnl(getState(), () => true).profit);
  }
  expect(profits).toEqual(story.map(([, profit]) => profit));
});

const cloud = await storyCloud();

/** What the goods of each sale cost, by how much was sold. */
const costs = ({ state }: CloudDevice) =>
  Object.fromEntries(state.sales.map(({ lines = [], cost }) => [lines[0]?.qty, cost]));

it.each<[what: string, atHome: (state: BizState) => unknown, everywhere: object]>([
  ["has sold some of it", () => undefined, { 1: 40, 2: 80, 3: 120 }],
  [
    "has sold some of it, and bought some before",
    (state) => buy(state, 38, { date: "2026-07-17" }),
    { 1: 38, 2: 76, 3: 114 },
  ],
])("comes to one cost on all devices, after a crash and while one that was away %s", async (_, atHome, everywhere) => {
  const shop = await firstDevice(cloud, { products: [{ ...RICE.products[0], cost: 0 }] });
  const [home, ravi] = [await ownerDevice(cloud, shop.bizId), await staffDevice(cloud)];
  await bill(shop, 1);
  await syncAll(shop, home, ravi);
  await bill(home, 2);
  await bill(ravi, 3);

  buy(shop.state, 40);
  await shop.state.whenStored();
  await shop.restart();
  await shop.state.unlock(OWNER.pin);
  expect(costs(shop)).toEqual({ 1: 40 });
  buy(shop.state, 45);
  await shop.state.whenStored();
  atHome(home.state);
  await home.state.whenStored();

  await syncAll(ravi, home, shop);
  await syncAll(ravi, home, shop);
  expect([costs(shop), costs(home)]).toEqual([everywhere, everywhere]);
});
