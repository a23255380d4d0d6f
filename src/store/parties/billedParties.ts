import { idOf } from "@/base/lists";
import { isOwed } from "../jewellery/cancelled";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { linkedPartyFinder } from "./matching";

type Books = Pick<BusinessDocument, "contacts" | "sales" | "jewellerySales">;

/**
 * After a merge into the books `before`: the parties whom another device has removed without knowing that they had bought on
 * credit. Else what they owe would stand in nobody's khata.
 */
export function billedParties({ contacts: before }: Pick<Books, "contacts">, books: Books): Contact[] {
  const { contacts, sales, jewellerySales } = books;
  if (before === contacts) return [];
  const here = new Set(contacts.map(idOf));
  const gone = before.filter(({ id }) => !here.has(id));
  if (gone.length === 0) return [];
  const [buyerOf, formerBuyerOf] = [linkedPartyFinder(contacts), linkedPartyFinder(gone)];
  const owed = [...sales.filter(({ mode }) => mode === "credit"), ...jewellerySales.filter(isOwed)];
  const billed = new Set(owed.flatMap((bill) => (buyerOf(bill) ? [] : formerBuyerOf(bill))));
  return gone.filter(({ id }) => billed.has(id));
}
