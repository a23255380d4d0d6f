/*
 * Plays out what happens to parties and their bills when three devices of one business change the
 * same books before they sync. A test seeds the first device, lets two others join, has each act
 * by itself, and then syncs them in a chosen order. It ends by comparing the dues of each party,
 * and mostly the bills without a party, on all three devices, which must agree whichever came
 * first. The devices share one cloud, so each test has to begin with a reset.
 */
import { expect, it } from "vitest";
import { anOrder, aParty, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import type { BizState } from "../bizState";

/**
 * One cloud serves all tests and `threeDevices` empties it, so these tests cannot run side by
 * side.
 */
const cloud = await storyCloud();
const [OLD, NEW] = ["9800000001", "9800000002"];
const GUPTA = aParty({ id: "gupta", name: "Gupta", phone: OLD });

/** One step of a user's, as an entry of its own. */
async function on({ state }: CloudDevice, act: (state: BizState) => unknown) {
  // Awaiting the store after each act keeps two acts in a row from ending up in one entry.
  act(state);
  await state.whenStored();
}

/**
 * The builder's id is dropped, so `addSale` gets a bill without one. What comes back is an act for
 * `on`, not yet carried out.
 */
const credit = (amount: number, customer: string, custPhone?: string) => {
  const { id: _, ...sale } = aSale({ mode: "credit", amount, customer, custPhone });
  return (state: BizState) => state.addSale(sale);
};

/**
 * The first device holds `records`; the other two join its business by `bizId`, so all three start
 * from the same books.
 */
async function threeDevices(records: Partial<BizState> = {}) {
  await cloud.reset();
  const shop = await firstDevice(cloud, records);
  return [shop, await ownerDevice(cloud, shop.bizId), await ownerDevice(cloud, shop.bizId)];
}

/** What each party owes, and whose bills no party has. */
const khata = ({ state, biz: { books } }: CloudDevice) => ({
  due: Object.fromEntries(state.contacts.map((party) => [`${party.name} ${party.phone}`, books.due(party)])),
  strays: state.sales.filter((sale) => books.partiesOf(sale).length === 0).map(({ amount }) => amount),
});

it.each([
  { first: "the new phone", order: [0, 1, 2] },
  { first: "the bill", order: [1, 0, 2] },
  { first: "the bill, at a device that knows neither,", order: [2, 1, 0] },
])(
  "keeps with its party a bill made out to the phone that another device changes, when $first came first",
  async (story) => {
    // Gupta owes 1000 under the old phone before the devices part, so both an old bill and a late
    // one have to follow him to the new phone.
    const devices = await threeDevices({
      contacts: [GUPTA],
      sales: [aSale({ mode: "credit", amount: 1000, customer: "Gupta", custPhone: OLD })],
    });
    const [office, van] = devices;
    await on(office, (state) => state.crmUpdate("contacts", "gupta", { phone: NEW }));
    // The name on this bill is not the party's, so the match by name for arriving bills in
    // `withLateBills` cannot find Gupta. It takes a device that had the bill as his before the new
    // phone came.
    await on(van, credit(70, "Gupta & Sons", OLD));
    await on(van, ({ addSalesOrder }) => addSalesOrder(anOrder({ customer: "Gupta", custPhone: OLD })));
    // The first round syncs in the order under test; the second lets devices that went early get
    // what the later ones brought.
    await syncAll(...story.order.map((at) => devices[at]));
    await syncAll(...devices);
    for (const device of devices) {
      // The old 1000 and the late 70 make 1070 under the new phone. A bill left behind would lower
      // this sum and show up as a stray or under another party.
      expect(khata(device)).toEqual({ due: { [`Gupta ${NEW}`]: 1070 }, strays: [] });
      // Orders are no part of any due, so `khata` would not notice one that lost its party.
      expect(device.biz.books.partiesOf(device.state.salesOrders[0])).toMatchObject([{ id: "gupta" }]);
    }
  },
);

it.each([
  [0, 1],
  [1, 0],
])(
  "keeps the khata of a party that one device removes while another sells to it on credit (%i first)",
  async (...order) => {
    const devices = await threeDevices({ contacts: [{ ...GUPTA, creditLimit: 5000 }] });
    const [office, van] = devices;
    await on(office, (state) => state.crmDelete("contacts", "gupta"));
    await on(van, credit(70, "Gupta", OLD));
    await syncAll(...order.map((at) => devices[at]));
    await syncAll(...devices);
    const right = { due: { [`Gupta ${OLD}`]: 70 }, strays: [] };
    expect(devices.map(khata)).toEqual([right, right, right]);
    // A party made up from the bill alone, as `buyerOn` does it, would have no credit limit. The
    // 5000 shows that his own record is back.
    for (const { state } of devices) expect(state.contacts[0].creditLimit).toBe(5000);
  },
);

it("has the old udhar of a merged party once, and what another device has billed that party under a new phone", async () => {
  const asha = aParty({ id: "asha", name: "Asha", phone: "" });
  const devices = await threeDevices({ contacts: [{ ...GUPTA, openingBalance: 250.5 }, asha] });
  const [office, van] = devices;
  await on(office, (state) => state.mergeContacts("asha", "gupta"));
  // Without a phone, Gupta is matched by name, so the next bill, with the new phone, is still his.
  // With the old phone on record, the different one would rule him out.
  await on(van, (state) => state.crmUpdate("contacts", "gupta", { phone: "" }));
  await on(van, credit(70, "Gupta", NEW));
  await syncAll(...devices);
  await syncAll(...devices);
  // The opening 250.5 counted once and the bill of 70 make 320.5; counted twice, the opening
  // balance would bring it to 571.
  const right = { due: { [`Asha ${OLD}`]: 320.5 }, strays: [] };
  expect(devices.map(khata)).toEqual([right, right, right]);
});

it("leaves the old phone to whoever has it now, also while the device that made the late bill is away", async () => {
  const devices = await threeDevices({ contacts: [GUPTA] });
  const [office, van] = devices;
  await on(van, credit(70, "Gupta", OLD));
  await on(office, (state) => state.crmUpdate("contacts", "gupta", { phone: NEW }));
  // Asha is billed under the phone that Gupta just gave up, so by phone alone the late 70 would be
  // hers too, and she would owe 75.
  await on(office, credit(5, "Asha", OLD));
  await syncAll(van);
  await syncAll(office);
  const right = { due: { [`Gupta ${NEW}`]: 70, [`Asha ${OLD}`]: 5 }, strays: [] };
  // Checked before van syncs again: the office has to place the late bill by itself, from the name
  // on it and the former phone in its activity log.
  expect(khata(office)).toEqual(right);
  await syncAll(...devices);
  expect(devices.map(khata)).toEqual([right, right, right]);
});

it("leaves a bill to the party that its device knew, also when a namesake comes to have the phone on it", async () => {
  const devices = await threeDevices({ contacts: [{ ...GUPTA, phone: "" }] });
  const [office, van] = devices;
  await on(van, credit(70, "Gupta", OLD));
  await on(office, (state) => state.crmUpdate("contacts", "gupta", { phone: NEW }));
  // Both bills now read Gupta with the old phone, so neither name nor phone tells them apart. What
  // counts is which party van had when it made out the 70.
  await on(office, credit(5, "Gupta", OLD));
  await syncAll(...devices);
  await syncAll(...devices);
  const right = { due: { [`Gupta ${NEW}`]: 70, [`Gupta ${OLD}`]: 5 }, strays: [] };
  expect(devices.map(khata)).toEqual([right, right, right]);
});

it.each([
  { first: "those with their phones", phones: [OLD, NEW, "", ""] },
  { first: "those without", phones: ["", "", OLD, NEW] },
])("makes one party of each new buyer whom two devices bill, when $first come first", async ({ phones }) => {
  const devices = await threeDevices();
  // The amounts are 1, 10, 100 and 1000, so a sum shows which bills are in it: Gupta has 1 and
  // 100, Asha 10 and 1000. The first two bills are made on one device, the others on another.
  for (const [at, phone] of phones.entries())
    await on(devices[at < 2 ? 0 : 1], credit(10 ** at, at % 2 ? "Asha" : "Gupta", phone));
  await syncAll(...devices);
  await syncAll(...devices);
  const right = { due: { [`Gupta ${OLD}`]: 101, [`Asha ${NEW}`]: 1010 }, strays: [] };
  expect(devices.map(khata)).toEqual([right, right, right]);
});

it("leaves two parties of one name to the user where one device knew of the other", async () => {
  const devices = await threeDevices();
  await on(devices[0], credit(10, "Gupta", OLD));
  // This sync makes the difference to the test above: the second device has the first Gupta in its
  // books when it adds another.
  await syncAll(...devices);
  await on(devices[1], (state) => state.crmAdd("contacts", { name: "Gupta", phone: "", tags: "", notes: "" }));
  await syncAll(...devices);
  expect(devices.map(({ state }) => state.contacts.length)).toEqual([2, 2, 2]);
});

it("has each bill with its party once a file from before a merge is restored, and after the next merge", async () => {
  const sons = aParty({ id: "sons", name: "Gupta & Sons", phone: NEW });
  const devices = await threeDevices({ contacts: [GUPTA, sons] });
  const [office, van] = devices;
  await on(office, credit(70, "Gupta & Sons", NEW));
  // Taken before the merge, so the file has both parties and the bill of 70, but not the later 5.
  const morning = office.state.exportPlain();
  await on(office, (state) => state.mergeContacts("gupta", "sons"));
  await syncAll(...devices);
  await on(van, credit(5, "Gupta", OLD));
  await syncAll(...devices);
  expect(devices.map((device) => khata(device).due)).toEqual(devices.map(() => ({ [`Gupta ${OLD}`]: 75 })));

  expect(await office.state.importBackup(new Blob([morning]))).toEqual({ ok: true });
  await syncAll(...devices);
  // The restored books replace the merged ones on all devices: the 5 is gone, and the 70 is back
  // with the party that the merge had dissolved.
  const restored = { [`Gupta ${OLD}`]: 0, [`Gupta & Sons ${NEW}`]: 70 };
  expect(devices.map((device) => khata(device).due)).toEqual([restored, restored, restored]);

  // This merge goes the other way round, so the 70 must stay with the party that lost it in the
  // first one.
  await on(van, (state) => state.mergeContacts("sons", "gupta"));
  await syncAll(...devices);
  const right = { due: { [`Gupta & Sons ${NEW}`]: 70 }, strays: [] };
  expect(devices.map(khata)).toEqual([right, right, right]);
});
