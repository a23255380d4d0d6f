import { indexById } from "@/base/lists";
import type { KeyValues } from "@/platform/platform";
import { partiesIn } from "@/store/parties/matching";
import type { BusinessDocument } from "@/store/records/document";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import {
  giftsOf,
  isOpenOrder,
  orderPending,
  orderToday,
  withItems,
  withOrderGifts,
  withOwnTax,
} from "@/store/sales/orders";
import { BILL_DRAFT, type BillDraft, dropDraft, readDraft } from "../shared/assistantDrafts";
import { asAgreed } from "../shared/buyerPrices";
import { ORDER_TO_INVOICE } from "../shared/orderToInvoice";
import { type Buyer, isBookedBy, NOBODY, soldTo, soldToTyped } from "../shared/whoBuys";
import { type InvoiceDraft, orderNote } from "./invoiceDraft";

type Records = Pick<BusinessDocument, "salesOrders" | "invoices" | "contacts" | "products">;

/** What another page has filled in for a new invoice, if anything. */
export function readHandOff(session: KeyValues, records: Records): Partial<InvoiceDraft> | undefined {
  const orderId = session.get(ORDER_TO_INVOICE);
  const order = records.salesOrders.find((each) => each.id === orderId && isOpenOrder(each));
  if (order) return fromOrder(orderToday(order, records.products), records);
  const draft = readDraft(session, BILL_DRAFT);
  return draft?.items.length ? fromAssistant(draft, records) : undefined;
}

/** Forgets what was handed over, so that loading the page again does not bring it back. */
export function dropHandOffs(session: KeyValues): void {
  session.remove(ORDER_TO_INVOICE);
  dropDraft(session, BILL_DRAFT);
}

function fromOrder(order: SalesOrder, { invoices, contacts, products }: Records): Partial<InvoiceDraft> {
  const { customer: billTo, custPhone: phone = "", custId } = order;
  const open = withItems(orderPending(order), products);
  const gifts = giftsOf(order, invoices);
  return {
    ...billFor({ billTo, phone, custId }, contacts),
    items: withOrderGifts(order, withOwnTax(order, open, indexById(products)), products, gifts),
    note: orderNote(order),
    pay: "credit",
    order,
    gifts,
  };
}

/** The lines of a draft as they were edited; whatever happens to them, what was agreed on an order holds. */
export function editedLines(
  draft: Pick<InvoiceDraft, "order" | "gifts" | "saleId" | "items" | "party" | "billTo" | "phone">,
  edited: InvoiceItem[],
  products: readonly Product[],
): InvoiceItem[] {
  const { order, gifts, saleId, items } = draft;
  const own = edited.filter((line) => !line.scheme);
  // What was given free at the counter is on the sale already.
  if (saleId) return own;
  if (!order) return edited;
  const untouched = new Set(items);
  const settled = (line: InvoiceItem) => (untouched.has(line) ? line : asAgreed(order, line));
  return withOrderGifts(order, isBookedBy(draft) ? own.map(settled) : own, products, gifts);
}

const fromAssistant = ({ party, partyId, items }: BillDraft, { contacts }: Records): Partial<InvoiceDraft> => ({
  ...billFor({ billTo: party ?? "", custId: partyId }, contacts),
  items,
});

/** A bill on which nothing stands yet but its buyer: the party that was told, as it is called now, else the one typed. */
function billFor(named: Partial<Buyer>, contacts: readonly Contact[]) {
  const goods = { products: [], noGst: false };
  const party = contacts.find(({ id }) => id === named.custId);
  const open = { ...NOBODY, ...named, items: [] };
  return party ? soldTo(open, { party }, goods) : soldToTyped(open, partiesIn(contacts), goods);
}
