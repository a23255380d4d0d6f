import { expect, it } from "vitest";
import { changeById, dropById } from "@/base/lists";
import type { BusinessDocument } from "@/store/records/document";
import type { Invoice, Sale } from "@/store/records/sales";
import { underInvoice, paidOnInvoice } from "@/store/sales/invoiceSale";
import { supplyOrder, unsupplyOrder } from "@/store/sales/orders";
import { invoiceDeleted } from "@/store/stock/billMoves";
import { anInvoice, anItem, anOrder, aPayment, aSale } from "@/test/builders";
import { crossDevices, inOneOrder } from "@/test/crossingDevices";
import { type Dice, firstSeed } from "@/test/dice";

type Books = Pick<BusinessDocument, "sales" | "invoices" | "salesOrders" | "billMoves" | "deletedRecords">;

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

/** The invoice that supplied the goods of a sale, which may have been billed anew since. */
const suppliedBy = ({ invoiceId = "", beforeInvoice }: Sale) => beforeInvoice?.invoiceId ?? invoiceId;

/** The books without a sale, whose goods are back in stock, and on request without its invoice. */
function withoutSale(books: Books, sale: Sale, name: number, withInvoice: boolean): Books {
  const { sales, invoices, salesOrders, billMoves } = books;
  const { id, invoiceId = "" } = sale;
  const supply = { id: suppliedBy(sale), items: [] };
  const unlinked = ({ saleId: _, ...rest }: Invoice): Invoice => ({ ...rest, deletedSaleId: id });
  return {
    ...books,
    sales: dropById(sales, id),
    invoices: withInvoice ? dropById(invoices, invoiceId) : changeById(invoices, invoiceId, unlinked),
    salesOrders: salesOrders.map((order) =>
      order.supplies?.[supply.id] ? unsupplyOrder(order, supply, invoices) : order,
    ),
    billMoves: [...billMoves, { id: `mv${name}`, kind: "saleDeleted", billId: id, goods: {} }],
  };
}

/** The books with the sale left without its invoice, or billed anew where it has none. */
function rebilled(books: Books, sale: Sale, name: number): Books {
  const { sales, invoices, billMoves } = books;
  const { id, invoiceId = "" } = sale;
  if (invoices.some((invoice) => invoice.id === invoiceId)) {
    const note = { ...invoiceDeleted(id, invoiceId), id: `mv${name}` };
    return { ...books, invoices: dropById(invoices, invoiceId), billMoves: [...billMoves, note] };
  }
  const invoice = anInvoice({ id: `i${name}`, saleId: id, items: [], paidAmount: 0 });
  return withSale({ ...books, sales, invoices: [invoice, ...invoices] }, underInvoice(sale, invoice));
}

const withSale = (books: Books, sale: Sale): Books => ({
  ...books,
  sales: changeById(books.sales, sale.id, () => sale),
  invoices: paidOnInvoice(books.invoices, sale),
});

/** What somebody does: bills the order, or deletes, notes, pays or unpays one of its bills, whole or in part. */
function act(books: Books, name: number, { pick, below }: Dice): Books {
  const sale = pick(books.sales);
  const deed = sale
    ? pick(["bill", "delete", "delete sale", "rebill", "rebill", "note", "pay", "pay", "unpay"])
    : "bill";
  if (deed === "bill") return billed(books, name, 1 + below(3));
  if (deed === "delete" || deed === "delete sale") return withoutSale(books, sale, name, deed === "delete");
  if (deed === "rebill") return rebilled(books, sale, name);
  if (deed === "note") return withSale(books, { ...sale, note: `${name}` });
  const { payments = [] } = sale;
  if (deed === "pay")
    return withSale(books, { ...sale, payments: [...payments, aPayment({ id: `pay${name}`, amount: 10 })] });
  return payments.length > 0 ? withSale(books, { ...sale, payments: dropById(payments, pick(payments).id) }) : books;
}

const MORNING = billed(
  { sales: [], invoices: [], salesOrders: [anOrder({ items: [rice(10)] })], billMoves: [], deletedRecords: [] },
  0,
  4,
);

it("ends with the same bills and supplied goods everywhere, however three devices cross one another", () => {
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    const { devices, inOrder } = crossDevices(seed, 14, MORNING, act);
    const expected = inOneOrder(inOrder);
    for (const { books } of devices) expect(inOneOrder(books), `SEED=${seed}`).toEqual(expected);
    const deleted = inOrder.billMoves.map(({ kind, noteId }) => kind === "invoiceDeleted" && noteId);
    const returned = inOrder.invoices.filter(({ id }) => deleted.includes(id));
    expect(returned, `SEED=${seed}`).toEqual([]);
    const [{ items, supplies = {}, takenBack = {} }] = inOrder.salesOrders;
    const supplied = inOrder.sales
      .map(suppliedBy)
      .reduce((sum, invoiceId) => sum + (supplies[invoiceId] ?? takenBack[invoiceId])[0], 0);
    expect(items[0].supplied ?? 0, `SEED=${seed}`).toBe(supplied);
  }
});
