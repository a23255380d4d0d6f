import { expect, it } from "vitest";
import type { BizState } from "@/store/bizState";
import { partyDue } from "@/store/parties/dues";
import { aParty } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();
const copy = (id: string) => aParty({ id, name: `Sri ${id}`, phone: "", openingBalance: 1000 });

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
