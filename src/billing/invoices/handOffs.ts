import { indexById } from "@/base/lists";
import type { KeyValues } from "@/platform/platform";
import { findParty } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import type { Invoice, InvoiceItem, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import {
  atBookedTerms,
  giftsOf,
  isOpenOrder,
  orderPending,
  withItems,
  withOrderGifts,
  withOwnTax,
} from "@/store/sales/orders";
import { BILL_DRAFT, type BillDraft, dropDraft, readDraft } from "../shared/assistantDrafts";
import { ORDER_TO_INVOICE } from "../shared/orderToInvoice";
import { type Buyer, NOBODY, soldTo } from "../shared/whoBuys";
import { type InvoiceDraft, orderNote } from "./invoiceDraft";

interface Records {
  salesOrders: readonly SalesOrder[];
  invoices: readonly Invoice[];
  contacts: readonly Contact[];
  products: readonly Product[];
}

/** What another page has filled in for a new invoice, if anything. */
export function readHandOff(session: KeyValues, records: Records): Partial<InvoiceDraft> | undefined {
  const orderId = session.get(ORDER_TO_INVOICE);
  const order = records.salesOrders.find((each) => each.id === orderId && isOpenOrder(each));
  if (order) return fromOrder(order, records);
  const draft = readDraft(session, BILL_DRAFT);
  return draft?.items.length ? fromAssistant(draft, records) : undefined;
}

/** Forgets what was handed over, so that loading the page again does not bring it back. */
export function dropHandOffs(session: KeyValues): void {
  session.remove(ORDER_TO_INVOICE);
  dropDraft(session, BILL_DRAFT);
}

function fromOrder(order: SalesOrder, { invoices, contacts, products }: Records): Partial<InvoiceDraft> {
  const { customer, custPhone = "" } = order;
  const open = withItems(orderPending(order), products);
  const gifts = giftsOf(order, invoices);
  return {
    ...boughtBy(findParty(contacts, customer, custPhone), { billTo: customer, phone: custPhone }),
    items: withOrderGifts(order, withOwnTax(order, open, indexById(products)), products, gifts),
    note: orderNote(order),
    pay: "credit",
    order,
    gifts,
  };
}

/** The lines of a draft as they were edited; sending less of an order does not change what was agreed. */
export function editedLines(
  { order, gifts, saleId, items }: Pick<InvoiceDraft, "order" | "gifts" | "saleId" | "items">,
  edited: InvoiceItem[],
  products: readonly Product[],
): InvoiceItem[] {
  const own = (lines: readonly InvoiceItem[]) => lines.filter((line) => !line.scheme);
  // What was given free at the counter is on the sale already.
  if (saleId) return own(edited);
  if (!order) return edited;
  const [before, after] = [own(items), own(edited)];
  const isSameList = before.length === after.length;
  const kept = isSameList ? after.map((line, place) => atBookedTerms(order, before[place], line)) : after;
  return withOrderGifts(order, kept, products, gifts);
}

function fromAssistant({ party, partyId, items }: BillDraft, { contacts }: Records): Partial<InvoiceDraft> {
  const known = contacts.find((contact) => contact.id === partyId);
  return { ...boughtBy(known, { billTo: party ?? "" }), items };
}

/** A bill on which nothing stands yet but its buyer. */
const boughtBy = (party: Contact | undefined, named: Partial<Buyer>) =>
  soldTo({ ...NOBODY, ...named, items: [] }, party ? { party } : named, { products: [], noGst: false });
