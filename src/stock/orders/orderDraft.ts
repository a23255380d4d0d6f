import { todayISO } from "@/base/dates";
import { faultIn } from "@/base/figures";
import { dateFault } from "@/base/typed";
import type { Goods } from "@/billing/shared/buyerPrices";
import { linesToSave } from "@/billing/shared/lines/draftLine";
import { blankInvoiceLine } from "@/billing/shared/lines/lineEdits";
import { NOBODY, type SoldBill, soldTo } from "@/billing/shared/whoBuys";
import type { New } from "@/store/recordList";
import type { Contact } from "@/store/records/parties";
import type { SalesOrder } from "@/store/records/sales";
import { orderValue } from "@/store/sales/orders";

/** Stands in the list of parties for one that is not in it yet. */
export const NEW_PARTY = "+";

/** What the list of parties gives: one of them, a new one, or nobody. */
export type PartyChoice = Contact | typeof NEW_PARTY | undefined;

/** Everything typed into the open order form. */
export interface OrderDraft extends SoldBill {
  /** Whoever orders is typed and not in the register yet. */
  isNew: boolean;
  /** The salesman chosen by hand, empty for none. While it is absent, the order goes to the party's own. */
  ownSalesman?: string;
  date: string;
  deliverBy: string;
  note: string;
}

/** A form in which nothing is typed yet; the route opens it with a party. */
export function emptyOrder(noGst: boolean, party?: Contact): OrderDraft {
  const items = [blankInvoiceLine({ noGst })];
  const empty = { ...NOBODY, isNew: false, date: todayISO(), deliverBy: "", items, note: "" };
  return withParty(empty, party, { products: [], noGst });
}

/** Whose order it will be; empty for the owner's. A salesman books only his own. */
export const salesmanOf = ({ ownSalesman, party }: OrderDraft, scope?: string) =>
  scope ?? ownSalesman ?? party?.salesmanId ?? "";

/** The draft for another party, for a new one or for none. */
export const withParty = (draft: OrderDraft, party: PartyChoice, goods: Goods): OrderDraft =>
  party && party !== NEW_PARTY
    ? { ...soldTo(draft, { party }, goods), isNew: false }
    : { ...soldTo(draft, { billTo: "" }, goods), isNew: party === NEW_PARTY };

/** What keeps an order from being booked; empty when nothing does. */
export function whatIsMissing({ party, isNew, billTo, items, date, deliverBy }: OrderDraft): string {
  const fault = faultIn(items);
  if (fault) return fault;
  if (!party && !isNew) return "Choose a party to continue.";
  if (isNew && billTo.trim().length < 2) return "Add the party's name to continue.";
  const lines = linesToSave(items);
  if (lines.length === 0) return "Add at least one item with a name.";
  if (!(orderValue(lines) > 0)) return "The total is still zero — add a quantity and rate.";
  return dateFault(date) || dateFault(deliverBy, { label: "Deliver by", optional: true, min: date });
}

/** The order that a draft becomes. */
export function orderOf(draft: OrderDraft, salesmanId: string): New<SalesOrder, "no" | "status"> {
  const { date, deliverBy, phone } = draft;
  const note = draft.note.trim();
  return {
    date,
    customer: draft.billTo.trim(),
    items: linesToSave(draft.items),
    ...(phone && { custPhone: phone }),
    ...(salesmanId && { salesmanId }),
    ...(deliverBy && { deliverBy }),
    ...(note && { note }),
  };
}
