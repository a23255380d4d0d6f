import { changeEach, differences, indexById } from "@/base/lists";
import { mergedPartyIn } from "../records/deletedRecords";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { changeBuyers, isPartySale, nameKey, type Named, partyFinder, phoneKey } from "./matching";

type Bills = Pick<BusinessDocument, "sales" | "salesOrders" | "jewellerySales">;
type Books = Bills & Pick<BusinessDocument, "contacts" | "deletedRecords">;

/** Finds the party that has taken over another one, also by way of a third. One that is still there is its own. */
export function holderFinder({ contacts, deletedRecords }: Pick<Books, "contacts" | "deletedRecords">) {
  const parties = indexById(contacts);
  const gone = indexById(deletedRecords.flatMap((note) => mergedPartyIn(note) ?? []));
  return function holderOf(id = "", passed: string[] = []): Contact | undefined {
    if (parties.has(id) || passed.includes(id)) return parties.get(id);
    return holderOf(gone.get(id)?.mergedInto, [...passed, id]);
  };
}

/**
 * After a merge into the books `before`: all bills, those of merged parties given to whoever has taken these over. Another
 * device may have billed such a party without knowing, or have merged it into a different one. Null when none changes.
 */
export function billsOfMerged(before: Books, books: Books): Bills | null {
  const { contacts, deletedRecords, sales, salesOrders, jewellerySales } = books;
  const merged = deletedRecords.flatMap((note) => mergedPartyIn(note) ?? []);
  if (merged.length === 0) return null;
  const holderOf = holderFinder(books);
  const [partyOf, mergedOf] = [partyFinder(contacts), partyFinder(merged)];
  const former = indexById(before.contacts);
  const hasLostPhone = ({ id, phone }: Contact) => !phoneKey(phone) && phoneKey(former.get(id)?.phone) !== "";
  const phonelessOf = partyFinder(contacts.filter(hasLostPhone));
  const hasNewMerges = differences(before.deletedRecords, deletedRecords).come.some(mergedPartyIn);

  function follow<T extends Named>(bill: T): T {
    const party = mergedOf(bill);
    const holder = party && holderOf(party.id);
    if (!holder) return bill;
    if (!partyOf(bill)) return { ...bill, customer: holder.name, custPhone: holder.phone || bill.custPhone };
    // A merge that came too late had given Asha the phone of Gupta, and the user billed her under it meanwhile.
    const isOthers = nameKey(bill.customer) !== nameKey(party.name) && phonelessOf(bill) && isPartySale(holder, bill);
    return isOthers ? { ...bill, custPhone: "" } : bill;
  }

  /** Old bills are looked into only after a new merge of parties. */
  function changed<T>(was: T[], now: T[], change: (bills: T[]) => T[]): T[] {
    const bills = hasNewMerges ? now : differences(was, now).come;
    const next = change(bills);
    if (next === bills) return now;
    const changes = new Map(bills.map((bill, at) => [bill, next[at]]));
    return changeEach(now, (bill) => changes.get(bill) ?? bill);
  }

  const bills: Bills = {
    sales: changed(before.sales, sales, (bills) => changeBuyers(bills, follow)),
    salesOrders: changed(before.salesOrders, salesOrders, (orders) => changeBuyers(orders, follow)),
    // These keep the buyer's name and phone as printed.
    jewellerySales: changed(before.jewellerySales, jewellerySales, (bills) =>
      changeEach(bills, (bill) => {
        const holder = holderOf(bill.custId);
        return holder && holder.id !== bill.custId ? { ...bill, custId: holder.id } : bill;
      }),
    ),
  };
  const isSame = (Object.keys(bills) as (keyof Bills)[]).every((list) => bills[list] === books[list]);
  return isSame ? null : bills;
}
