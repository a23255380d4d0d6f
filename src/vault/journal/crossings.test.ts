import { expect, it } from "vitest";
import { changeById, dropById } from "@/base/lists";
import type { BusinessDocument } from "@/store/records/document";
import type { Sale } from "@/store/records/sales";
import { paidOnInvoice } from "@/store/sales/invoiceSale";
import { supplyOrder, unsupplyOrder } from "@/store/sales/orders";
import { anInvoice, anItem, anOrder, aPayment, aSale } from "@/test/builders";
import { type Dice, dice, freshSeed } from "@/test/dice";
import type { Run } from "./applyOps";
import { applyRuns } from "./applyRuns";
import { findChanges } from "./changes";
import type { JournalOp } from "./journalOps";

type Books = Pick<BusinessDocument, "sales" | "invoices" | "salesOrders" | "deletedRecords">;

const STORIES = 200;
const rice = (qty: number) => anItem({ productId: "rice", qty });

/** The books with one more bill on the order of 10. */
function billed({ sales, invoices, salesOrders, ...books }: Books, name: string | number, qty: number): Books {
  const invoice = anInvoice({ id: `i${name}`, saleId: `s${name}`, items: [rice(qty)], paidAmount: 0 });
  return {
    ...books,
    sales: [aSale({ id: `s${name}`, invoiceId: invoice.id, mode: "credit" }), ...sales],
    invoices: [invoice, ...invoices],
    salesOrders: salesOrders.map((order) => supplyOrder(order, invoice.items, invoice.id)),
  };
}

function withoutBill({ sales, invoices, salesOrders, ...books }: Books, { id, invoiceId = "" }: Sale): Books {
  // Another device's note can bring back a sale alone.
  const invoice = invoices.find((each) => each.id === invoiceId);
  return {
    ...books,
    sales: dropById(sales, id),
    invoices: dropById(invoices, invoiceId),
    salesOrders: invoice ? salesOrders.map((order) => unsupplyOrder(order, invoice, invoices)) : salesOrders,
  };
}

const withSale = (books: Books, sale: Sale): Books => ({
  ...books,
  sales: changeById(books.sales, sale.id, () => sale),
  invoices: paidOnInvoice(books.invoices, sale),
});

/** What somebody does: bills the order, or deletes, notes, pays or unpays one of its bills. */
function act(books: Books, name: number, { pick, below }: Dice): Books {
  const sale = pick(books.sales);
  const deed = sale ? pick(["bill", "delete", "delete", "note", "pay", "pay", "unpay"]) : "bill";
  if (deed === "bill") return billed(books, name, 1 + below(3));
  if (deed === "delete") return withoutBill(books, sale);
  if (deed === "note") return withSale(books, { ...sale, note: `${name}` });
  const { payments = [] } = sale;
  if (deed === "pay")
    return withSale(books, { ...sale, payments: [...payments, aPayment({ id: `pay${name}`, amount: 10 })] });
  return payments.length > 0 ? withSale(books, { ...sale, payments: dropById(payments, pick(payments).id) }) : books;
}

const MORNING = billed(
  { sales: [], invoices: [], salesOrders: [anOrder({ items: [rice(10)] })], deletedRecords: [] },
  0,
  4,
);

/** The same books, whatever the order within lists and records. */
const sorted = (books: Books): unknown =>
  JSON.parse(JSON.stringify(books), (_, value: unknown) => {
    if (Array.isArray(value)) return value.map((each) => JSON.stringify(each)).toSorted();
    if (typeof value !== "object" || value === null) return value;
    return Object.fromEntries(Object.entries(value).toSorted(([a], [b]) => (a < b ? -1 : 1)));
  });

/** Three devices work, send and pull at random. Answers their books, and those of the server's entries in their order. */
function play(seed: number) {
  const roll = dice(seed);
  const server: { by: number; ops: JournalOp[] }[] = [];
  const devices = [0, 1, 2].map((id) => ({ id, books: MORNING, pulled: 0, unsent: [] as JournalOp[][] }));
  type Device = (typeof devices)[number];

  function send({ id, unsent }: Device, most = Infinity) {
    for (const ops of unsent.splice(0, most)) server.push({ by: id, ops });
  }
  function pull(device: Device) {
    const from = device.pulled;
    device.pulled = Math.min(server.length, from + 1 + roll.below(3));
    const page = server
      .slice(from, device.pulled)
      .map(({ by, ops }): Run => ({ ops, mode: by === device.id ? "had" : "new" }));
    const sent = server.slice(device.pulled).filter(({ by }) => by === device.id);
    const ahead = [...sent.map(({ ops }) => ops), ...device.unsent];
    device.books = applyRuns(device.books, [...page, ...ahead.map((ops): Run => ({ ops, mode: "had", ahead: true }))]);
  }

  for (let step = 1; step <= 14; step++) {
    const device = roll.pick(devices);
    const turn = roll.below(5);
    if (turn === 0) send(device, 1 + roll.below(2));
    else if (turn === 1) pull(device);
    else {
      const books = act(device.books, step, roll);
      device.unsent.push(findChanges(device.books, books));
      device.books = books;
    }
  }
  for (const device of devices) send(device);
  for (const device of devices) while (device.pulled < server.length) pull(device);
  const inOrder = server.reduce((books, { ops }) => applyRuns(books, [{ ops, mode: "new" }]), MORNING);
  return { devices, inOrder };
}

it("ends with the same bills and supplied goods everywhere, however three devices cross one another", () => {
  const first = freshSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    const { devices, inOrder } = play(seed);
    const expected = sorted(inOrder);
    for (const { books } of devices) expect(sorted(books), `SEED=${seed}`).toEqual(expected);
    const [{ items, supplies = {}, takenBack = {} }] = inOrder.salesOrders;
    const supplied = inOrder.invoices.reduce((sum, { id }) => sum + (supplies[id] ?? takenBack[id])[0], 0);
    expect(items[0].supplied ?? 0, `SEED=${seed}`).toBe(supplied);
  }
});
