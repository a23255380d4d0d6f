import { isDeepStrictEqual } from "node:util";
import { expect } from "vitest";
import { indexById } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { BusinessDocument } from "@/store/records/document";

type Sums = Map<string, number>;

/** Every figure that has to add up, by a name that begins with the id of the record that it belongs to. */
function figuresOf({ products, sales, invoices, contacts, creditNotes }: BusinessDocument): Sums {
  const payments = (id: string, list: { id: string; amount: number }[] = []) =>
    list.map((payment) => [`${id} payment ${payment.id}`, payment.amount] as const);
  return new Map([
    ...products.map(({ id, stock }) => [`${id} stock`, stock] as const),
    ...[...invoices, ...creditNotes].map(({ id, no }) => [`${id} ${no}`, 1] as const),
    ...contacts.flatMap(({ id, openingPayments }) => payments(id, openingPayments)),
    ...sales.flatMap(({ id, amount, returned = 0, refunded = 0, payments: paid }) => [
      [`${id} amount`, amount] as const,
      [`${id} returned`, returned] as const,
      [`${id} refunded`, refunded] as const,
      ...payments(id, paid),
    ]),
  ]);
}

const billsOf = ({ sales, creditNotes, purchaseBills, debitNotes }: BusinessDocument) =>
  [...sales, ...creditNotes, ...purchaseBills, ...debitNotes].map(({ id }) => id);

/** The bill that each return is made on, by the return. */
const returnsOf = ({ creditNotes, debitNotes }: BusinessDocument) =>
  new Map([
    ...creditNotes.map(({ id, saleId }) => [id, saleId] as const),
    ...debitNotes.map(({ id, billId }) => [id, billId] as const),
  ]);

/** Counts what the users did, each on the books that he saw, and knows nothing of journals or merging. */
export function createTally(morning: BusinessDocument) {
  const sums = figuresOf(morning);
  /** Records and payments that somebody deleted, or that two made: what is left of them depends on who came last. */
  const unsure = new Set<string>();
  /** What each deletion of a bill did to the figures, by the bill. */
  const deletions = new Map<string, Sums[]>();
  /** The goods that the making of a return moved, or the deletion of a debit note. */
  const returns: { id: string; bill?: string; isMade: boolean; goods: Sums }[] = [];
  /** Each deletion of a bill, with the returns that its author saw. */
  const seen: { bill: string; returns: Set<string> }[] = [];

  /** Goods moved twice: by a return, and by the deletion of its bill on a device that had not heard of it. */
  const crossedReturns = () =>
    returns
      .filter(({ id, bill, isMade }) => seen.some((by) => by.bill === bill && !(isMade && by.returns.has(id))))
      .map(({ goods }) => goods);

  function countReturns(before: BusinessDocument, after: BusinessDocument, moved: Sums) {
    const goods = new Map([...moved].filter(([name, by]) => name.endsWith(" stock") && by !== 0));
    if (goods.size === 0) return;
    const [was, now] = [returnsOf(before), returnsOf(after)];
    for (const [id, bill] of now) if (!was.has(id)) returns.push({ id, bill, isMade: true, goods });
    for (const { id, billId: bill } of before.debitNotes)
      if (!now.has(id)) returns.push({ id, bill, isMade: false, goods });
  }

  /**
   * A bill that is gone was deleted once, and one that is there not at all; further deletions may be taken back, and so
   * may the goods of a crossed return: each whole, and once.
   */
  function* outcomes(books: BusinessDocument): Generator<Sums> {
    const standing = new Set(billsOf(books));
    const spare = [...deletions].flatMap(([id, all]) => (standing.has(id) || all.length > 1 ? all : []));
    spare.push(...crossedReturns());
    for (let choice = 0; choice < 2 ** spare.length; choice++) {
      const takenBack = spare.filter((_, at) => choice & (1 << at));
      if ([...deletions].some(([id, all]) => !standing.has(id) && all.every((one) => takenBack.includes(one))))
        continue;
      const outcome = new Map(sums);
      for (const [name, by] of takenBack.flatMap((moved) => [...moved])) outcome.set(name, outcome.get(name)! - by);
      yield outcome;
    }
  }

  return {
    count(before: BusinessDocument, after: BusinessDocument) {
      const [was, now] = [figuresOf(before), figuresOf(after)];
      for (const [name, figure] of now) {
        if (name.includes(" payment ") && !was.has(name) && sums.has(name)) unsure.add(name);
        sums.set(name, (sums.get(name) ?? 0) + figure - (was.get(name) ?? 0));
      }
      const moved = new Map([...now].map(([name, figure]) => [name, figure - (was.get(name) ?? figure)]));
      const bills = new Set(billsOf(after));
      for (const id of billsOf(before).filter((id) => !bills.has(id))) {
        deletions.set(id, [...(deletions.get(id) ?? []), moved]);
        seen.push({ bill: id, returns: new Set(returnsOf(before).keys()) });
      }
      countReturns(before, after, moved);
      for (const name of was.keys()) if (!now.has(name)) unsure.add(name);
      for (const list of ["sales", "contacts"] as const) {
        const left = indexById<{ id: string }>(after[list]);
        for (const { id } of before[list]) if (!left.has(id)) unsure.add(id);
      }
    },

    /** No bill, payment, return or piece of stock is lost, and none is counted twice. */
    expectIn(books: BusinessDocument) {
      const sure = (figures: Sums) =>
        Object.fromEntries(
          [...figures]
            .filter(([name]) => !unsure.has(name) && !unsure.has(name.split(" ")[0]))
            .map(([name, figure]) => [name, roundPaise(figure * 10) / 10 || 0]),
        );
      const found = sure(figuresOf(books));
      const expected = [...outcomes(books)].map(sure);
      expect(found).toEqual(expected.find((outcome) => isDeepStrictEqual(outcome, found)) ?? expected[0]);
    },
  };
}
