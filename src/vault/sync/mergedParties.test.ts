import { expect, it } from "vitest";
import { sumOf } from "@/base/lists";
import type { BizState } from "@/store/bizState";
import { partyDue } from "@/store/parties/dues";
import { aParty, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { bill, RICE, storyCloud, syncAll } from "@/test/cloud/stories";
import { dice, firstSeed } from "@/test/dice";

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

/** Bills a party on credit. */
function billTo({ state }: CloudDevice, partyId: string, amount: number) {
  const { name, phone } = state.contacts.find(({ id }) => id === partyId)!;
  const { id: _, ...sale } = aSale({ mode: "credit", amount, customer: name, custPhone: phone });
  state.addSale(sale);
}

it.each([
  { what: "nobody has a phone", phones: ["", "", ""] },
  { what: "each has a phone", phones: ["9800000001", "9800000002", "9800000003"] },
  { what: "both take over its phone", phones: ["9800000001", "", ""] },
])(
  "leaves a party that two devices merged into different ones with one of them, bills and all: $what",
  async (story) => {
    for (const [first, second] of ["bc", "cb"]) {
      await cloud.reset();
      const contacts = ["a", "b", "c"].map((id, at) => ({ ...copy(id, 10 ** at), phone: story.phones[at] }));
      const shop = await firstDevice(cloud, { contacts });
      await on(shop, () => billTo(shop, "a", 1000));
      const devices = [shop, await ownerDevice(cloud, shop.bizId)];
      for (const [at, device] of devices.entries()) {
        await on(device, () => billTo(device, "a", 2000 * (1 + at)));
        await on(device, (state) => state.mergeContacts([first, second][at], "a"));
      }
      await syncAll(...devices);
      const owed = { b: 10, c: 100 };
      const left = { ...owed, [first]: owed[first as "b"] + 7001 };
      for (const device of devices) expect(Object.fromEntries(dues(device))).toEqual(left);
    }
  },
);

it("keeps each bill with one party, however bills and merges of parties on three devices cross", async () => {
  const first = firstSeed();
  for (let seed = first; seed < first + 15; seed++) {
    await cloud.reset();
    const { below, pick } = dice(seed);
    const contacts = ["a", "b", "c", "d", "e"].map((id, at) => ({
      ...copy(id, 100),
      phone: pick(["", `980000000${at}`]),
    }));
    const shop = await firstDevice(cloud, { contacts });
    const devices = [shop, await ownerDevice(cloud, shop.bizId), await ownerDevice(cloud, shop.bizId)];
    let owed = 500;
    for (let step = 0; step < 14; step++) {
      const device = pick(devices);
      const [one, other] = [pick(device.state.contacts).id, pick(device.state.contacts).id];
      const deed = below(5);
      if (deed === 0) await syncAll(device);
      else if (deed < 3) await on(device, (state) => state.mergeContacts(one, other));
      else {
        await on(device, () => billTo(device, one, 1000 * 2 ** step));
        owed += 1000 * 2 ** step;
      }
    }
    await syncAll(...devices);
    await syncAll(...devices);
    const khata = (device: CloudDevice) => Object.fromEntries(dues(device));
    for (const device of devices) expect(khata(device), `SEED=${seed}`).toEqual(khata(shop));
    expect(
      sumOf(dues(shop), ([, due]) => Number(due)),
      `SEED=${seed}`,
    ).toBe(owed);
  }
});
