import { indexById } from "@/base/lists";
import { mergedPartyIn } from "../records/deletedRecords";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { changeOwners, type OwnedRecords } from "./owners";

type Parties = Pick<BusinessDocument, "contacts" | "deletedRecords">;

/** Finds the party that has taken over another one, also by way of a third. One that is still there is its own. */
export function holderFinder({ contacts, deletedRecords }: Parties) {
  const parties = indexById(contacts);
  const gone = indexById(deletedRecords.flatMap((note) => mergedPartyIn(note) ?? []));
  return function holderOf(id = "", passed: string[] = []): Contact | undefined {
    if (parties.has(id) || passed.includes(id)) return parties.get(id);
    return holderOf(gone.get(id)?.mergedInto, [...passed, id]);
  };
}

/** The records after a merge of the work of another device: those of merged parties note whoever has taken these over. */
export function withHeirs(books: OwnedRecords & Parties): Partial<OwnedRecords> {
  const merged = new Set(books.deletedRecords.flatMap((note) => mergedPartyIn(note)?.id ?? []));
  if (merged.size === 0) return {};
  const holderOf = holderFinder(books);
  return changeOwners(books, ({ custId }) => (custId && merged.has(custId) && holderOf(custId)?.id) || custId);
}
