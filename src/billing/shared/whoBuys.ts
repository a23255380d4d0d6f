import { round2 } from "@/base/money";
import { isPartySale, nameKey, phoneKey } from "@/store/parties/matching";
import type { Books } from "@/store/books/createBooks";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, SalesOrder, TaxType } from "@/store/records/sales";
import { type Goods, linesAtPricesOf } from "./buyerPrices";

/** How a bill is paid, as the form asks it. */
export type PayChoice = "cash" | "upi" | "credit" | "part";

/** Who buys, and all on a bill that is his: it comes and goes with him. */
export interface Buyer {
  /** Absent for a buyer who is typed and not in the register. */
  party?: Contact;
  billTo: string;
  phone: string;
  email: string;
  address: string;
  gstin: string;
  /** Two-digit state code; empty for not chosen. */
  placeOfSupply: string;
  shipTo: string;
  /** Counts only while nobody's state decides the tax split. */
  ownSplit: TaxType;
  pay: PayChoice;
  /** He has the name of a party, and is another customer. */
  isNamesake?: boolean;
}

/** A buyer of whom nothing is known yet. */
export const NOBODY: Buyer = {
  party: undefined,
  billTo: "",
  phone: "",
  email: "",
  address: "",
  gstin: "",
  placeOfSupply: "",
  shipTo: "",
  ownSplit: "cgst-sgst",
  pay: "cash",
  isNamesake: undefined,
};

/** Who buys on a bill, without the rest of it. */
export function buyerOf(bill: Buyer): Buyer {
  const { party, billTo, phone, email, address, gstin, placeOfSupply, shipTo, ownSplit, pay, isNamesake } = bill;
  return { party, billTo, phone, email, address, gstin, placeOfSupply, shipTo, ownSplit, pay, isNamesake };
}

/** A bill while its buyer is typed. */
export interface Bought extends Buyer {
  /** The party that left it last, in case its name is typed back. */
  left?: Buyer;
}

/** A bill or an order that follows the price list of its buyer. */
export interface SoldBill extends Bought {
  items: readonly InvoiceItem[];
  /** The way of paying was chosen by hand, and stays whoever buys. */
  isPayTyped?: boolean;
  /** The counter sale that becomes this invoice. Its goods have their price. */
  saleId?: string;
  /** The order that this invoice supplies. */
  order?: SalesOrder;
  /** The free pieces that its other invoices brought, by item. */
  gifts?: ReadonlyMap<string, number>;
}

/**
 * The bill for whoever buys: a party of the register, or what is typed of anybody else. Every way of choosing him ends
 * here. He brings his details; the party before him takes along what came from him or was set for him.
 */
export function boughtBy<Bill extends Bought>(bill: Bill, chosen: Partial<Buyer>): Bill {
  const isBack = bill.left && !chosen.party && !isSameName(bill, chosen) && isSameName(bill.left, chosen);
  const buyer = isBack ? { ...bill.left, ...chosen } : chosen;
  const { party } = buyer;
  if (party ? party.id === bill.party?.id : isSameName(bill, buyer)) return { ...bill, ...buyer };

  // The number on the bill may be the next party's by now.
  const ownPhone = bill.party?.phone || (party ? "" : bill.phone);
  const open = bill.party ? { ...bill, ...NOBODY, left: { ...buyerOf(bill), phone: ownPhone } } : bill;
  return { ...open, isNamesake: undefined, ...buyer, ...(chosen.party && detailsOf(chosen.party, open)) };
}

/** `boughtBy` with the prices of the buyer for all lines, and his way of paying. What was typed on a line stays. */
export function soldTo<Bill extends SoldBill>(bill: Bill, chosen: Partial<Buyer>, goods: Goods): Bill {
  const sold = boughtBy(bill, chosen);
  const { party, order, gifts } = sold;
  if (party?.id === bill.party?.id && (party || nameKey(sold.billTo) === nameKey(bill.billTo))) return sold;
  const isForBooker = isBookedBy(sold);
  const isPricedAnew = !bill.saleId && (party !== bill.party || isForBooker !== isBookedBy(bill));
  const usualPay = party?.creditLimit || party?.priceTier || isForBooker ? "credit" : "cash";
  return {
    ...sold,
    pay: bill.isPayTyped ? bill.pay : usualPay,
    ...(isPricedAnew && {
      items: linesAtPricesOf(party, bill.items, goods, order && { order, gifts, isForBooker }),
    }),
  };
}

/** Capitals and outer blanks make no other buyer. */
const isSameName = (bill: Buyer, { billTo, isNamesake }: Partial<Buyer>) =>
  !isNamesake && nameKey(billTo) === nameKey(bill.billTo);

/** What a party brings. Where it has nothing of its own, what is typed already is kept. */
function detailsOf(party: Contact, typed: Buyer): Partial<Buyer> {
  const { name, phone, email, address, gstin } = party;
  return {
    billTo: name,
    phone: phone || typed.phone,
    email: email || typed.email,
    ...(address && { address, shipTo: "" }),
    // Typed already, it decided the place of supply before.
    ...(gstin && gstin !== typed.gstin && { gstin, placeOfSupply: "" }),
  };
}

/** Whether a bill is for the party whose order it supplies. */
export const isBookedBy = ({ order, billTo, phone }: Pick<SoldBill, "order" | "billTo" | "phone">) =>
  order !== undefined && isPartySale({ name: billTo, phone }, order);

/** The party that a typed name and phone mean: the only one with this number, else the only one with this name. */
export function partyMeant(
  { billTo, phone, isNamesake }: Pick<Buyer, "billTo" | "phone" | "isNamesake">,
  partiesOf: Books["partiesOf"],
): Contact | undefined {
  if (isNamesake) return undefined;
  const named = partiesOf({ customer: billTo });
  const reached = partiesOf({ custPhone: phone });
  const fitting = reached.length > 0 ? reached : named.filter((party) => !phoneKey(phone) || !phoneKey(party.phone));
  const exact = fitting.filter((party) => named.includes(party));
  return fitting.length === 1 ? fitting[0] : exact.length === 1 ? exact[0] : undefined;
}

/** Whether a party that owes so much has more on credit than the shop gives it. */
export const isOverLimit = ({ creditLimit }: Contact, due: number) =>
  Boolean(creditLimit) && round2(due) > creditLimit!;

/** A bill without prices for the party that its typed name and phone mean, as if he had been picked. */
export function boughtByMeant<Bill extends Bought>(bill: Bill, partiesOf: Books["partiesOf"]): Bill {
  const party = partyMeant(bill, partiesOf);
  return party ? boughtBy(bill, { party }) : bill;
}

/** The bill for the party that its typed name and phone mean, as if he had been picked. */
export function soldToMeant<Bill extends SoldBill>(bill: Bill, partiesOf: Books["partiesOf"], goods: Goods): Bill {
  const party = partyMeant(bill, partiesOf);
  return party ? soldTo(bill, { party }, goods) : bill;
}

/** The party that a bill names with a number which nobody has: it is his new one, or that of another customer. */
export function partyInDoubt(
  { party, billTo, phone, isNamesake }: Pick<Buyer, "party" | "billTo" | "phone" | "isNamesake">,
  partiesOf: Books["partiesOf"],
): Contact | undefined {
  if (isNamesake || !phoneKey(phone) || partiesOf({ custPhone: phone }).length > 0) return undefined;
  const named = partiesOf({ customer: billTo }).filter((other) => phoneKey(other.phone));
  return named.find(({ id }) => id === party?.id) ?? (named.length === 1 ? named[0] : undefined);
}

/** Keeps such a bill from being saved; empty when it names no party in doubt. */
export const doubt = (party?: Contact) => (party ? `Say whose number this is: ${party.name} has another one.` : "");
