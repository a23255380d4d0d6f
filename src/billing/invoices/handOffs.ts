import type { KeyValues } from "@/platform/platform";
import { findParty } from "@/store/parties/matching";
import { applyLineRules } from "@/store/parties/pricing";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { isPending, orderPending } from "@/store/sales/orders";
import { ORDER_TO_INVOICE } from "../shared/orderToInvoice";
import { BUYER_FIELDS, type InvoiceDraft } from "./invoiceDraft";

/** The assistant leaves a bill here that it prepared. */
const BILL_DRAFT = "ravelkit.ai.billDraft";

interface BillDraft {
  party?: string;
  partyId?: string;
  items?: InvoiceItem[];
}

interface Records {
  salesOrders: readonly SalesOrder[];
  contacts: readonly Contact[];
  products: readonly Product[];
}

/** What another page has filled in for a new invoice, if anything. */
export function readHandOff(session: KeyValues, records: Records): Partial<InvoiceDraft> | undefined {
  const orderId = session.get(ORDER_TO_INVOICE);
  const order = records.salesOrders.find((each) => each.id === orderId && isPending(each));
  if (order) return fromOrder(order, records);
  try {
    const draft = JSON.parse(session.get(BILL_DRAFT) ?? "null") as BillDraft | null;
    return draft?.items?.length ? fromAssistant(draft, draft.items, records) : undefined;
  } catch {
    // A damaged draft is none.
    return undefined;
  }
}

/** Forgets what was handed over, so that loading the page again does not bring it back. */
export function dropHandOffs(session: KeyValues): void {
  session.remove(ORDER_TO_INVOICE);
  session.remove(BILL_DRAFT);
}

function fromOrder(order: SalesOrder, { contacts, products }: Records): Partial<InvoiceDraft> {
  const { customer, custPhone = "", no } = order;
  const party = findParty(contacts, customer, custPhone);
  return {
    ...detailsOf(party),
    billTo: customer,
    phone: custPhone || party?.phone || "",
    items: applyLineRules(orderPending(order), products),
    note: `Against order ${no}`,
    pay: "credit",
    order,
  };
}

function fromAssistant(draft: BillDraft, items: InvoiceItem[], { contacts }: Records): Partial<InvoiceDraft> {
  const party = contacts.find((contact) => contact.id === draft.partyId);
  return {
    ...detailsOf(party),
    billTo: party?.name ?? draft.party ?? "",
    items,
    pay: party?.creditLimit || party?.priceTier ? "credit" : "cash",
  };
}

const detailsOf = (party: Contact | undefined): Partial<InvoiceDraft> => ({
  phone: party?.phone ?? "",
  address: party?.address ?? "",
  gstin: party?.gstin ?? "",
  email: party?.email ?? "",
  fromParty: BUYER_FIELDS,
});
