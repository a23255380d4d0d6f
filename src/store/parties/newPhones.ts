import { indexById } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { changeBuyers, type Follow, isPartySale, type Named, partyFinder, phoneKey } from "./matching";

export type Khata = Pick<BusinessDocument, "contacts" | "sales" | "salesOrders">;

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

/** The parties, as they were `before`, that have another phone now. */
export const withOtherPhone = (before: readonly Contact[], now: ReadonlyMap<string, Contact>) =>
  before.filter((old) => {
    const party = now.get(old.id);
    return party && party.phone !== old.phone;
  });

/**
 * The books with changed parties. Bills and orders are found by phone, so they take their party's new one, but for those
 * that carry the phone of another party.
 */
export function withParties({ contacts: before, sales, salesOrders }: Khata, contacts: Contact[]): Khata {
  const now = indexById(contacts);
  const changed = withOtherPhone(before, now);
  if (changed.length === 0) return { contacts, sales, salesOrders };
  const follow = follower(changed, now, contacts);
  return { contacts, sales: changeBuyers(sales, follow), salesOrders: changeBuyers(salesOrders, follow) };
}
