import { round2 } from "@/base/money";
import type { BizState } from "@/store/bizState";
import { isNobody, nameKey, partyWithPhone, WALK_IN } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import type { NewSale } from "@/store/sales/saleActions";
import { nameOf, partyNoted } from "../../shared/keepBuyer";
import { type Bought } from "../../shared/whoBuys";
import type { SaleMode } from "../SaleModeChoice";
import { type Cart, cartTotal, piecePrice, piecesOf } from "./cart";

/** All that is known of a sale besides its goods. */
export interface Checkout extends Bought {
  date: string;
  time: string;
  mode: SaleMode;
  /** Counts for a credit sale only. */
  isPaid: boolean;
}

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

/** The checkout as it tells whose khata it is for: where nothing else is typed, the e-mail says it. */
export function withDebtor(checkout: Checkout, contacts: readonly Contact[]): Checkout {
  const email = checkout.email.trim().toLowerCase();
  if (!email || checkout.custId || !isNobody(checkout.billTo) || partyWithPhone(contacts, checkout.phone))
    return checkout;
  const party = contacts.find((each) => each.email?.toLowerCase() === email);
  return party ? { ...checkout, custId: party.id } : checkout;
}

/** What a sale notes of its buyer's party, which learns the phone and the e-mail that it did not have. */
export function buyerKept(store: () => BizState, checkout: Checkout): { custId?: string } {
  const { contacts, crmUpdate } = store();
  const [phone, email] = [checkout.phone.trim(), checkout.email.trim().toLowerCase()];
  const noted = partyNoted(store, withDebtor(checkout, contacts), { email });
  const party = contacts.find(({ id }) => id === noted.custId);
  if (!party || !(isNobody(checkout.billTo) || nameKey(checkout.billTo) === nameKey(party.name))) return noted;
  const learnt = {
    ...(phone && !party.phone?.trim() && !partyWithPhone(contacts, phone) && { phone }),
    ...(email && !party.email?.trim() && { email }),
  };
  if (Object.keys(learnt).length > 0) crmUpdate("contacts", party.id, learnt);
  return noted;
}
