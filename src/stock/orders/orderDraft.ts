import { todayISO } from "@/base/dates";
import { faultIn } from "@/base/figures";
import { dateFault } from "@/base/typed";
import { hasOwnPrices, linesAtPricesOf } from "@/billing/shared/buyerPrices";
import { linesToSave } from "@/billing/shared/lines/draftLine";
import { blankInvoiceLine } from "@/billing/shared/lines/lineEdits";
import type { New } from "@/store/recordList";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { orderValue } from "@/store/sales/orders";

/** Stands in the list of parties for one that is not in it yet. */
export const NEW_PARTY = "+";

/** Everything typed into the open order form. */
export interface OrderDraft {
  /** Absent while none is chosen. */
  party?: Contact | typeof NEW_PARTY;
  newName: string;
  newPhone: string;
  /** The salesman chosen by hand, empty for none. While it is absent, the order goes to the party's own. */
  ownSalesman?: string;
  date: string;
  deliverBy: string;
  items: readonly InvoiceItem[];
  note: string;
}

/** A form in which nothing is typed yet; the route opens it with a party. */
export const emptyOrder = (noGst: boolean, party?: Contact): OrderDraft => ({
  party,
  newName: "",
  newPhone: "",
  date: todayISO(),
  deliverBy: "",
  items: [blankInvoiceLine({ noGst })],
  note: "",
});

/** The party of the register that the order is for. */
export const knownParty = ({ party }: OrderDraft) => (party === NEW_PARTY ? undefined : party);

/** Whose order it will be; empty for the owner's. A salesman books only his own. */
export const salesmanOf = (draft: OrderDraft, scope?: string) =>
  scope ?? draft.ownSalesman ?? knownParty(draft)?.salesmanId ?? "";

/** The draft for another party, without the prices and the discount of the former one. */
export function withParty(
  draft: OrderDraft,
  party: OrderDraft["party"],
  goods: { products: readonly Product[]; noGst: boolean },
): OrderDraft {
  const next = { ...draft, party };
  const buyer = knownParty(next);
  if (!buyer && !hasOwnPrices(knownParty(draft))) return next;
  return { ...next, items: linesAtPricesOf(buyer, draft.items, goods) };
}

/** What keeps an order from being booked; empty when nothing does. */
export function whatIsMissing({ party, newName, items, date, deliverBy }: OrderDraft): string {
  const fault = faultIn(items);
  if (fault) return fault;
  if (!party) return "Choose a party to continue.";
  if (party === NEW_PARTY && newName.trim().length < 2) return "Add the party's name to continue.";
  const lines = linesToSave(items);
  if (lines.length === 0) return "Add at least one item with a name.";
  if (!(orderValue(lines) > 0)) return "The total is still zero — add a quantity and rate.";
  return dateFault(date) || dateFault(deliverBy, { label: "Deliver by", optional: true, min: date });
}

/** The party that "+ New party" adds to the register. */
export const newPartyOf = ({ newName, newPhone }: OrderDraft, salesmanId: string): New<Contact> => ({
  name: newName.trim(),
  phone: newPhone,
  email: "",
  tags: "",
  notes: "",
  createdDate: todayISO(),
  ...(salesmanId && { salesmanId }),
});

/** The order that a draft becomes. */
export function orderOf(draft: OrderDraft, salesmanId: string): New<SalesOrder, "no" | "status"> {
  const { date, deliverBy } = draft;
  const { name, phone } = knownParty(draft) ?? newPartyOf(draft, salesmanId);
  const note = draft.note.trim();
  return {
    date,
    customer: name,
    items: linesToSave(draft.items),
    ...(phone && { custPhone: phone }),
    ...(salesmanId && { salesmanId }),
    ...(deliverBy && { deliverBy }),
    ...(note && { note }),
  };
}
