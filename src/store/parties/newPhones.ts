import { indexById } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { changeBuyers, isPartySale, type Named, partyFinder, phoneKey } from "./matching";

type Khata = Pick<BusinessDocument, "contacts" | "sales" | "salesOrders">;

/**
 * The books with changed parties. Bills and orders are found by phone, so they take their party's new one, but for those
 * that carry the phone of another party.
 */
export function withParties({ contacts: before, sales, salesOrders }: Khata, contacts: Contact[]): Khata {
  const now = indexById(contacts);
  const changed = before.filter((old) => {
    const party = now.get(old.id);
    return party && party.phone !== old.phone;
  });
  if (changed.length === 0) return { contacts, sales, salesOrders };

  const formerOwner = partyFinder(changed);
  const phonesInUse = new Set(contacts.map((party) => phoneKey(party.phone)));
  function follow<T extends Named>(record: T): T {
    const owner = formerOwner(record);
    const party = owner && now.get(owner.id);
    if (!party || isPartySale(party, record) || phonesInUse.has(phoneKey(record.custPhone))) return record;
    return phoneKey(party.phone) ? { ...record, custPhone: party.phone } : { ...record, customer: party.name };
  }
  return { contacts, sales: changeBuyers(sales, follow), salesOrders: changeBuyers(salesOrders, follow) };
}
