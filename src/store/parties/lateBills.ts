import { changeEach, differences, indexById, type WithId } from "@/base/lists";
import type { AuditEntry } from "../records/activity";
import { type DeletedNote, mergedPartyIn } from "../records/deletedRecords";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { changeBuyer, type Follow, type Named, nameKey, phoneKey } from "./matching";
import { follower, type Khata, ownedBy, withOtherPhone } from "./newPhones";

type Bill = Named & WithId & { beforeInvoice?: Named };

const hasSameBuyer = (one: Named | undefined, other: Named) =>
  one?.customer === other.customer && one?.custPhone === other.custPhone;

/** Gives bills the phones that their parties got since `before`; nothing when none did. */
function followerSince(
  before: readonly Contact[],
  now: ReadonlyMap<string, Contact>,
  deletedRecords: readonly DeletedNote[],
): Follow | undefined {
  // Whose bills those with the phone of a merged party are, `billsOfMerged` tells.
  const merged = new Set<unknown>(deletedRecords.flatMap((note) => mergedPartyIn(note)?.phone || []));
  const changed = new Set(withOtherPhone(before, now).filter(({ phone }) => !merged.has(phone)));
  if (changed.size === 0) return undefined;
  const oldPhones = new Set([...changed].map((party) => phoneKey(party.phone)));
  // Whoever got an old phone since then has none of the bills that were made out to it before.
  const others = [
    ...before.filter((party) => !changed.has(party)),
    ...[...now.values()].filter((party) => !oldPhones.has(phoneKey(party.phone))),
  ];
  return follower([...changed], now, others);
}

/** The parties that had each phone until lately, as the activity log tells. */
function formerPhones(contacts: ReadonlyMap<string, Contact>, auditLogs: readonly AuditEntry[]) {
  const had = new Map<string, Contact[]>();
  for (const { entityId, diff } of auditLogs) {
    const change = diff?.phone;
    const old = change && typeof change === "object" ? change.old : undefined;
    const phone = typeof old === "string" && phoneKey(old);
    const party = phone && contacts.get(entityId);
    if (party) had.set(phone, [...(had.get(phone) ?? []), party]);
  }
  return had;
}

/**
 * The books after a merge into those `before`, in which parties also have the bills and orders that somebody made out to
 * their old phone, not knowing of the new one. `partiesOf` tells who has a bill now.
 */
export function withLateBills(
  before: Khata,
  {
    contacts,
    sales,
    salesOrders,
    auditLogs,
    deletedRecords,
  }: Khata & Pick<BusinessDocument, "auditLogs" | "deletedRecords">,
  partiesOf: (bill: Named) => readonly Contact[],
): Khata {
  const now = indexById(contacts);
  const follow = before.contacts === contacts ? undefined : followerSince(before.contacts, now, deletedRecords);
  const had = formerPhones(now, auditLogs);

  /** Bills that were the party's here until the merge brought its new phone. */
  function withOwn<T extends Bill>(was: T[], bills: T[]): T[] {
    if (!follow) return bills;
    const known = indexById(was);
    return changeEach(bills, (bill) => (hasSameBuyer(known.get(bill.id), bill) ? changeBuyer(bill, follow) : bill));
  }

  /**
   * Bills that the merge brought, made out to the name and the old phone of a party. Whoever made them will find this out
   * too, but may be away.
   */
  function withArrived<T extends Bill>(was: T[], bills: T[]): T[] {
    const found = new Map<T, Contact>();
    for (const bill of had.size > 0 ? differences(was, bills).come : []) {
      const isNamed = (party: Contact) => nameKey(party.name) === nameKey(bill.customer);
      const party = had.get(phoneKey(bill.custPhone))?.find(isNamed);
      if (party && !partiesOf(bill).some(isNamed)) found.set(bill, party);
    }
    if (found.size === 0) return bills;
    const known = indexById(was);
    return changeEach(bills, (bill) => {
      const party = found.get(bill);
      return party && !known.has(bill.id) ? ownedBy(party, bill) : bill;
    });
  }

  const late = <T extends Bill>(was: T[], bills: T[]) => withArrived(was, withOwn(was, bills));
  return { contacts, sales: late(before.sales, sales), salesOrders: late(before.salesOrders, salesOrders) };
}
