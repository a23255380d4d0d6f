import { isDeepStrictEqual } from "node:util";
import { expect } from "vitest";
import { sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { BusinessDocument } from "@/store/records/document";

type Sums = Map<string, number>;

/** Every figure that has to add up, by a name that begins with the id of the record that it belongs to. */
function figuresOf({ products, sales, invoices, contacts, creditNotes, salaries }: BusinessDocument): Sums {
  const payments = (id: string, list: { id: string; amount: number }[] = []) =>
    list.map((payment) => [`${id} payment ${payment.id}`, payment.amount] as const);
  return new Map([
    ...products.map(({ id, stock }) => [`${id} stock`, stock] as const),
    ...[...invoices, ...creditNotes].map(({ id, no }) => [`${id} ${no}`, 1] as const),
    ...salaries.flatMap(({ id, payments: paid = [] }) =>
      payments(
        id,
        paid.map((wages) => ({ id: wages.id, amount: wages.net })),
      ),
    ),
    // A merge of parties hands on their old udhar and the receipts for it.
    ["old udhar", sumOf(contacts, ({ openingBalance = 0 }) => openingBalance)] as const,
    ...contacts.flatMap(({ openingPayments }) => payments("receipt", openingPayments)),
    ...sales.flatMap(({ id, amount, returned = 0, refunded = 0, payments: paid }) => [
      [`${id} amount`, amount] as const,
      [`${id} returned`, returned] as const,
      [`${id} refunded`, refunded] as const,
      ...payments(id, paid),
    ]),
  ]);
}

const billsOf = ({ sales, purchaseBills }: BusinessDocument) =>
  new Set([...sales, ...purchaseBills].map(({ id }) => id));

/** The bill that each return is made on, by the return. */
const returnsOf = ({ creditNotes, debitNotes }: BusinessDocument) =>
  new Map([
    ...creditNotes.map(({ id, saleId }) => [id, saleId] as const),
    ...debitNotes.map(({ id, billId }) => [id, billId] as const),
  ]);

/** The figures that returns and deletions change. */
const BY_RETURNS = / (stock|returned|refunded)$/;
const isStock = (name: string) => name.endsWith(" stock");

function added(all: Sums[]): Sums {
  const sums: Sums = new Map();
  for (const [name, by] of all.flatMap((moved) => [...moved])) sums.set(name, (sums.get(name) ?? 0) + by);
  return sums;
}

/** Counts what the users did, each on the books that he saw, and knows nothing of journals or merging. */
export function createTally(morning: BusinessDocument) {
  const sums = figuresOf(morning);
  /** Records and payments that somebody deleted, or that two made: what is left of them depends on who came last. */
  const unsure = new Set<string>();
  /** What the making of each return did. It counts for as long as the return stands, its goods only with its bill. */
  const returns = new Map<string, { bill?: string; moved: Sums }>();
  /** For each deletion of a bill, the goods that it moved together with the returns that its author saw. */
  const deletions = new Map<string, Sums[]>();
  const goodsOf = (moved: Sums = new Map()) => new Map([...moved].filter(([name]) => isStock(name)));

  /**
   * A bill that is there was never deleted, and one that is gone once. Its deletions all come to the same, unless an
   * author saw more returned than was billed.
   */
  function outcomes(books: BusinessDocument): Sums[] {
    const [bills, standing] = [billsOf(books), returnsOf(books)];
    const gone = [...deletions].filter(([id]) => !bills.has(id));
    const ofReturns = [...returns]
      .filter(([id]) => standing.has(id))
      .map(([, { bill, moved }]) =>
        gone.some(([id]) => id === bill) ? new Map([...moved].filter(([name]) => !isStock(name))) : moved,
      );
    return gone.reduce(
      (all, [, each]) => all.flatMap((sofar) => each.map((moved) => added([sofar, moved]))),
      [added([sums, ...ofReturns])],
    );
  }

  /** Notes a return or a deletion; false when the step was neither. */
  function countTurn(before: BusinessDocument, after: BusinessDocument, moved: Sums): boolean {
    const [was, now, bills] = [returnsOf(before), returnsOf(after), billsOf(after)];
    const made = [...now].find(([id]) => !was.has(id));
    if (made) returns.set(made[0], { bill: made[1], moved });
    const deleted = [...billsOf(before)].find((id) => !bills.has(id));
    if (deleted) {
      const seen = [...was].filter(([, bill]) => bill === deleted).map(([id]) => returns.get(id)?.moved);
      deletions.set(deleted, [...(deletions.get(deleted) ?? []), added([moved, ...seen].map(goodsOf))]);
    }
    return Boolean(deleted) || was.size !== now.size;
  }

  return {
    count(before: BusinessDocument, after: BusinessDocument) {
      const [was, now] = [figuresOf(before), figuresOf(after)];
      const moved = new Map([...now].map(([name, figure]) => [name, figure - (was.get(name) ?? 0)]));
      const isTurn = countTurn(before, after, new Map([...moved].filter(([name]) => BY_RETURNS.test(name))));
      for (const [name, by] of moved) {
        if (name.includes(" payment ") && !was.has(name) && sums.has(name)) unsure.add(name);
        sums.set(name, (sums.get(name) ?? 0) + (isTurn && BY_RETURNS.test(name) ? 0 : by));
      }
      // An item that comes back has its goods, but for what was taken back where it was gone.
      for (const name of was.keys()) if (!now.has(name) && !isStock(name)) unsure.add(name);
      if (isTurn) for (const name of sums.keys()) if (isStock(name) && !was.has(name)) unsure.add(name);
    },

    /** No bill, payment, return or piece of stock is lost, and none is counted twice. */
    expectIn(books: BusinessDocument) {
      const there = figuresOf(books);
      const sure = (figures: Sums) =>
        Object.fromEntries(
          [...figures]
            .filter(([name]) => !unsure.has(name) && (there.has(name) || !isStock(name)))
            .map(([name, figure]) => [name, roundPaise(figure * 10) / 10 || 0]),
        );
      const found = sure(there);
      const expected = outcomes(books).map(sure);
      expect(found).toEqual(expected.find((outcome) => isDeepStrictEqual(outcome, found)) ?? expected[0]);
    },
  };
}
