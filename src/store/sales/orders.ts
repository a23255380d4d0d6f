import { nameKey } from "../parties/matching";
import type { Invoice, InvoiceItem, SalesOrder } from "../records/sales";
import { lineFactor } from "../stock/units";
import { shareOfDiscount } from "./returns";

const round3 = (qty: number) => Math.round(qty * 1000) / 1000;

/** Names goods in their packing: a box of 12 is ordered and supplied apart from loose pieces. */
const lineKey = (line: InvoiceItem) =>
  `${line.productId || nameKey(line.name)}|${Math.max(1, lineFactor(line))}${line.free ? "|free" : ""}`;

/** The quantities of an invoice's lines by goods; free goods of a scheme are not ordered. */
function quantities(lines: readonly InvoiceItem[]): Map<string, number> {
  const sums = new Map<string, number>();
  for (const line of lines) {
    if (!line.scheme) sums.set(lineKey(line), (sums.get(lineKey(line)) ?? 0) + (line.qty || 0));
  }
  return sums;
}

/** The lines of an order that are still to be supplied, each with its share of the discount. */
export function orderPending(order: SalesOrder): InvoiceItem[] {
  return order.items.flatMap(({ supplied = 0, ...line }) => {
    const qty = round3(line.qty - supplied);
    return line.scheme || !(qty > 0) ? [] : [{ ...line, qty, ...shareOfDiscount(line, qty / line.qty) }];
  });
}

/** An order after an invoice has supplied some of it. */
export function supplyOrder(order: SalesOrder, lines: readonly InvoiceItem[], invoiceId: string): SalesOrder {
  const left = quantities(lines);
  const items = order.items.map((line) => {
    const { supplied = 0, qty } = line;
    const now = Math.max(0, Math.min(qty - supplied, left.get(lineKey(line)) ?? 0));
    if (line.scheme || now === 0) return line;
    left.set(lineKey(line), left.get(lineKey(line))! - now);
    return { ...line, supplied: round3(supplied + now) };
  });
  return {
    ...order,
    items,
    status: progress(items) ?? order.status,
    invoiceIds: [...(order.invoiceIds ?? []), invoiceId],
  };
}

/** An order after an invoice that supplied some of it was deleted; the other invoices tell what they supplied. */
export function unsupplyOrder(order: SalesOrder, deleted: Invoice, invoices: readonly Invoice[]): SalesOrder {
  const invoiceIds = (order.invoiceIds ?? []).filter((id) => id !== deleted.id);
  const others = invoices.filter((invoice) => invoiceIds.includes(invoice.id));
  const bare: SalesOrder = { ...order, items: order.items.map((line) => ({ ...line, supplied: 0 })) };
  const byOthers = others.reduce((sum, invoice) => supplyOrder(sum, invoice.items, invoice.id), bare).items;

  const left = quantities(deleted.items);
  const items = order.items.map((line, index) => {
    const { supplied = 0 } = line;
    // An invoice may have brought more than was still open, so never below what the others supplied.
    const least = Math.min(supplied, byOthers[index].supplied ?? 0);
    const off = Math.min(supplied - least, left.get(lineKey(line)) ?? 0);
    if (line.scheme || off === 0) return line;
    left.set(lineKey(line), left.get(lineKey(line))! - off);
    return { ...line, supplied: round3(supplied - off) };
  });
  const status = order.status === "cancelled" ? order.status : (progress(items) ?? "open");
  return { ...order, items, status, invoiceIds };
}

/** How far an order is supplied; nothing when nothing of it is. */
function progress(items: readonly InvoiceItem[]): "done" | "part" | undefined {
  const ordered = items.filter((line) => !line.scheme);
  if (ordered.every((line) => (line.supplied ?? 0) >= line.qty)) return "done";
  return ordered.some((line) => (line.supplied ?? 0) > 0) ? "part" : undefined;
}
