/*
 * Lets random events happen in one shop and checks after each that no bill or order has changed
 * its party. `owners` is taken before and after `happen`, and the two maps are compared bill by
 * bill. A merge is the one event that may move bills, so `happen` answers its two ids. The seed in
 * a failure message is enough to play the same events again.
 */
import { expect, it } from "vitest";
import { aSale, anInvoice, anOrder } from "@/test/builders";
import { dice, firstSeed } from "@/test/dice";
import { aRing } from "@/test/jewelleryBills";
import { createTestPlatform } from "@/test/testPlatform";
import { type BizStore, createBiz } from "../createBiz";
import type { ImportUndo } from "../records/activity";
import type { Contact } from "../records/parties";
import { nameKey, partyFinder, partyWithPhone, phoneKey } from "./matching";

/**
 * Names and phones are few, so that namesakes and shared numbers turn up within 25 steps. Some
 * differ only in how they are written, such as "9800000001" and "+91 98000 00001".
 */
const NAMES = ["Asha", "asha ", "Meera", "Raju"];
const PHONES = ["", "", "12345", "9800000001", "+91 98000 00001", "9800000002", "9800000003"];

/** Each bill and order with the id of its party. */
function owners({ getState }: BizStore): Map<string, string | undefined> {
  const { contacts, sales, salesOrders, jewellerySales } = getState();
  const partyOf = partyFinder(contacts);
  return new Map([...sales, ...salesOrders, ...jewellerySales].map((bill) => [bill.id, partyOf(bill)?.id] as const));
}

/** Something that happens in a shop, to parties of few names and phones. Answers the two that were merged. */
function happen(biz: BizStore, { pick }: ReturnType<typeof dice>, imports: ImportUndo[]): [string, string] | undefined {
  const state = biz.getState();
  const { contacts, invoices } = state;
  const [customer, custPhone, date] = [pick(NAMES), pick(PHONES), pick(["2026-07-01", "2026-07-05"])];
  const buyer = pick([customer, "Walk-in"]);
  // A phone is given to a party only while nobody has it. Otherwise the event itself would make it
  // unclear whose the bills with that number are.
  const isFree = !partyWithPhone(contacts, custPhone);
  // The cast admits that there may be no party to pick yet, which the events below have to allow
  // for.
  const [party, other] = [pick(contacts), pick(contacts)] as (Contact | undefined)[];
  const nothing = { add: [], update: [] };
  const events = [
    () => state.addSale(aSale({ mode: "credit", customer: buyer, custPhone, date })),
    () => state.addInvoice(anInvoice({ billTo: buyer, billPhone: custPhone, date }), { mode: "credit" }),
    () => state.addJewellerySale({ customer, custPhone, date, taxType: "igst", lines: [aRing()] }),
    () => state.addSalesOrder(anOrder({ customer, custPhone })),
    () => invoices.length > 0 && state.deleteInvoice(pick(invoices).id),
    () =>
      isFree &&
      state.crmAdd("contacts", {
        name: customer,
        phone: custPhone,
        email: "",
        tags: "",
        notes: "x",
        createdDate: date,
      }),
    () => isFree && party?.phone === "" && state.crmUpdate("contacts", party.id, { phone: custPhone }),
    () => {
      if (!party || !isFree || !custPhone) return;
      const update = [{ id: party.id, patch: { phone: custPhone } }];
      const lists = { products: nothing, suppliers: nothing, contacts: { add: [], update }, sales: [] };
      // The undo records are stacked, and the last import is undone first.
      imports.push(state.importBatch({ label: "parties.xlsx", ...lists }));
    },
    () => imports.length > 0 && state.undoImport(imports.pop()!),
  ];
  // The draw is only compared and not carried out: with nine events, a merge comes up about once
  // in nine times that two different parties were picked. It stays out of the list because its ids
  // must be returned.
  if (party && other && party !== other && pick(events) === events[0]) {
    state.mergeContacts(party.id, other.id);
    return [party.id, other.id];
  }
  pick(events)();
  return undefined;
}

it("leaves every bill and order to its party, whatever happens to others", () => {
  for (let seed = firstSeed(); seed < firstSeed() + 300; seed++) {
    const [biz, chance, imports] = [createBiz(createTestPlatform()), dice(seed), [] as ImportUndo[]];
    // Reads the parties at the time of the call. Both sides of the check use the state after the
    // step, so a party's new phone counts as no change of owner.
    const seen = (id?: string) => {
      const party = biz.getState().contacts.find((each) => each.id === id);
      // Two parties of one name and phone are one to every bill.
      return party && `${nameKey(party.name)} ${phoneKey(party.phone)}`;
    };
    for (let step = 0; step < 25; step++) {
      const before = owners(biz);
      // Without a merge both are undefined, and no owner equals `copy`.
      const [kept, copy] = happen(biz, chance, imports) ?? [];
      const now = owners(biz);
      // Bills without a party are passed over, as a new party may rightly take them, and so are
      // deleted ones. After a merge that answers ["p1", "p2"], a bill of "p2" must be found with
      // "p1".
      for (const [bill, owner] of before)
        if (owner && now.has(bill))
          expect(seen(now.get(bill)), `SEED=${seed}, step ${step}`).toBe(seen(owner === copy ? kept : owner));
    }
  }
});
