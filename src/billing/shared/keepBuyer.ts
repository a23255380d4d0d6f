import { todayISO } from "@/base/dates";
import type { BizState } from "@/store/bizState";
import type { Books } from "@/store/books/createBooks";
import { isNobody, partiesIn } from "@/store/parties/matching";
import { holderFinder } from "@/store/parties/mergedBuyers";
import type { New } from "@/store/recordList";
import type { Contact } from "@/store/records/parties";
import { type Buyer, NEW_CUSTOMER, whoOwes } from "./whoBuys";

/** What a buyer goes by: his name, else his phone or e-mail; empty for a walk-in. */
export const nameOf = ({ billTo = "", phone = "", email = "" }: Partial<Buyer>) =>
  (isNobody(billTo) ? "" : billTo.trim()) || phone.trim() || email.trim().toLowerCase();

/** The party that a buyer becomes, as his bill has him. */
export function partyOn(buyer: Partial<Buyer>): New<Contact> {
  const { phone = "", email = "", address = "", gstin = "" } = buyer;
  const [ownAddress, ownGstin] = [address.trim(), gstin.trim().toUpperCase()];
  return {
    name: nameOf(buyer),
    phone: phone.trim(),
    email: email.trim(),
    tags: "",
    notes: "",
    createdDate: todayISO(),
    ...(ownGstin && { gstin: ownGstin }),
    ...(ownAddress && { address: ownAddress }),
  };
}

/** Puts a party into the register, and gives it as it is there. */
export function addParty(store: () => BizState, party: New<Contact>): Contact {
  const id = store().crmAdd("contacts", party);
  return store().contacts.find((added) => added.id === id)!;
}

/** `partiesOf` for an open form: another device may merge the party that the user has told. */
export const followingMerges =
  (store: () => BizState, partiesOf: Books["partiesOf"]): Books["partiesOf"] =>
  (buyer) => {
    const found = partiesOf(buyer);
    const heir = buyer.custId && found.length === 0 ? holderFinder(store())(buyer.custId) : undefined;
    return heir ? [heir] : found;
  };

/**
 * What the record of a bill notes of its buyer's party; nothing where the store is to find or make it. With `kept`, a buyer
 * whom nobody knows becomes a party here, with these details besides those on his bill.
 */
export function partyNoted(store: () => BizState, bill: Buyer, kept?: Partial<Contact>): { custId?: string } {
  const partiesOf = followingMerges(store, partiesIn(store().contacts));
  const onPaper = bill.party && partiesOf({ custId: bill.party.id }).at(0);
  const party = whoOwes(bill, partiesOf).party ?? onPaper;
  if (party) return { custId: party.id };
  const name = nameOf(bill);
  const isNew =
    bill.custId === NEW_CUSTOMER || (kept && partiesOf({ customer: name, custPhone: bill.phone }).length === 0);
  return name && isNew ? { custId: store().crmAdd("contacts", { ...partyOn(bill), ...kept }) } : {};
}
