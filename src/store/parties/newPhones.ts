import { changeEach, indexById } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { JewellerySale } from "../records/jewellery";
import type { Contact } from "../records/parties";
import type { Slice } from "../slice";
import {
  changeBuyers,
  type Follow,
  isPartySale,
  linkedPartyFinder,
  type Named,
  partyFinder,
  phoneKey,
} from "./matching";

export type Khata = Pick<BusinessDocument, "contacts" | "sales" | "salesOrders">;
type AllBills = Khata & Pick<BusinessDocument, "jewellerySales">;

/** Gives records of the `changed` parties the phones that these have now, but for those that carry one of the `others`. */
export function follower(
  changed: readonly Contact[],
  now: ReadonlyMap<string, Contact>,
  others: readonly Contact[],
): Follow {
  const formerOwner = partyFinder(changed);
  const theirPhones = new Set(others.map((party) => phoneKey(party.phone)));
  return (record) => {
    const owner = formerOwner(record);
    const party = owner && now.get(owner.id);
    return !party || theirPhones.has(phoneKey(record.custPhone)) ? record : ownedBy(party, record);
  };
}

/** A bill or an order that is found by what the party goes by now. */
export function ownedBy<T extends Named>(party: Contact, record: T): T {
  if (isPartySale(party, record)) return record;
  return phoneKey(party.phone) ? { ...record, custPhone: party.phone } : { ...record, customer: party.name };
}

/** A bill or an order with as little changed as makes `ownerOf` find the party. */
export function givenTo<T extends Named>(party: Contact, record: T, ownerOf: (record: Named) => unknown): T {
  const exact = { ...record, customer: party.name, custPhone: party.phone };
  // The last always is: or, where there are two parties of one name and phone, in the khata of the other.
  return [record, ownedBy(party, record)].find((each) => ownerOf(each) === party) ?? exact;
}

/**
 * Jewellery bills after a change of the parties: as they keep the buyer's name and phone as printed, one that another party
 * would have now is linked to its own, or to the `heir` of that.
 */
export function linkedAsBefore(
  bills: JewellerySale[],
  before: readonly Contact[],
  contacts: readonly Contact[],
  heir = (id: string) => id,
): JewellerySale[] {
  if (bills.length === 0) return bills;
  const now = indexById(contacts);
  const [formerOwner, owner] = [linkedPartyFinder(before), linkedPartyFinder(contacts)];
  return changeEach(bills, (bill) => {
    const former = formerOwner(bill);
    const custId = former && heir(former);
    const stays = !custId || !now.has(custId) || (custId === former && custId === owner(bill));
    return stays ? bill : { ...bill, custId };
  });
}

/** The parties, as they were `before`, that have another phone now. */
export const withOtherPhone = (before: readonly Contact[], now: ReadonlyMap<string, Contact>) =>
  before.filter((old) => {
    const party = now.get(old.id);
    return party && party.phone !== old.phone;
  });

/**
 * The books with changed or new parties. Each bill and order stays with its party: where another one would have it now, it
 * takes the phone of its own, and the name too if need be.
 */
export function withParties(books: AllBills, contacts: Contact[]): AllBills {
  const { contacts: before, sales, salesOrders, jewellerySales } = books;
  const [former, now] = [indexById(before), indexById(contacts)];
  const changed = contacts.filter(({ id, name, phone }) => {
    const old = former.get(id);
    return name !== old?.name || phone !== old.phone;
  });
  if (changed.length === 0) return { contacts, sales, salesOrders, jewellerySales };
  // No other bills can change hands.
  const fitting = partyFinder([...changed, ...changed.flatMap(({ id }) => former.get(id) ?? [])]);
  const [formerOwner, owner] = [partyFinder(before), partyFinder(contacts)];
  const follow: Follow = (record) => {
    const party = fitting(record) && now.get(formerOwner(record)?.id ?? "");
    return party ? givenTo(party, record, owner) : record;
  };
  return {
    contacts,
    sales: changeBuyers(sales, follow),
    salesOrders: changeBuyers(salesOrders, follow),
    jewellerySales: linkedAsBefore(jewellerySales, before, contacts),
  };
}

/** Adds parties, and leaves the others their bills: a namesake may be the older one by the date of its first bill. */
export function addParties({ get, set, books }: Pick<Slice, "get" | "set" | "books">, parties: Contact[]): void {
  const { contacts: before, sales, salesOrders, jewellerySales } = get();
  const contacts = [...parties, ...before];
  set({ contacts });
  const formerOwner = partyFinder(before);
  const mayOwn = partyFinder(parties);
  const mayMove = (record: Named) => mayOwn(record) !== undefined && formerOwner(record) !== undefined;
  if (
    parties.some((party) => books.salesOf(party).some(formerOwner)) ||
    sales.some(({ beforeInvoice }) => beforeInvoice && mayOwn(beforeInvoice)) ||
    salesOrders.some(mayMove) ||
    jewellerySales.some(mayMove)
  )
    set((state) => withParties({ ...state, contacts: before }, contacts));
}
