import { changeEach, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { DEFAULT_GST, itemsTotal, showGstOnDocs } from "../gst/gst";
import { nameKey } from "../parties/matching";
import { applyLineRules, type Delivered } from "../parties/pricing";
import type { Invoice, InvoiceItem, SalesOrder } from "../records/sales";
import type { Product } from "../records/stock";
import { isArchived, productsOf } from "../stock/inventory";
import { countsToday, lineFactor, measuredThen, roundQty } from "../stock/units";
import { supplyStatus, roundQty3 } from "./orderProgress";
import { setOff } from "./setOff";

/** How the note of an order begins that came through an order link. */
export const SENT_VIA = "Sent via ";

/** Names goods in their packing: a box of 12 is ordered and supplied apart from loose pieces. */
const lineKey = (line: InvoiceItem) =>
  `${line.productId || nameKey(line.name)}|${lineFactor(line)}${line.free ? "|free" : ""}`;

/** The key under which an order has the goods of a billed line: they may have become an item only since it was booked. */
function keyOnOrder({ items }: SalesOrder, line: InvoiceItem): string {
  const key = lineKey(line);
  if (items.some((ordered) => lineKey(ordered) === key)) return key;
  const byName = ({ productId: _, ...typed }: InvoiceItem) => lineKey(typed);
  const named = items.find((ordered) => byName(ordered) === byName(line));
  return named ? lineKey(named) : key;
}

/** Whether goods are still to go out on an order. */
export const isOpenOrder = ({ status }: SalesOrder) => status === "open" || status === "part";

/** What lines of an order come to with GST. The split is the home state's, wherever the party is. */
export const orderValue = (lines: readonly InvoiceItem[]) => itemsTotal(lines, "cgst-sgst");

/** What is still to be supplied of a line. */
export const qtyLeft = ({ qty, supplied = 0 }: InvoiceItem) => roundQty3(qty - supplied);

/** The part of a booked discount for so many of what is still open. All deliveries together have the whole of it. */
function discountFor({ discount, qty, supplied = 0 }: InvoiceItem, sent: number): Pick<InvoiceItem, "discount"> {
  if (!discount) return {};
  const upTo = (part: number) => roundPaise(discount * Math.min(1, part / qty));
  return { discount: roundPaise(upTo(supplied + sent) - upTo(supplied)) };
}

/** The lines of an order that are still to be supplied, each with its share of the discount. */
export function orderPending(order: SalesOrder): InvoiceItem[] {
  return order.items.flatMap((ordered, orderLine) => {
    const { supplied: _, ...line } = ordered;
    const qty = qtyLeft(ordered);
    return line.scheme || !(qty > 0) ? [] : [{ ...line, qty, ...discountFor(ordered, qty), orderLine }];
  });
}

/**
 * An order with its lines in the units of today: who ordered 3 kg gets 3 kg at the booked price, which are 3,000 of an item
 * that is counted in g since.
 */
export function orderToday(order: SalesOrder, products: readonly Product[]): SalesOrder {
  const known = productsOf(products, order.items);
  const items = changeEach(order.items, (line) => {
    const item = known.get(line.productId);
    const by = countsToday(item, line);
    if (!item || by === 1) return line;
    const { unit = measuredThen(item, line).unit ?? "pcs" } = line;
    return { ...line, unit, packSize: roundQty(lineFactor(line) * by, 9), formerUnits: item.recounts?.length };
  });
  return items === order.items ? order : { ...order, items };
}

/** Whether a line counts goods as their item does. Where it names no unit, the item's own is meant. */
const isInOwnUnit = ({ unit = "pcs", pack }: Product, line: InvoiceItem) =>
  line.packSize ? line.packSize === pack?.size : !line.unit || line.unit === unit;

/**
 * The lines of an order as the items that they name: one may have come into the catalogue since, or have been deleted and
 * made anew. Else its goods would stay in stock.
 */
export function withItems(lines: InvoiceItem[], products: readonly Product[]): InvoiceItem[] {
  const ids = new Set(products.map(({ id }) => id));
  return lines.map((line) => {
    const { productId, ...typed } = line;
    if (productId && ids.has(productId)) return line;
    const named = products.filter((item) => !isArchived(item) && nameKey(item.name) === nameKey(line.name));
    const [item] = named.length === 1 && isInOwnUnit(named[0], line) ? named : [];
    return item ? { ...typed, hsn: line.hsn || item.hsn, productId: item.id } : typed;
  });
}

/** The GST of the items on an order as it is booked, by id. */
export const gstOfItems = (lines: readonly InvoiceItem[], products: readonly Product[]): Record<string, number> =>
  Object.fromEntries([...productsOf(products, lines).values()].map(({ id, gstRate = DEFAULT_GST }) => [id, gstRate]));

/**
 * The lines of an order with the HSN and GST of their items, as if they had been picked now: goods are taxed as on the
 * day when they go out. Only a GST that was typed on the order stays. Where nobody knew it, since the order came through
 * a link or its seller had none to charge yet, none was.
 */
export function withOwnTax(
  { note, gstStatus, gstRates }: Pick<SalesOrder, "note" | "gstStatus" | "gstRates">,
  lines: InvoiceItem[],
  products: ReadonlyMap<string, Product>,
): InvoiceItem[] {
  const isTaxed = showGstOnDocs({ gstStatus });
  const isSent = note?.startsWith(SENT_VIA);
  const isTyped = ({ productId = "", gstRate }: InvoiceItem) =>
    isTaxed ? !isSent && gstRates?.[productId] !== gstRate : gstRate !== 0;
  return lines.map((line) => {
    if (isTyped(line)) return line;
    const guessed = isTaxed && isSent ? line.gstRate : DEFAULT_GST;
    const { hsn = "", gstRate = guessed } = products.get(line.productId ?? "") ?? {};
    return { ...line, hsn: line.hsn || hsn, gstRate };
  });
}

/** The free pieces that the invoices of an order have brought, by item. */
export function giftsOf({ invoiceIds = [] }: SalesOrder, invoices: readonly Invoice[]): Map<string, number> {
  const gifts = new Map<string, number>();
  for (const { id, items } of invoices)
    for (const { productId, scheme, qty } of invoiceIds.includes(id) ? items : [])
      if (productId && scheme) gifts.set(productId, (gifts.get(productId) ?? 0) + qty);
  return gifts;
}

/**
 * The lines of an order's invoice with the goods that a scheme gives free: 10+1 holds for 5 today and 5 next week too.
 * `gifts` are those that its other invoices brought.
 */
export function withOrderGifts(
  order: SalesOrder,
  lines: readonly InvoiceItem[],
  products: readonly Product[],
  gifts?: ReadonlyMap<string, number>,
): InvoiceItem[] {
  const before = new Map<string, Delivered>();
  const takenBack = Object.values(order.takenBack ?? {});
  for (const [place, line] of order.items.entries()) {
    const { productId, supplied = 0, rate, free } = line;
    if (!productId || free || !(rate > 0)) continue;
    const { units = 0, back = 0 } = before.get(productId) ?? {};
    before.set(productId, {
      units: units + supplied * lineFactor(line),
      back: back + sumOf(takenBack, (note) => note[place]) * lineFactor(line),
      free: gifts?.get(productId) ?? 0,
    });
  }
  return applyLineRules(lines, products, before);
}

/** The line of an order that a line of its invoice supplies, unless other goods stand there by now. */
function bookedFor(order: SalesOrder, line: InvoiceItem): InvoiceItem | undefined {
  const booked = order.items[line.orderLine ?? -1];
  return booked && lineKey(booked) === keyOnOrder(order, line) ? booked : undefined;
}

/** A line of an order's invoice at the booked rate, with its share of the booked discount; other goods as they are. */
export function atBookedTerms(order: SalesOrder, line: InvoiceItem): InvoiceItem {
  const booked = bookedFor(order, line);
  if (!booked) return line;
  const { discPct: _percent, discount: _discount, ...goods } = line;
  const { rate, discPct } = booked;
  return { ...goods, rate, ...(discPct && { discPct }), ...discountFor(booked, line.qty) };
}

/** An order after an invoice has supplied some of it. Goods that name no line of it go to the one that was billed alike. */
export function supplyOrder(order: SalesOrder, lines: readonly InvoiceItem[], invoiceId: string): SalesOrder {
  const amount = (line: InvoiceItem, qty: number, place = line.orderLine, goods = lineKey(line)) => ({
    goods,
    likeness: [place, `${line.rate}|${line.gstRate}|${line.discount ? "less" : ""}`, line.rate],
    qty: line.scheme ? 0 : qty,
  });
  const open = order.items.map((line, place) => amount(line, line.qty - (line.supplied ?? 0), place));
  const { left } = setOff(
    open,
    lines.map((line) => amount(line, line.qty, line.orderLine, keyOnOrder(order, line))),
  );
  const now = open.map(({ qty }, place) => roundQty3(qty - left[place]));
  const items = withSupplied(order.items, now);
  return {
    ...order,
    items,
    status: supplyStatus(items) ?? order.status,
    invoiceIds: [...(order.invoiceIds ?? []), invoiceId],
    supplies: { ...order.supplies, [invoiceId]: now },
  };
}

const withSupplied = (items: readonly InvoiceItem[], more: readonly number[]) =>
  items.map((line, place) =>
    more[place] ? { ...line, supplied: Math.max(0, roundQty3((line.supplied ?? 0) + more[place])) } : line,
  );

type SupplyingInvoice = Pick<Invoice, "id" | "items">;

/** An order after an invoice that supplied some of it was deleted. */
export function unsupplyOrder(order: SalesOrder, deleted: SupplyingInvoice, invoices: readonly Invoice[]): SalesOrder {
  const invoiceIds = (order.invoiceIds ?? []).filter((id) => id !== deleted.id);
  const { [deleted.id]: noted = order.takenBack?.[deleted.id], ...supplies } = order.supplies ?? {};
  const others = invoices.filter((invoice) => invoiceIds.includes(invoice.id));
  const off = noted?.length === order.items.length ? noted : likelySupplied(order, deleted, others);
  const items = withSupplied(
    order.items,
    off.map((qty) => -qty),
  );
  const status = order.status === "cancelled" ? order.status : (supplyStatus(items) ?? "open");
  return { ...order, items, status, invoiceIds, supplies, takenBack: { ...order.takenBack, [deleted.id]: off } };
}

/** What an invoice supplied of each line where the order has not noted it; the other invoices tell what they supplied. */
function likelySupplied(order: SalesOrder, invoice: SupplyingInvoice, others: readonly Invoice[]): number[] {
  const bare: SalesOrder = { ...order, items: order.items.map((line) => ({ ...line, supplied: 0 })) };
  const byOthers = others.reduce((sum, other) => supplyOrder(sum, other.items, other.id), bare).items;
  // An invoice may have brought more than was still open, so never what the others supplied.
  const items = order.items.map((line, place) => ({
    ...line,
    qty: line.supplied ?? 0,
    supplied: byOthers[place].supplied,
  }));
  return supplyOrder({ ...order, items }, invoice.items, invoice.id).supplies![invoice.id];
}
