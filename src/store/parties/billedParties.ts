import { idOf } from "@/base/lists";
import { isOwed } from "../jewellery/cancelled";
import { mergedPartyIn } from "../records/deletedRecords";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { partyFinder } from "./matching";

type Books = Pick<BusinessDocument, "contacts" | "sales" | "jewellerySales" | "deletedRecords">;

/**
 * After a merge into the books `before`: the parties whom another device has removed without knowing that they had bought on
 * credit. Else what they owe would stand in nobody's khata. The old udhar of a merged one stays where the merge put it.
 */
export function billedParties({ contacts: before }: Pick<Books, "contacts">, books: Books): Contact[] {
  const { contacts, sales, jewellerySales, deletedRecords } = books;
  if (before === contacts) return [];
  const here = new Set(contacts.map(idOf));
  const gone = before.filter(({ id }) => !here.has(id));
  if (gone.length === 0) return [];
  const [buyerOf, formerBuyerOf] = [partyFinder(contacts), partyFinder(gone)];
  const owed = [...sales.filter(({ mode }) => mode === "credit"), ...jewellerySales.filter(isOwed)];
  const billed = new Set(owed.flatMap((bill) => (buyerOf(bill) ? [] : (formerBuyerOf(bill)?.id ?? []))));
  const merged = new Set(deletedRecords.flatMap((note) => mergedPartyIn(note)?.id ?? []));
  const withoutUdhar = ({ openingBalance: _, openingPayments: __, ...party }: Contact): Contact => party;
  return gone.filter(({ id }) => billed.has(id)).map((party) => (merged.has(party.id) ? withoutUdhar(party) : party));
}
