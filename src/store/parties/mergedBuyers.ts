import { differences, indexById } from "@/base/lists";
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

/**
 * The records after a merge into the books `before`: those of merged parties note whoever has taken these over. Old ones are
 * looked at only when another merge of parties has come.
 */
export function withHeirs(before: OwnedRecords & Parties, books: OwnedRecords & Parties): Partial<OwnedRecords> {
  if (!books.deletedRecords.some(mergedPartyIn)) return {};
  const holderOf = holderFinder(books);
  const hasNewMerges = differences(before.deletedRecords, books.deletedRecords).come.some(mergedPartyIn);
  return changeOwners(
    books,
    ({ custId }) => holderOf(custId)?.id ?? custId,
    (records, list) => (hasNewMerges ? records : (differences<object>(before[list], records).come as typeof records)),
  );
}
