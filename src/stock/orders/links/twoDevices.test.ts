/*
 * Puts two devices of one business through the same story: both change their records apart, then
 * sync, and both must show the same result. One cloud is shared by the tests, and each test opens
 * a fresh pair of devices on it. Inbox entries are added on both sides to see that they are booked
 * once, while the last test publishes order links and turns one off. Where entries are added,
 * `whenStored` is awaited before the sync.
 */
import { expect, it } from "vitest";
import { saleBalance } from "@/store/parties/dues";
import { anItem, aParty, aSale } from "@/test/builders";
import { OWNER, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { RICE, storyCloud, syncAll } from "@/test/cloud/stories";
import { addEntry } from "./inbox";
import { createPublisher } from "./publisher";

const cloud = await storyCloud();
const ORDER = { id: "e1", type: "order", partyId: "sri", items: [{ id: "p1", qty: 10 }], at: 0 };
const COLLECTION = { id: "e2", type: "collection", partyId: "sri", amount: 1500, mode: "upi", at: 0 };

/**
 * The first device must come first, since the second one opens the business by its `bizId`.
 */
async function twoDevices() {
  const shop = await firstDevice(cloud, {
    ...RICE,
    contacts: [aParty({ id: "sri", openingBalance: 1000 })],
    sales: [aSale({ id: "s1", amount: 2000, mode: "credit" })],
  });
  const home = await ownerDevice(cloud, shop.bizId);
  return [shop, home];
}

it("books an order and a collection once that two devices add before they sync", async () => {
  const devices = await twoDevices();
  for (const { biz, state } of devices) {
    addEntry(biz, ORDER);
    addEntry(biz, COLLECTION);
    await state.whenStored();
  }
  await syncAll(...devices);
  for (const { state } of devices) {
    // The second device has a letter of its own, and its order came to the server last.
    expect(state.salesOrders).toMatchObject([{ no: "SO-A0001", status: "open", items: [{ qty: 10 }] }]);
    // Of the 1500 collected, 1000 settles the opening balance and the other 500 goes to the bill
    // of 2000, which leaves 1500. Booked twice, the 3000 would have cleared both.
    expect(state.contacts[0].openingPayments).toMatchObject([{ amount: 1000 }]);
    expect(state.sales.map(saleBalance)).toEqual([1500]);
  }
});

// Runs once with each device billing, so the supplied 4 of 10 must survive whichever copy of the
// order reaches the server last.
it.each([0, 1])("keeps what device %i has billed on the order", async (billing) => {
  const devices = await twoDevices();
  for (const { biz } of devices) addEntry(biz, ORDER);
  const { state } = devices[billing];
  await state.whenStored();
  const [{ id }] = state.salesOrders;
  state.supplySalesOrder(id, "i1", [anItem({ productId: "p1", qty: 4 })]);
  await state.whenStored();
  await syncAll(...devices);
  for (const { state } of devices)
    expect(state.salesOrders).toMatchObject([
      { status: "part", items: [{ qty: 10, supplied: 4 }], invoiceIds: ["i1"] },
    ]);
});

// The second device's order comes to the server last. So a deletion on device 0 gives way to it
// and one order stays, while a deletion on device 1 holds and none is left.
it.each([
  [0, 1],
  [1, 0],
])("when device %i has deleted the order, the later of the two holds on both", async (deleting, left) => {
  const devices = await twoDevices();
  for (const { biz } of devices) addEntry(biz, ORDER);
  const { state } = devices[deleting];
  await state.whenStored();
  state.deleteSalesOrder(state.salesOrders[0].id);
  await state.whenStored();
  await syncAll(...devices);
  expect(devices.map(({ state }) => state.salesOrders.length)).toEqual([left, left]);
});

it("forgets a link that one device turns off while another updates it, and updates the one after it", async () => {
  const [shop, home] = await twoDevices();
  for (const { biz } of [shop, home]) biz.setState({ user: { ...OWNER, name: "Asha" } });
  shop.state.crmAdd("contacts", aParty({ name: "Om" }));
  const atShop = createPublisher(shop.biz);
  for (const { id } of shop.state.contacts) await atShop.createLink("retailer", id);
  await syncAll(shop, home);
  const [off, left] = shop.state.orderLinks;

  home.state.updateProduct("p1", { price: 55 });
  expect(await createPublisher(home.biz).republishLinks(false)).toBe(2);
  await atShop.turnOff(off);
  await syncAll(shop, home);
  // The link turned off at the shop is still listed after the sync, because the other device had
  // updated it. The next republishing counts one link, and after another sync only that one is
  // left on both.
  expect(shop.state.orderLinks).toHaveLength(2);
  expect(await atShop.republishLinks(true)).toBe(1);
  await syncAll(shop, home);
  for (const { state } of [shop, home]) expect(state.orderLinks).toMatchObject([{ id: left.id }]);
});
