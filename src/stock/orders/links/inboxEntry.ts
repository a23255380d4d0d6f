import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { listOf, maybe, number, object, type Shape, text, time } from "@/base/reply";
import { DEFAULT_GST, showGstOnDocs } from "@/store/gst/gst";
import { priceFor } from "@/store/parties/pricing";
import type { BusinessDocument } from "@/store/records/document";
import { SENT_VIA } from "@/store/sales/orders";
import { roundQty3 } from "@/store/sales/orderProgress";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, Payment, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { type CountedThen, countsToday } from "@/store/stock/units";
import { lastInvoicedGst } from "./linkSnapshot";
import { indexById } from "@/base/lists";

interface SentLine extends CountedThen {
  id: string;
  qty: number;
}

/** What was sent through a link: an order, or with any other `type` a collection. */
export interface LinkInboxEntry {
  id: string;
  type: string;
  partyId: string;
  via?: { lid?: string; kind?: string; label?: string; partyName?: string };
  items?: SentLine[];
  amount?: number;
  mode?: string;
  ref?: string;
  note?: string;
  at: string | number;
}

const maybeText = maybe(text);

/** An entry as the server hands it out. */
export const linkInboxEntry: Shape<LinkInboxEntry> = object({
  id: text,
  type: text,
  partyId: text,
  via: maybe(object({ lid: maybeText, kind: maybeText, label: maybeText, partyName: maybeText })),
  items: maybe(listOf(object({ id: text, qty: number, formerUnits: maybe(number) }))),
  amount: maybe(number),
  mode: maybeText,
  ref: maybeText,
  note: maybeText,
  at: time,
});

/** The books as far as entries need them, ready for looking up. */
export interface Lookup {
  /** Who ordered or paid. An order through the link of a party that was merged since is of whoever has its link now. */
  partyOf: (entry: LinkInboxEntry) => Contact | undefined;
  products: ReadonlyMap<string, Product>;
  /** The item's own GST, else that of its last invoice. */
  gstOf: (product: Product) => number;
  salesmanOf: (linkId?: string) => string | undefined;
}

/** Prepares the books for any number of entries. */
export function lookupIn(
  books: Pick<BusinessDocument, "business" | "contacts" | "products" | "invoices" | "orderLinks">,
): Lookup {
  let rates: Map<string, number> | undefined;
  const parties = indexById(books.contacts);
  const linkOf = (linkId?: string) => books.orderLinks.find(({ id }) => id === linkId);
  return {
    partyOf: ({ partyId, via }) => parties.get(partyId) ?? parties.get(linkOf(via?.lid)?.partyId ?? ""),
    products: indexById(books.products),
    gstOf({ id, gstRate }) {
      if (!showGstOnDocs(books.business)) return 0;
      return gstRate ?? (rates ??= lastInvoicedGst(books.invoices)).get(id) ?? DEFAULT_GST;
    },
    salesmanOf: (linkId) => linkOf(linkId)?.staffId,
  };
}

/** Whether a sent figure may go into the books. */
const isAboveZero = (figure: unknown): figure is number => Number.isFinite(figure) && (figure as number) > 0;

/** Whom an entry is for, also after the party was deleted. */
export const partyNameOf = (entry: LinkInboxEntry, { partyOf }: Lookup) =>
  partyOf(entry)?.name || entry.via?.partyName || "Unknown party";

/** Two devices may add an entry before they sync. Both give what they book these ids, so that it is there once. */
export const idsOf = ({ id }: LinkInboxEntry) => ({ order: `so_${id}`, payment: `pay_${id}`, receipt: `rcpt_${id}` });

/** How much was ordered, in the item's unit of today: it may have changed since the phone showed it. */
export const orderedQty = (line: SentLine, product?: Product) => roundQty3(line.qty * countsToday(product, line));

/** The order that an entry becomes at today's rates, and how many of its lines are left out. */
export function entryToOrder(entry: LinkInboxEntry, lookup: Lookup) {
  const { via, items: sent = [] } = entry;
  const party = lookup.partyOf(entry);
  const items = sent.flatMap((line): InvoiceItem[] => {
    const product = lookup.products.get(line.id);
    if (!product || !isAboveZero(line.qty)) return [];
    const qty = orderedQty(line, product);
    const { name, hsn = "", unit } = product;
    const rate = priceFor(product, party?.priceTier || "retail", qty);
    return [{ name, hsn, qty, rate, gstRate: lookup.gstOf(product), ...(unit && { unit }), productId: product.id }];
  });
  const salesmanId = lookup.salesmanOf(via?.lid) || party?.salesmanId;
  const source = via?.kind === "salesman" ? `salesman link (${via.label ?? ""})` : "order link";
  const order: Omit<SalesOrder, "no" | "status"> = {
    id: idsOf(entry).order,
    date: todayISO(),
    // Once he is deleted, nobody of his name inherits it.
    custId: party?.id ?? entry.partyId,
    customer: partyNameOf(entry, lookup),
    custPhone: party?.phone ?? "",
    ...(salesmanId && { salesmanId }),
    items,
    note: inOneLine(SENT_VIA + source, entry.note),
  };
  return { order, missing: sent.length - items.length };
}

/** The payment that a collection becomes; null when it lacks a sound amount or its mode. */
export function entryToPayment(entry: LinkInboxEntry): Payment | null {
  const { amount, mode, ref: sentRef, note, via } = entry;
  if (!isAboveZero(amount) || !mode) return null;
  const ref = sentRef?.trim() ?? "";
  const isCheque = mode === "cheque";
  const { payment: id, receipt: group } = idsOf(entry);
  return {
    id,
    group,
    date: todayISO(),
    amount,
    mode,
    note: inOneLine(`Collected by ${via?.label || "salesman"}`, !isCheque && ref && `Ref ${ref}`, note),
    ...(isCheque && { cheque: { no: ref || "?", status: "pending" } }),
  };
}
