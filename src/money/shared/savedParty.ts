import { todayISO } from "@/base/dates";
import { goneDebtors } from "@/store/parties/goneDebtors";
import { findParty } from "@/store/parties/matching";
import { partyIds } from "@/store/parties/merge";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";

/**
 * The id of somebody in a list of parties. A buyer who is not in the register is saved now; one who is gone from it and owes
 * comes back under his id, and so has his bills again.
 */
export function ensureSavedParty(listed: Contact, patch: Partial<Contact> = {}): string {
  const state = useBiz.getState();
  const { contacts, crmAdd, crmUpdate } = state;
  const isHe = ({ id }: Contact) => id === listed.id;
  // A second tap can come before the list knows of the first.
  const known = listed.id ? contacts.find(isHe) : findParty(contacts, listed.name, listed.phone);
  if (known) {
    if (Object.keys(patch).length > 0) crmUpdate("contacts", known.id, patch);
    return known.id;
  }
  // Merged into another one a moment ago, he is not to come back.
  const buyer = listed.id ? goneDebtors(state).find(isHe) : listed;
  const id = listed.id || partyIds(state)(listed);
  if (buyer) crmAdd("contacts", { ...buyer, ...patch, id, createdDate: todayISO() });
  return id;
}
