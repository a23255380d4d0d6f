/*
 * Holds the indexed answers of the books against plain walks over the same lists. Random changes
 * to sales, goods, parties and credit notes look for an index that missed one; the smaller tests
 * fix how preparation is shared out and which item a code means. The books read the document
 * through a function, so a test changes it by assigning a new one.
 */
import { expect, it } from "vitest";
import { aCreditNote, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { dice, firstSeed } from "@/test/dice";
import { stockIn } from "../stock/inventory";
import { partyDue, saleBalance } from "../parties/dues";
import { partyLedger } from "../parties/ledger";
import { findParty, isPartySale, recordsOf } from "../parties/matching";
import { EMPTY_STATE, type BusinessDocument } from "../records/document";
import type { Product } from "../records/stock";
import { createBooks } from "./createBooks";

it("answers like the plain sums over all records, whatever changes", () => {
  const seed = firstSeed();
  const { below, pick } = dice(seed);
  // Few names and phones, some differing only in case, spaces or prefix, make parties collide
  // often, which is where ownership of a bill is hard to tell.
  const names = ["Sri Traders", "sri traders ", "Ganesh Stores", "Walk-in", ""];
  const phones = ["", "", "9800000147", "+91 98000 00147", "9811111111", "12"];
  const godowns = ["g1", "g2"];

  const sale = () =>
    aSale({
      customer: pick(names),
      custPhone: pick(phones),
      date: `2026-0${1 + below(9)}-0${1 + below(9)}`,
      mode: pick(["cash", "credit", "credit"]),
      amount: below(100_000) / 100,
      returned: below(3) ? undefined : below(1000) / 100,
      payments: below(2) ? [aPayment({ amount: below(50_000) / 100 })] : undefined,
    });
  const parties = names.flatMap((name) =>
    phones.map((phone) => aParty({ name, phone, openingBalance: below(2) * 0.1 })),
  );
  const item = () =>
    aProduct({
      stock: below(5),
      stockAt: { [pick(godowns)]: below(3) },
      sku: pick(["a", "b"]),
      barcode: pick(["", "b"]),
    });

  let document: BusinessDocument = EMPTY_STATE;
  const books = createBooks(() => document);
  // Returns a new list, changed at the front, the end or in the middle, partly replaced, or
  // reversed. Records that are kept stay the same objects. The choices are functions, so only the
  // picked one runs.
  const changed = <T>(list: T[], make: () => T): T[] => {
    const at = below(list.length + 1);
    const several = Array.from({ length: 1 + below(4) }, make);
    return pick([
      () => [...several, ...list],
      () => [...list, make()],
      () => list.toSpliced(at, 1 + below(3)),
      () => list.toSpliced(at, 1, make()),
      () => list.toSpliced(at, 0, ...several),
      () => list.map((record) => (below(4) ? record : make())),
      () => list.toReversed(),
    ])();
  };

  for (let step = 0; step < 140; step++) {
    // Inside this literal `document` is still that of the step before, so a credit note may name a
    // sale that has just gone, or none while the list is empty. Contacts are copies, so one id can
    // occur more than once.
    document = {
      ...document,
      sales: changed(document.sales, sale),
      products: changed(document.products, item),
      contacts: changed(document.contacts, () => ({ ...pick(parties) })),
      creditNotes: changed(document.creditNotes, () =>
        aCreditNote({ total: 5, customer: pick(names), custPhone: pick(phones), saleId: pick(document.sales)?.id }),
      ),
    };
    const { sales, creditNotes, products, contacts } = document;
    const hint = `SEED=${seed}, step ${step}`;
    // Half prepared, and changed again before anybody asks.
    if (below(3) === 0) books.prepare(1 + below(3));
    // Without a question in this step, several changes pile up before the books have to catch up.
    if (below(4) === 0) continue;
    // A picked party need not be among the contacts at this step.
    for (const party of [pick(parties), pick(parties), pick(parties)]) {
      const own = recordsOf(party, sales, contacts);
      expect(books.salesOf(party), hint).toEqual(own);
      // The sums must agree to the last digit, although the books add up whole paise and take off
      // what belongs to others.
      expect(books.due(party), hint).toBe(partyDue(party, own));
      const unpaid = own.filter((each) => saleBalance(each) > 0);
      // The order is free here, so sets are compared; the length catches a bill that is given
      // twice, which a set would hide.
      expect(books.unpaidOf(party), hint).toHaveLength(unpaid.length);
      expect(new Set(books.unpaidOf(party)), hint).toEqual(new Set(unpaid));
      expect(books.ledger(party), hint).toEqual(partyLedger(party, own, creditNotes));
    }
    for (const customer of names) {
      const buyer = { customer, custPhone: pick(phones) };
      const found = books.partiesOf(buyer);
      expect(new Set(found), hint).toEqual(new Set(contacts.filter((each) => isPartySale(each, buyer))));
      // Of the parties found, only the first has a fixed place.
      expect(found[0]?.id, hint).toBe(findParty(contacts, customer, buyer.custPhone)?.id);
    }
    for (const godown of ["", ...godowns])
      expect(books.goodsIn(godown), hint).toEqual(products.filter((each) => stockIn(each, godown) !== 0));
    // The last item with the barcode wins, and only without one the first with that code as its
    // sku. The spaces are trimmed off.
    expect(books.itemByCode(" b "), hint).toBe(
      products.findLast((each) => each.barcode === "b") ?? products.find((each) => each.sku === "b"),
    );
  }
});

it("is prepared in portions, and answers rightly between them", () => {
  const party = aParty({ name: "Sri Traders", phone: "" });
  const sales = [1, 2, 3, 4, 5].map((amount) => aSale({ customer: party.name, mode: "credit", amount }));
  const [waited, asked] = [1, 2].map(() => createBooks(() => ({ ...EMPTY_STATE, contacts: [party], sales })));
  // Two portions of the dues, then the last one together with the first of three that find the bills.
  expect([1, 2, 3, 4, 5].map(() => waited.prepare(2))).toEqual([false, false, false, false, true]);
  expect([waited.due(party), waited.salesOf(party)]).toEqual([15, sales]);
  // Asking for the due finishes the dues, so the next portion already goes to finding the bills.
  // Asking for the sales finishes that too, which leaves nothing for the last call.
  expect([asked.prepare(2), asked.due(party), asked.prepare(2), asked.salesOf(party)]).toEqual([
    false,
    15,
    false,
    sales,
  ]);
  expect(asked.prepare(2)).toBe(true);
});

it("takes a scanned code for the item on the shelf, not for an archived one that has it too", () => {
  // The archived item stands last, where the search for a barcode looks first, so the soap is
  // found only if archived items are set aside beforehand. Alone, the archived one still answers.
  const [soap, old] = ["active", "archived"].map((status) => aProduct({ barcode: "8901", status }));
  const itemOf = (products: Product[]) => createBooks(() => ({ ...EMPTY_STATE, products })).itemByCode("8901");
  expect([itemOf([soap, old]), itemOf([old])]).toEqual([soap, old]);
});
