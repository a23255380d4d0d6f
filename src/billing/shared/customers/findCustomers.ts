import { phoneFinder } from "@/base/phones";
import { nameKey } from "@/store/parties/matching";
import { firstMatches, hasName } from "@/store/parties/typedName";
import type { Contact } from "@/store/records/parties";

const SHOWN = 15;

/** The first parties whose name, phone, GSTIN or address holds what was typed; all of them for an empty text. */
export function findCustomers(contacts: readonly Contact[], typed: string): Contact[] {
  const text = nameKey(typed);
  if (!text) return contacts.filter(hasName).slice(0, SHOWN);
  // "Ram 98" is a name and the start of a phone.
  const hasPhone = phoneFinder(text.replace(/\p{L}/gu, ""));
  return firstMatches(
    contacts,
    text,
    SHOWN,
    (contact) =>
      hasName(contact) &&
      ([contact.name, contact.gstin, contact.address].some((field) => nameKey(field).includes(text)) ||
        hasPhone(contact.phone)),
  );
}

/** The names that several parties share, as `nameKey` writes them. */
export function sharedNames(contacts: readonly Contact[]): ReadonlySet<string> {
  const seen = new Set<string>();
  const shared = new Set<string>();
  for (const contact of contacts) {
    const name = nameKey(contact.name);
    if (name && seen.has(name)) shared.add(name);
    seen.add(name);
  }
  return shared;
}

/** What tells a party of a list from the others of its name: the phone, else the place. Else it is empty. */
export function partyMarks(contacts: readonly Contact[]): (party: Contact) => string {
  const shared = sharedNames(contacts);
  return ({ name, phone, address }) => (shared.has(nameKey(name)) && (phone || address)) || "";
}
