import { round2 } from "@/base/money";
import { cleanPhone } from "@/base/phones";
import { isNobody, isPartySale, nameKey, phoneKey } from "@/store/parties/matching";
import type { Books } from "@/store/books/createBooks";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, SalesOrder, TaxType } from "@/store/records/sales";
import { type Goods, linesAtPricesOf } from "./buyerPrices";

/** How a bill is paid, as the form asks it. */
export type PayChoice = "cash" | "upi" | "credit" | "part";

/** Stands for the id of a party once the user has said that none of those known buys. */
export const NEW_CUSTOMER = "new";

/** Who buys, and all on a bill that is his: it comes and goes with him. */
export interface Buyer {
  /** The party of this name, whose details and prices are on the bill. */
  party?: Contact;
  /** The party whose khata it is, where somebody has told: by picking it, by an answer, or on the record before. */
  custId?: string;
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
}

/** A buyer of whom nothing is known yet. */
export const NOBODY: Buyer = {
  party: undefined,
  custId: undefined,
  billTo: "",
  phone: "",
  email: "",
  address: "",
  gstin: "",
  placeOfSupply: "",
  shipTo: "",
  ownSplit: "cgst-sgst",
  pay: "cash",
};

/** Who buys on a bill, without the rest of it. */
export function buyerOf(bill: Buyer): Buyer {
  const { party, custId, billTo, phone, email, address, gstin, placeOfSupply, shipTo, ownSplit, pay } = bill;
  return { party, custId, billTo, phone, email, address, gstin, placeOfSupply, shipTo, ownSplit, pay };
}

/** What a form holds of a buyer besides his name. */
const DETAILS = ["phone", "email", "address", "gstin", "placeOfSupply", "shipTo", "ownSplit"] as const;
type Detail = (typeof DETAILS)[number];

/** For whom a detail was typed. */
interface TypedFor {
  text: string;
  /** The name that stood on the bill; empty for none. */
  name: string;
  /** It was the party's own, or typed for that party. */
  isOfParty: boolean;
}

/** A bill while its buyer is typed. */
export interface Bought extends Buyer {
  /** The party that left it last, in case its name is typed back. */
  left?: Buyer;
  /** As of the last change of the name: a detail that differs since was typed for whoever stands there now. */
  typedFor?: Partial<Record<Detail, TypedFor>>;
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
 * here. He brings his details, and takes over none that were typed for somebody else or came with the party before him.
 * While a name is only typed, nothing is emptied: that waits until the field is left.
 */
export function boughtBy<Bill extends Bought>(bill: Bill, chosen: Partial<Buyer>): Bill {
  const isBack = bill.left && !chosen.party && !isSameName(bill, chosen) && isSameName(bill.left, chosen);
  // Whoever types a name again may mean another one who has it.
  const buyer = isBack ? { ...bill.left, custId: undefined, ...chosen } : chosen;
  const { party } = buyer;
  const picked = party && { custId: party.id };
  if (party ? party.id === bill.party?.id : isSameName(bill, buyer)) return { ...bill, ...picked, ...buyer };

  const typedFor = detailsTyped(bill);
  const isOnlyTyped = !party && !bill.party && (!buyer.billTo || !isNobody(buyer.billTo));
  const own = isOnlyTyped ? {} : { ...NOBODY, ...detailsFor({ ...bill, typedFor }, party?.name ?? buyer.billTo) };
  // The number on the bill may be the next party's by now.
  const ownPhone = bill.party?.phone || (party ? "" : bill.phone);
  const left = bill.party ? { ...buyerOf(bill), phone: ownPhone } : bill.left;
  // What comes along with a name is of whoever has it.
  const stillTyped = Object.fromEntries(Object.entries(typedFor).filter(([detail]) => party || !(detail in chosen)));
  const open = { ...bill, ...own, left, typedFor: stillTyped };
  return { ...open, custId: undefined, ...picked, ...(chosen.party && detailsOf(chosen.party, open)), ...buyer };
}

/** For whom each detail on a bill was typed. One that a party has itself is that party's. */
function detailsTyped({ party, billTo, typedFor, ...bill }: Bought): Record<Detail, TypedFor> {
  const name = isNobody(billTo) ? "" : nameKey(billTo);
  const own: Partial<Record<string, unknown>> = { ...party };
  const noted = DETAILS.map((detail) => {
    const [text, before] = [bill[detail], typedFor?.[detail]];
    const isSince = before?.text !== text || (text !== "" && own[detail] === text);
    return [detail, isSince ? { text, name, isOfParty: party !== undefined } : before];
  });
  return Object.fromEntries(noted) as Record<Detail, TypedFor>;
}

/** The details on a bill that are those of a buyer of this name: typed for him, or before there was any name. */
export function detailsFor(bill: Bought, buyer = ""): Partial<Buyer> {
  const name = nameKey(buyer);
  const isTypedOut = nameKey(bill.billTo) === name;
  const typed = detailsTyped(bill);
  const isHis = (detail: Detail) => {
    const { name: former, isOfParty } = typed[detail];
    return former === "" || (!isOfParty && (former === name || (isTypedOut && isCorrected(former, name))));
  };
  return Object.fromEntries(DETAILS.filter(isHis).map((detail) => [detail, bill[detail]]));
}

/** A bill once its name is typed. It keeps nothing that was typed for the name before, unless that was only corrected. */
function withOwnDetails<Bill extends Bought>(bill: Bill): Bill {
  if (bill.party || isNobody(bill.billTo)) return bill;
  const own = { ...NOBODY, ...detailsFor(bill, bill.billTo) };
  const others = DETAILS.filter((detail) => own[detail] !== bill[detail]);
  return others.length > 0 ? { ...bill, ...Object.fromEntries(others.map((detail) => [detail, own[detail]])) } : bill;
}

/** Letters that a correction of a name replaces at most. */
const SLIP = 2;

/** Whether a name became another one by typing on or by mending a slip, and not by typing over it. */
function isCorrected(former: string, name: string): boolean {
  const [short, long] = former.length < name.length ? [former, name] : [name, former];
  let [start, end] = [0, 0];
  while (start < short.length && short[start] === long[start]) start++;
  while (end < short.length - start && short.at(-1 - end) === long.at(-1 - end)) end++;
  const [gone, come] = [short.length - start - end, long.length - start - end];
  // "Om Stores" is not "Gupta Stores" corrected, although it has most of its letters.
  return gone === 0 || (gone <= SLIP && gone * 2 < short.length && (start > 0 || come <= SLIP));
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
    pay: bill.isPayTyped ? bill.pay : (chosen.pay ?? usualPay),
    ...(isPricedAnew && {
      items: linesAtPricesOf(party, bill.items, goods, order && { order, gifts, isForBooker }),
    }),
  };
}

/** Capitals and outer blanks make no other buyer. */
const isSameName = (bill: Buyer, { billTo, custId }: Partial<Buyer>) =>
  custId !== NEW_CUSTOMER && nameKey(billTo) === nameKey(bill.billTo);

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
export function isBookedBy({ order, party, billTo, phone }: Pick<SoldBill, "order" | "party" | "billTo" | "phone">) {
  if (!order) return false;
  const { custId, customer, custPhone } = order;
  return party && custId ? party.id === custId : isPartySale({ name: billTo, phone }, { customer, custPhone });
}

/** What tells whose khata a bill is for. */
export type NamedBuyer = Pick<Buyer, "custId" | "billTo" | "phone">;

/** Whose khata a bill is for: that of a `party`, of one `among` several, which only the user can tell, or of a new one. */
interface Debtor {
  party?: Contact;
  among: readonly Contact[];
}

const toldBy = (custId: string | undefined, partiesOf: Books["partiesOf"]) =>
  custId && custId !== NEW_CUSTOMER ? partiesOf({ custId }).at(0) : undefined;

/** The ten digits that stand in place of a name: some forms have no field for a number. */
const numberIn = (billTo: string) =>
  /\p{L}/u.test(billTo) || cleanPhone(billTo).length < 10 ? undefined : cleanPhone(billTo);

/** Tells whether the name and the number on a bill mean one party, several, or nobody who is known. */
export function whoOwes({ custId, billTo, phone }: NamedBuyer, partiesOf: Books["partiesOf"]): Debtor {
  const told = toldBy(custId, partiesOf);
  if (told) return { party: told, among: [] };
  const named = isNobody(billTo) ? [] : partiesOf({ customer: billTo });
  const reached = phoneKey(phone) ? partiesOf({ custPhone: phone }) : [];
  const exact = named.find((party) => reached.includes(party));
  if (exact || custId === NEW_CUSTOMER) return { party: exact, among: [] };

  const among = [...new Set([...named, ...reached, ...partiesOf({ custPhone: numberIn(billTo) })])];
  // A party that somebody told and that is deleted since has no heir.
  const isOne = among.length === 1 && !custId;
  const agrees =
    isNobody(billTo) || (named.length === 1 && isPartySale(named[0], { customer: billTo, custPhone: phone }));
  return isOne && agrees ? { party: among[0], among: [] } : { among };
}

/** What the answer of the user changes, a party or none that is known: the khata. On the paper stays what was typed. */
export function answeredBy({ party, billTo, phone, gstin, pay }: Buyer, debtor?: Contact): Partial<Buyer> {
  const typed = { billTo, pay, ...(phone && { phone }), ...(gstin && gstin !== party?.gstin && { gstin }) };
  if (!debtor) return { ...typed, custId: NEW_CUSTOMER };
  const { id: custId, name } = debtor;
  return nameKey(name) === nameKey(billTo) ? { ...typed, custId, party: debtor } : { billTo, custId };
}

/** Another number on a bill. If it cannot be that of the party whom the user has told, this one is in doubt again. */
export function numbered({ custId }: Buyer, phone: string, partiesOf: Books["partiesOf"]): Partial<Buyer> {
  const told = toldBy(custId, partiesOf);
  const isHis =
    !told ||
    (isPartySale(told, { customer: told.name, custPhone: phone }) &&
      partiesOf({ custPhone: phone }).every((party) => party === told));
  return { phone, custId: isHis ? custId : undefined };
}

/** Whether a party that owes so much has more on credit than the shop gives it. */
export const isOverLimit = ({ creditLimit }: Contact, due: number) =>
  Boolean(creditLimit) && round2(due) > creditLimit!;

/** The party whose name is typed, as the choice of it. The number and the GSTIN that are typed for it stay. */
function partyTyped(bill: Bought, partiesOf: Books["partiesOf"]): Partial<Buyer> | undefined {
  const { party } = whoOwes(bill, partiesOf);
  if (!party || nameKey(party.name) !== nameKey(bill.billTo)) return undefined;
  const { phone, gstin } = detailsFor(bill, bill.billTo);
  return { party, custId: bill.custId, ...(phone && { phone }), ...(gstin && { gstin }) };
}

/** A bill without prices, once the name or the number on it is typed: a party of that name is as good as picked. */
export function boughtByTyped<Bill extends Bought>(bill: Bill, partiesOf: Books["partiesOf"]): Bill {
  const typed = partyTyped(bill, partiesOf);
  return typed ? boughtBy(bill, typed) : withOwnDetails(bill);
}

/** The same for a bill with prices. */
export function soldToTyped<Bill extends SoldBill>(bill: Bill, partiesOf: Books["partiesOf"], goods: Goods): Bill {
  const typed = partyTyped(bill, partiesOf);
  return typed ? soldTo(bill, typed, goods) : withOwnDetails(bill);
}
