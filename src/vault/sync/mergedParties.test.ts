import { expect, it } from "vitest";
import type { BizState } from "@/store/bizState";
import { partyDue } from "@/store/parties/dues";
import { aParty } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { bill, RICE, storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();
const copy = (id: string, openingBalance = 1000) => aParty({ id, name: `Sri ${id}`, phone: "", openingBalance });

async function on({ state }: CloudDevice, act: (state: BizState) => unknown) {
  act(state);
  await state.whenStored();
}

const dues = ({ state: { contacts, sales } }: CloudDevice) =>
  contacts.map((party) => [party.id, partyDue(party, sales)]);

it.each([
  { first: "the merges", isAway: false, order: [0, 1] },
  { first: "the money", isAway: false, order: [1, 0] },
  { first: "the merges, one at a time,", isAway: true, order: [0, 1] },
])("hands money on through two merges when $first reached the server first", async ({ isAway, order }) => {
  await cloud.reset();
  const shop = await firstDevice(cloud, { contacts: [copy("a"), copy("b"), copy("c")] });
  const devices = [shop, await ownerDevice(cloud, shop.bizId)];
  await on(devices[1], (state) => state.receivePartyPayment("a", { date: "2026-07-17", amount: 400, mode: "cash" }));
  await on(shop, (state) => state.mergeContacts("b", "a"));
  if (isAway) await syncAll(shop);
  await on(shop, (state) => state.mergeContacts("c", "b"));
  await syncAll(...order.map((at) => devices[at]));
  expect(devices.map(dues)).toEqual([[["c", 2600]], [["c", 2600]]]);
});

it.each([
  { what: "two copies merged into a third", merges: ["a", "a"], of: ["b", "c"], left: [["a", 111]] },
  { what: "a copy merged into one that is merged away", merges: ["a", "b"], of: ["b", "c"], left: [["a", 111]] },
  {
    what: "one copy merged into both others",
    merges: ["a", "b"],
    of: ["c", "c"],
    left: [
      ["a", 101],
      ["b", 10],
    ],
  },
])("counts old udhar once on two devices: $what", async ({ merges, of, left }) => {
  await cloud.reset();
  const shop = await firstDevice(cloud, { contacts: [copy("a", 100), copy("b", 10), copy("c", 1)] });
  const devices = [shop, await ownerDevice(cloud, shop.bizId)];
  for (const [at, device] of devices.entries()) await on(device, (state) => state.mergeContacts(merges[at], of[at]));
  await syncAll(...devices);
  expect(devices.map(dues)).toEqual([left, left]);
});

it.each([
  { first: "the terms", order: [0, 1] },
  { first: "the other bill", order: [1, 0] },
])(
  "makes one party of a new buyer whom two devices billed, when $first reached the server first",
  async ({ order }) => {
    await cloud.reset();
    const shop = await firstDevice(cloud, RICE);
    const devices = [shop, await ownerDevice(cloud, shop.bizId)];
    for (const [at, device] of devices.entries()) await bill(device, 1 + at);
    await on(shop, (state) => state.crmUpdate("contacts", state.contacts[0].id, { creditLimit: 5000 }));
    await syncAll(...order.map((at) => devices[at]));
    for (const device of devices) {
      expect(dues(device)).toEqual([[shop.state.contacts[0].id, 150]]);
      expect(device.state.contacts).toMatchObject([{ name: "Gupta", creditLimit: 5000 }]);
    }
  },
);
