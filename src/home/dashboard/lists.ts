import { byText } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { datesOf, onDates } from "@/base/onDates";
import { oncePer } from "@/base/remembered";
import { itemsTotal } from "@/store/gst/gst";
import { openingDue, saleBalance } from "@/store/parties/dues";
import { type Named, nameKey, partyFinder, phoneKey } from "@/store/parties/matching";
import { openBills } from "@/store/parties/openBills";
import { isInScope } from "@/store/parties/salesmanScope";
import type { Contact } from "@/store/records/parties";
import type { Sale, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { isOpenOrder, orderPending } from "@/store/sales/orders";

export interface PartyDue {
  name: string;
  /** Tells whose it is. */
  buyer: Named;
  amount: number;
  /** How many of its bills are open. */
  bills: number;
}

/** What makes bills those of one buyer who is not in the register: the party that they note, else the phone, else the name. */
const partyKeyOf = ({ custId, customer, custPhone }: Named) => custId ?? (phoneKey(custPhone) || nameKey(customer));

const nameOf = (debtor: Contact | string, { customer = "" }: Named) =>
  typeof debtor === "string" ? customer.trim() : debtor.name;

/** Tells whose each open bill of a page is. While the parties stay, a new bill has only its own page looked up. */
const debtorFinder = oncePer((parties: readonly Contact[]) => {
  const partyOf = partyFinder(parties);
  // A khata also holds the bills that name its party without the phone.
  return oncePer((bills: ReturnType<typeof openBills>[number]) =>
    bills.map(({ sale }) => partyOf(sale) ?? partyKeyOf(sale)),
  );
});

/** Who owes what on open bills and from before his first bill here, the largest due first. */
export function partyDues(sales: readonly Sale[], parties: readonly Contact[]): PartyDue[] {
  const debtorsOf = debtorFinder(parties);
  const dues = new Map<Contact | string, PartyDue>();
  const add = (debtor: Contact | string, buyer: Named, amount: number, bills: number) => {
    let due = dues.get(debtor);
    if (!due) dues.set(debtor, (due = { name: nameOf(debtor, buyer), buyer, amount: 0, bills: 0 }));
    due.amount = roundPaise(due.amount + amount);
    due.bills += bills;
  };
  for (const bills of openBills(sales))
    debtorsOf(bills).forEach((debtor, at) => add(debtor, bills[at].sale, bills[at].balance, 1));
  for (const party of parties)
    if (openingDue(party) > 0) add(party, { custId: party.id, customer: party.name }, openingDue(party), 0);
  return [...dues.values()].sort((a, b) => b.amount - a.amount);
}

/** `partyDues` as the khata shows them: to a salesman only those of his own parties. */
export function duesWithin(sales: readonly Sale[], parties: readonly Contact[], scope: string | undefined) {
  if (!scope) return partyDues(sales, parties);
  const partyOf = partyFinder(parties);
  const isOwn = (party: Contact | undefined) => party !== undefined && isInScope(party, scope);
  return partyDues(
    sales.filter((sale) => saleBalance(sale) > 0 && isOwn(partyOf(sale))),
    parties.filter(isOwn),
  );
}

export interface PendingOrder {
  order: SalesOrder;
  /** What is still to be supplied, with GST. */
  value: number;
}

/** The orders that wait to be billed, the newest first. */
export function pendingOrders(orders: readonly SalesOrder[]): PendingOrder[] {
  return orders
    .filter(isOpenOrder)
    .map((order) => ({ order, value: itemsTotal(orderPending(order), "cgst-sgst") }))
    .sort((a, b) => byText(b.order.date, a.order.date));
}

/** The goods at or below their reorder level, the scarcest first. */
export function reorderList(products: readonly Product[]): Product[] {
  return products
    .filter(({ kind, status, stock, lowAt }) => kind === "product" && status !== "archived" && stock <= (lowAt ?? NaN))
    .sort((a, b) => a.stock - b.stock);
}

export const isOut = (item: Product) => item.stock <= 0;

const timeOf = (sale: Sale) => sale.time || "";

/** The latest five sales, found without sorting all of them: five dates have as many at least. */
export function recentSales(sales: readonly Sale[]): Sale[] {
  const from = datesOf(sales).at(-5) ?? "";
  return onDates(sales, (date) => date >= from)
    .sort((a, b) => byText(b.date, a.date) || byText(timeOf(b), timeOf(a)))
    .slice(0, 5);
}

/** What was sold, in a few words. */
export function saleTitle({ lines = [], productId, note }: Sale, products: readonly Product[]): string {
  if (lines.length > 0) return lines.length === 1 ? lines[0].name : `${lines.length} items`;
  if (productId) return products.find(({ id }) => id === productId)?.name ?? "Sale";
  return note || "Manual sale";
}
