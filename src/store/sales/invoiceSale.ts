import { clockTime } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { uid } from "@/base/ids";
import { changeById } from "@/base/lists";
import { inr, round2 } from "@/base/money";
import { invoiceTotals } from "../gst/gst";
import { invoiceTax } from "../gst/profit";
import { receivedOn } from "../parties/dues";
import { isNobody, isPartySale, phoneKey, WALK_IN } from "../parties/matching";
import { productsOf } from "../stock/inventory";
import { lineFactor } from "../stock/units";
import type { Cheque, Invoice, InvoiceItem, Sale, SaleLine } from "../records/sales";
import type { Product } from "../records/stock";

/** How the bill was paid, when it is to count as a sale too. */
export interface InvoiceSaleOptions {
  /** "credit" for udhar; any other mode is paid in full. */
  mode: string;
  /** Paid at once on a credit bill. */
  paidNow?: number;
  /** Default "cash". */
  paidMode?: string;
  /** The cheque that this was paid by. */
  cheque?: Cheque;
  godownId?: string;
}

/** How the khata names the sale of an invoice. */
const saleNote = (invoice: Invoice) => `Invoice ${invoice.no}`;

const buyerOn = ({ custId, billTo, billPhone, billEmail }: Invoice) => ({
  ...(custId && { custId }),
  customer: billTo || WALK_IN,
  ...(billPhone && { custPhone: billPhone }),
  ...(billEmail && { custEmail: billEmail }),
});

/** The sale behind an invoice, in base units and at prices before tax. */
export function saleOfInvoice(
  invoice: Invoice,
  options: InvoiceSaleOptions,
  products: readonly Product[],
): Omit<Sale, "id"> {
  const known = productsOf(products, invoice.items);
  const lines = invoice.items.map((item): SaleLine => {
    const pack = lineFactor(item);
    return {
      productId: item.productId,
      name: item.name,
      qty: item.qty * pack,
      price: item.rate / pack,
      cost: known.get(item.productId)?.cost ?? 0,
      batch: item.batch,
      ...(item.free && { free: true }),
    };
  });
  const amount = invoiceTotals(invoice).grandTotal;
  const paidNow = options.mode === "credit" ? Math.min(amount, Math.max(0, options.paidNow ?? 0)) : 0;
  const { paidMode, cheque } = options;
  const paid = { date: invoice.date, amount: paidNow, mode: paidMode || "cash", ...(cheque && { cheque }) };
  return {
    date: invoice.date,
    time: clockTime(),
    ...buyerOn(invoice),
    lines,
    amount,
    tax: invoiceTax(invoice),
    cost: round2(lines.reduce((sum, line) => sum + (line.cost ?? 0) * line.qty, 0)),
    mode: options.mode,
    note: saleNote(invoice),
    ...(options.godownId && { godownId: options.godownId }),
    invoiceId: invoice.id,
    madeWith: invoice.id,
    ...(paidNow > 0 && { payments: [{ id: uid("pay"), ...paid }] }),
  };
}

/** An invoice linked to its new sale: what was paid at once, and on each line the batches that the goods came from. */
export function linkedToSale(invoice: Invoice, sale: Sale, products: readonly Product[]): Invoice {
  const known = productsOf(products, invoice.items);
  return {
    ...invoice,
    saleId: sale.id,
    ...(sale.custId && { custId: sale.custId }),
    ...(sale.mode === "credit" && { paidAmount: sale.payments?.[0]?.amount ?? 0 }),
    items: invoice.items.map((item, index) => {
      const taken = sale.lines?.[index]?.taken?.map((batch) => batch.no) ?? [];
      const first = known.get(item.productId)?.batches?.find((batch) => batch.no === taken[0]);
      return taken.length > 0 ? withBatches(item, taken.join(", "), first?.exp) : item;
    }),
  };
}

function withBatches(item: InvoiceItem, batch: string, exp?: string): InvoiceItem {
  const { exp: _, ...rest } = item;
  const expiry = exp && `Exp ${exp.slice(5, 7)}/${exp.slice(0, 4)}`;
  const desc = inOneLine(item.desc, `Batch ${batch}`, expiry);
  return { ...rest, batch, desc, ...(exp && { exp }) };
}

/** A sale of which an invoice is made later: from then on, whoever the paper names owes what is open. */
export function underInvoice(sale: Sale, invoice: Invoice): Sale {
  const { buyer, rest } = apart(sale);
  const { invoiceId, madeWith, note } = sale;
  const former = { ...buyer, ...(invoiceId && { invoiceId }), ...(madeWith && { note }) };
  const { custId, billTo: name, billPhone: phone } = invoice;
  // Where nobody knows him and only one of them has a phone, the other may be meant for a namesake: the paper tells.
  const isSame = custId
    ? custId === sale.custId
    : isPartySale({ name, phone }, sale) && phoneKey(phone) === phoneKey(sale.custPhone);
  const isOther = !isNobody(name) && !isSame;
  if (!isOther && !invoiceId) return { ...sale, invoiceId: invoice.id };
  return {
    ...rest,
    ...(isOther ? buyerOn(invoice) : buyer),
    // Its note still tells the number of the invoice that it was made with.
    ...(madeWith && { note: saleNote(invoice) }),
    invoiceId: invoice.id,
    beforeInvoice: sale.beforeInvoice ?? former,
  };
}

/** The sale as it was before that invoice, which is deleted. */
export function unbilled(sale: Sale, invoice: Invoice): Sale {
  const { beforeInvoice, ...rest } = apart(sale).rest;
  return beforeInvoice && sale.invoiceId === invoice.id ? { ...rest, ...beforeInvoice } : sale;
}

/** Says into whose khata a sale goes back without that invoice of it; empty when it stays where it is. */
export function backToDebtor(sale: Sale, invoice: Invoice, invoices: readonly Invoice[]): string {
  const { customer: debtor, custId } = sale.beforeInvoice ?? {};
  const isSame = custId ? custId === sale.custId : debtor === sale.customer;
  const isOther = ({ id, saleId }: Invoice) => saleId === sale.id && id !== invoice.id;
  if (!debtor || isSame || sale.mode !== "credit") return "";
  if (sale.invoiceId !== invoice.id || invoices.some(isOther)) return "";
  return `The sale then goes back to the khata of ${debtor}${withReceived(invoice)}.`;
}

/** The end of a sentence about the sale of an invoice. */
export const withReceived = ({ paidAmount }: Invoice) =>
  paidAmount ? `, with the ${inr(paidAmount)} received for it` : "";

/** What a sale says of its buyer, and the rest of it. */
function apart({ custId, customer, custPhone, custEmail, reminderSent, ...rest }: Sale) {
  const contact = { ...(custId && { custId }), ...(custPhone && { custPhone }), ...(custEmail && { custEmail }) };
  return { buyer: { customer, ...contact, ...(reminderSent && { reminderSent }) }, rest };
}

/** A sale whose invoice is deleted keeps how that billed it, for a return of its goods and for the next invoice. */
export function keepingTerms(sale: Sale, invoice: Invoice): Sale {
  if (sale.madeWith !== invoice.id || sale.lines?.length !== invoice.items.length) return sale;
  const lines = sale.lines.map((line, place): SaleLine => {
    const { gstRate, cessRate, discount, hsn } = invoice.items[place];
    const terms = { ...(cessRate && { cessRate }), ...(discount && { discount }), ...(hsn && { hsn }) };
    return { ...line, billed: { gstRate, ...terms } };
  });
  const { shipping, packaging, otherCharges } = invoice;
  const billed = {
    ...(shipping && { shipping }),
    ...(packaging && { packaging }),
    ...(otherCharges && { otherCharges }),
  };
  return { ...sale, lines, ...(invoiceTotals(invoice).charges > 0 && { billed }) };
}

/** An invoice for its paper, which names what came back and asks for no more than the khata. */
export function withReturns(invoice: Invoice, sales: readonly Sale[]): Invoice {
  const sale = sales.find(({ id }) => id === invoice.saleId);
  if (!sale?.returned) return invoice;
  const { returned, refunded, amount } = sale;
  // A sale that is no credit sale was paid at once.
  return { ...invoice, returned, refunded, paidAmount: invoice.paidAmount ?? amount };
}

/** The invoices after the money on a sale has changed. */
export function paidOnInvoice(invoices: Invoice[], sale: Sale): Invoice[] {
  return sale.invoiceId ? changeById(invoices, sale.invoiceId, (invoice) => paidInvoice(invoice, sale)) : invoices;
}

/** An invoice that shows as paid what its credit sale has received, by payments or collected by hand. */
export function paidInvoice(invoice: Invoice, sale: Sale): Invoice {
  const paidAmount = receivedOn(sale);
  return sale.mode !== "credit" || paidAmount === invoice.paidAmount ? invoice : { ...invoice, paidAmount };
}
