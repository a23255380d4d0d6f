import { nameKey } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";

/** A buyer whom nobody keeps in the register. */
export const WALK_IN = "Walk-in";

const SHOWN = 15;
const digitsOf = (text = "") => text.replace(/\D/g, "");

/** The first parties whose name, phone, GSTIN or address holds what was typed; all of them for an empty text. */
export function findCustomers(contacts: readonly Contact[], typed: string): Contact[] {
  const text = nameKey(typed);
  if (!text) return contacts.slice(0, SHOWN);
  const digits = digitsOf(text);
  const found: Contact[] = [];
  for (const contact of contacts) {
    if (found.length === SHOWN) break;
    const { name, phone, gstin, address } = contact;
    if (
      [name, gstin, address].some((field) => field?.toLowerCase().includes(text)) ||
      (digits && digitsOf(phone).includes(digits))
    )
      found.push(contact);
  }
  return found;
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
