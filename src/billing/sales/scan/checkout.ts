import { round2 } from "@/base/money";
import { findParty, isNobody, partyWithPhone, WALK_IN } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import type { NewSale } from "@/store/sales/saleActions";
import type { SaleMode } from "../SaleModeChoice";
import { type Cart, cartTotal, piecePrice, piecesOf } from "./cart";

/** Who buys, as typed; each may be blank. */
export interface Buyer {
  name: string;
  phone: string;
  email: string;
}

/** All that is known of a sale besides its goods. */
export interface Checkout extends Buyer {
  date: string;
  time: string;
  mode: SaleMode;
  /** Counts for a credit sale only. */
  isPaid: boolean;
  /** The buyer has the name of a party, and is another customer. */
  isNamesake?: boolean;
}

/** What a buyer goes by: his name, else his phone or e-mail; empty for a walk-in. */
export const nameOf = ({ name, phone, email }: Buyer) =>
  (isNobody(name) ? "" : name.trim()) || phone.trim() || email.trim().toLowerCase();

/** What a cart sells, in pieces. */
export const soldLines = (cart: Cart) =>
  cart.map((line) => ({
    ...(line.item && { productId: line.item.id }),
    name: line.item ? line.name : line.name.trim(),
    qty: piecesOf(line),
    price: piecePrice(line),
    cost: line.item?.cost ?? 0,
  }));

/** The sale of a cart. */
export function saleOf(cart: Cart, checkout: Checkout): NewSale {
  const { date, time, phone, email, mode, isPaid } = checkout;
  const lines = soldLines(cart);
  const productId = cart.find((line) => line.item)?.item?.id;
  return {
    date,
    time,
    customer: nameOf(checkout) || WALK_IN,
    ...(phone.trim() && { custPhone: phone.trim() }),
    ...(email.trim() && { custEmail: email.trim() }),
    ...(productId && { productId }),
    lines,
    qty: lines.reduce((sum, line) => sum + line.qty, 0),
    amount: cartTotal(cart),
    cost: round2(lines.reduce((sum, line) => sum + line.qty * line.cost, 0)),
    mode,
    collected: mode !== "credit" || isPaid,
  };
}

/** The party that a buyer is, with its blanks filled in; without an `id` it is a new one. */
export function partyOf(contacts: readonly Contact[], buyer: Buyer): Buyer & { id?: string } {
  const phone = buyer.phone.trim();
  const email = buyer.email.trim().toLowerCase();
  const name = nameOf(buyer);
  const known =
    // Before the one with the e-mail, which would get a phone that another party has.
    partyWithPhone(contacts, phone) ??
    contacts.find((party) => email && party.email?.toLowerCase() === email) ??
    // Whoever the khata gives this bill to: beside a second party, it would be owed twice.
    findParty(contacts, name, phone);
  if (!known) return { name, phone, email };
  const own = (text: string | undefined) => text?.trim() && text;
  return {
    id: known.id,
    name: own(known.name) || name,
    phone: own(known.phone) || phone,
    email: own(known.email) || email,
  };
}

/** The buyer as his bill names him. By an e-mail alone no khata would find it, so there it names his party. */
export const billedBuyer = (typed: Buyer, { name, phone }: Buyer): Buyer =>
  isNobody(typed.name) && !typed.phone.trim() ? { ...typed, name, phone } : typed;
