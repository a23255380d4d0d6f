import { expect, it } from "vitest";
import { anItem, aProduct, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, OWNER, ownerDevice, staffDevice } from "@/test/cloud/devices";
import { bill, RICE, storyCloud, syncAll } from "@/test/cloud/stories";
import { createTestPlatform } from "@/test/testPlatform";
import { type BizState } from "../bizState";
import { createBiz } from "../createBiz";
import { pnl } from "./pnl";

const buy = (state: BizState, rate: number) =>
  state.addPurchaseBill({
    date: "2026-07-18",
    total: 10 * rate,
    items: [anItem({ productId: "p1", qty: 10, rate, gstRate: 0 })],
  });
const nothing = { add: [], update: [] };

it.each<[how: string, learn: (state: BizState) => unknown]>([
  ["a purchase", (state) => buy(state, 40)],
  ["the item's editor", (state) => state.updateProduct("p1", { cost: 40 })],
  [
    "an import",
    (state) =>
      state.importBatch({
        label: "1 product",
        products: { add: [], update: [{ id: "p1", patch: { cost: 40 } }] },
        contacts: nothing,
        suppliers: nothing,
        sales: [],
      }),
  ],
])("costs goods that are sold already what %s tells first, and no later price", (_, learn) => {
  const { getState, setState } = createBiz(createTestPlatform());
  setState({ products: [aProduct({ id: "p1", name: "Rice", cost: 0, stock: 10 })] });
  const lines = [{ productId: "p1", name: "Rice", qty: 3, price: 50, cost: 0 }];
  const saleId = getState().addSale(aSale({ lines, amount: 150, cost: 0, tax: 0 }));
  const items = [anItem({ productId: "p1", name: "Rice", qty: 1, rate: 50, gstRate: 0 })];
  getState().addCreditNote({ saleId, date: "2026-07-17", items, restock: true });
  const profit = () => pnl(getState(), () => true).profit;
  expect(profit()).toBe(100);
  learn(getState());
  expect(profit()).toBe(20);
  buy(getState(), 45);
  expect(profit()).toBe(20);
});

const cloud = await storyCloud();

/** What the goods of each sale cost, by how much was sold. */
const costs = ({ state }: CloudDevice) =>
  Object.fromEntries(state.sales.map(({ lines = [], cost }) => [lines[0]?.qty, cost]));

it.each<[what: string, atHome: (state: BizState) => unknown, everywhere: object]>([
  ["has sold some of it", () => undefined, { 1: 40, 2: 80, 3: 120 }],
  ["has sold some of it, and bought some at another first price", (state) => buy(state, 38), { 1: 40, 2: 76, 3: 114 }],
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
