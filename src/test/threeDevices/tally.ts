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

/** Counts what the users did, each on the books that he saw, and knows nothing of journals or merging. */
export function createTally(morning: BusinessDocument) {
  const sums = figuresOf(morning);
  /** Records and payments that somebody deleted, or that two made: what is left of them depends on who came last. */
  const unsure = new Set<string>();

  return {
    count(before: BusinessDocument, after: BusinessDocument) {
      const [was, now] = [figuresOf(before), figuresOf(after)];
      for (const [name, figure] of now) {
        if (name.includes(" payment ") && !was.has(name) && sums.has(name)) unsure.add(name);
        sums.set(name, (sums.get(name) ?? 0) + figure - (was.get(name) ?? 0));
      }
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
      expect(sure(figuresOf(books))).toEqual(sure(sums));
    },
  };
}
