/*
 * Plays random stories on one shop's three devices, each seed giving one repeatable story, to show
 * that a bill or an order never passes to a namesake. `sell` and `changeParty` act on one device
 * at a time, and a sync now and then lets the devices' books meet half way. `sell` notes in
 * `meant` which person it had in mind. After a last sync of all devices, the party that
 * `partyFinder` gives for each record is compared with that note.
 */
import { expect, it } from "vitest";
import { anInvoice, anOrder, aParty, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import { dice, firstSeed } from "@/test/dice";
import { partyFinder, partyWithPhone } from "./matching";

const cloud = await storyCloud();
const STORIES = 6;
const NAMES = ["Gupta", "Sharma"];
/**
 * The two blanks make a missing number come up more often in `pick`. `PARTIES` skips them with `at
 * + 2`, so "a1" gets "9800000001" and "d1" gets "9800000004", while "9800000005" belongs to nobody
 * at the start.
 */
const PHONES = ["", "", "9800000001", "9800000002", "9800000003", "9800000004", "9800000005"];

/** Four people of two names, each of whom is in the register twice: "a1" and "a2" are one. */
const PARTIES = ["a", "b", "c", "d"].flatMap((person, at) =>
  [1, 2].map((copy) =>
    aParty({ id: `${person}${copy}`, name: NAMES[at % 2], phone: copy === 1 ? PHONES[at + 2] : "" }),
  ),
);
/**
 * Both copies of a person give the same letter: "a1" and "a2" give "a". A record without a party
 * gives "", which matches no person, so it fails the check.
 */
const personOf = (partyId = "") => partyId.slice(0, 1);

it("has each bill in the khata of whoever was meant, whatever three devices do to his namesakes", async () => {
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    await cloud.reset();
    const { below, oneIn, pick } = dice(seed);
    const shop = await firstDevice(cloud, { contacts: PARTIES });
    const devices = [shop, await ownerDevice(cloud, shop.bizId), await ownerDevice(cloud, shop.bizId)];
    /** Whom each record is for, by its amount or its number. */
    const meant = new Map<string, string>();

    function sell({ state, biz: { books } }: CloudDevice) {
      const { id, name, phone } = pick(state.contacts);
      // A form leaves out whom name and number mean by themselves.
      const buyer = { customer: name, custPhone: pick([phone, phone, pick(PHONES)]) };
      // The id may be left out only where name and phone lead to this one party. With two
      // candidates, a record without `custId` would not say who was meant, and `meant` would hold
      // a mere guess.
      const isClear = books.partiesOf(buyer).length === 1 && books.partiesOf(buyer)[0].id === id;
      const custId = isClear && oneIn(2) ? undefined : id;
      // The builder's id is dropped, so that `addSale` gives its own and `meant` has a key for
      // each sale. The amount grows with `meant.size`, so the sales made here differ: 1000, then
      // 1001 or more.
      const { id: _, ...sale } = aSale({ mode: "credit", amount: 1000 + meant.size, ...buyer, custId });
      const { items, date, taxType } = anInvoice({});
      const bill = { items, date, taxType, custId, billTo: name, billPhone: buyer.custPhone };
      // The three ways are functions, so that only the picked one is carried out. Each answers the
      // id under which the record is looked up at the end.
      const made = pick([
        () => state.addSale(sale),
        () => state.addInvoice(bill, { mode: "credit" }).saleId!,
        () => state.addSalesOrder({ ...anOrder(buyer), id: `so_${seed}_${meant.size}`, custId }).id,
      ])();
      // The person is noted and not the party's id, as that party may be merged into its copy
      // later.
      meant.set(made, personOf(id));
    }

    function changeParty({ state }: CloudDevice) {
      const { contacts, sales } = state;
      const party = pick(contacts);
      const copy = contacts.find(({ id }) => id !== party.id && personOf(id) === personOf(party.id));
      const phone = pick(PHONES);
      // No deed may make the right answer change. A phone is given only if no party has it, a
      // merge joins only the two copies of one person, and a party with sales under its id is not
      // deleted. Names may clash freely, as that is what is tested.
      const deeds = [
        () => state.crmUpdate("contacts", party.id, { name: pick(NAMES) }),
        () => partyWithPhone(contacts, phone) ?? state.crmUpdate("contacts", party.id, { phone }),
        () => copy && state.mergeContacts(party.id, copy.id),
        () => sales.some((sale) => sale.custId === party.id) || state.crmDelete("contacts", party.id),
      ];
      pick(deeds)();
    }

    for (let step = 0; step < 24; step++) {
      const device = pick(devices);
      if (below(6) === 0) await syncAll(device);
      else {
        const act: (device: CloudDevice) => void = oneIn(2) ? sell : changeParty;
        // Syncs can bring deletions and merges from other devices, and `pick` needs at least one
        // party to choose from.
        if (device.state.contacts.length > 0) act(device);
        await device.state.whenStored();
      }
    }
    // The steps leave changes that other devices have not seen yet, so the books are compared only
    // after all three have been synced.
    await syncAll(...devices);
    await syncAll(...devices);
    for (const { state } of devices) {
      const { contacts, sales, salesOrders } = state;
      const partyOf = partyFinder(contacts);
      // Of whoever owes nothing, an order may be left.
      for (const bill of [...sales, ...salesOrders.filter(partyOf)])
        expect(personOf(partyOf(bill)?.id), `SEED=${seed}: ${bill.id}`).toBe(meant.get(bill.id));
      // The loop above checks only records that are there. This count also finds one that was lost
      // or doubled by a merge, and includes the orders that the filter passed over.
      expect(sales.length + salesOrders.length).toBe(meant.size);
    }
  }
});
