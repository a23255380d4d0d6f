import { markOf, uid } from "@/base/ids";
import { byText, changeWhere } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { oncePer } from "@/base/remembered";
import { trimmed } from "@/base/unknown";
import type { Books } from "../books/createBooks";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import { findParty, isNobody, nameKey, type Named, phoneKey } from "./matching";
import { changeOwners, type PartyBooks, withOwners } from "./owners";

const DETAILS = [
  "phone",
  "email",
  "gstin",
  "address",
  "priceTier",
  "creditLimit",
  "creditDays",
  "extraDiscount",
  "openingBalance",
  "salesmanId",
  "beat",
  "visitDay",
] as const;

export const isFilled = (value: unknown) => value !== undefined && value !== null && value !== "";

/** How much is known about a party; of two copies the fuller one is worth keeping. */
export function partyDetail(party: Contact): number {
  return DETAILS.filter((field) => isFilled(party[field]) && !(field === "priceTier" && party[field] === "retail"))
    .length;
}

/** Parties that were entered more than once, each group with the best copy first. */
export function duplicateParties(parties: readonly Contact[], salesOf: Books["salesOf"] = () => []): Contact[][] {
  const phones = new Set(parties.map(({ phone }) => phoneKey(phone)).filter(Boolean));
  // A number that another party has stands only on the bills of whoever gave it.
  const given = (party: Contact) => salesOf(party).find((sale) => phones.has(phoneKey(sale.custPhone)));
  const numberOf = oncePer((party: Contact) => phoneKey(party.phone) || phoneKey(given(party)?.custPhone));
  const groups: Contact[][] = [];
  // Looking up the groups by phone and name keeps thousands of parties quick; the first group that fits wins.
  const known = new Map<string, Set<number>>();
  for (const party of parties) {
    const [phone, name] = [phoneKey(party.phone), nameKey(party.name)];
    const keys = [phone && `phone ${phone}`, name && `name ${name}`].filter(Boolean);
    const candidates = keys.flatMap((key) => [...(known.get(key) ?? [])]).sort((a, b) => a - b);
    let place = candidates.find(
      (index) =>
        groups[index].some((other) => isSameParty(party, other)) &&
        // Two of one name and different phones are two people, also where a third copy has no phone.
        !groups[index].some((other) => numberOf(party) && numberOf(other) && numberOf(other) !== numberOf(party)),
    );
    if (place === undefined) place = groups.push([]) - 1;
    groups[place].push(party);
    for (const key of keys) known.set(key, (known.get(key) ?? new Set()).add(place));
  }
  return groups.filter((group) => group.length > 1).map((group) => group.sort(bestFirst));
}

function isSameParty(a: Contact, b: Contact): boolean {
  const [phoneA, phoneB] = [phoneKey(a.phone), phoneKey(b.phone)];
  if (phoneA && phoneB) return phoneA === phoneB && (phoneA.length === 10 || sameName(a, b));
  return sameName(a, b);
}

const sameName = (a: Contact, b: Contact) => nameKey(a.name) !== "" && nameKey(a.name) === nameKey(b.name);

const bestFirst = (a: Contact, b: Contact) =>
  partyDetail(b) - partyDetail(a) || byText(a.createdDate ?? "", b.createdDate ?? "");

/** Joins two copies of a party into the kept one. */
export function mergeParty(kept: Contact, other: Contact): Contact {
  const { id: _id, createdDate: _since, ...details } = other;
  const missing = Object.entries(details).filter(
    ([field, value]) => isFilled(value) && !isFilled(kept[field as keyof Contact]),
  );
  const contact: Contact = { ...kept, ...Object.fromEntries(missing) };

  if (other.openingBalance) {
    contact.openingBalance = roundPaise((kept.openingBalance || 0) + other.openingBalance);
  }
  if (other.openingPayments?.length) {
    // Two devices that merged the same parties can leave one receipt with both.
    const own = kept.openingPayments ?? [];
    contact.openingPayments = [
      ...own,
      ...other.openingPayments.filter(({ id }) => !own.some((each) => each.id === id)),
    ];
  }
  if (kept.remindedAt && other.remindedAt && other.remindedAt > kept.remindedAt) contact.remindedAt = other.remindedAt;
  if (kept.tags || other.tags) contact.tags = joinTags(kept.tags, other.tags);
  if (kept.notes && other.notes && kept.notes !== other.notes) contact.notes = `${kept.notes}\n${other.notes}`;
  return contact;
}

/** The books after a copy of a party was joined into the kept one, which has all its bills, orders and links then. */
export function withoutCopy(books: PartyBooks & Pick<BusinessDocument, "orderLinks">, kept: Contact, copy: Contact) {
  const merged = mergeParty(kept, copy);
  return {
    ...changeOwners(withOwners(books), ({ custId }) => (custId === copy.id ? kept.id : custId)),
    contacts: books.contacts.filter((party) => party !== copy).map((party) => (party === kept ? merged : party)),
    orderLinks: changeWhere(
      books.orderLinks,
      (link) => link.partyId === copy.id,
      (link) => ({ ...link, partyId: kept.id }),
    ),
  };
}

function joinTags(...tags: (string | undefined)[]): string {
  const all = tags.flatMap((text) => (text ?? "").split(",")).map((tag) => tag.trim());
  return [...new Set(all.filter(Boolean))].join(", ");
}

/** Parties for the buyers on bills that no party stands for yet. */
export function newPartiesFrom(
  parties: readonly Contact[],
  sales: readonly (Named & { custEmail?: string; date: string })[],
): Omit<Contact, "id">[] {
  const named = sales.filter((sale) => !sale.custId && !isNobody(sale.customer));
  // The usual case, one new bill of a known party, is not worth a table of all.
  if (named.length <= 1 && named.every((sale) => findParty(parties, sale.customer ?? "", sale.custPhone))) return [];

  const known = knownParties();
  parties.forEach(known.add);
  const found: Omit<Contact, "id">[] = [];
  for (const sale of named) {
    if (known.has(sale)) continue;

    // What is no text is none: one bill that somebody has tampered with must not keep the vault shut.
    const party = {
      name: trimmed(sale.customer),
      phone: trimmed(sale.custPhone),
      email: trimmed(sale.custEmail),
      tags: "",
      notes: "",
      createdDate: sale.date,
    };
    known.add(party);
    found.push(party);
  }
  return found;
}

/** The id of a mere buyer. */
export const buyerId = ({ name, phone }: Partial<Contact>) => `con_${markOf(phoneKey(phone) || nameKey(name))}`;

/**
 * Gives new parties their ids. That of a mere buyer follows from phone or name: two devices may bill him before they hear of
 * each other, and each of two parties would owe both bills.
 */
export function partyIds({ contacts, deletedRecords }: Pick<BusinessDocument, "contacts" | "deletedRecords">) {
  const taken = new Set([...contacts, ...deletedRecords].map(({ id }) => id));
  return (party: Partial<Contact>): string => {
    const { tags, notes, openingBalance } = party;
    const wanted = buyerId(party);
    // Whoever had it may go by another name since; and what somebody has written of a party is not to meet with another's.
    const id = tags || notes || openingBalance || taken.has(wanted) ? uid("con") : wanted;
    taken.add(id);
    return id;
  };
}

/** Answers whether any of many parties owns a bill, by the same rule as `isPartySale`, without asking each. */
function knownParties() {
  const phones = new Set<string>();
  const names = new Set<string>();
  const namesWithoutPhone = new Set<string>();
  return {
    add(party: Pick<Contact, "name" | "phone">) {
      const phone = phoneKey(party.phone);
      if (phone) phones.add(phone);
      else namesWithoutPhone.add(nameKey(party.name));
      names.add(nameKey(party.name));
    },
    has(sale: Named): boolean {
      const phone = phoneKey(sale.custPhone);
      const name = nameKey(sale.customer);
      return phone ? phones.has(phone) || (name !== "" && namesWithoutPhone.has(name)) : name !== "" && names.has(name);
    },
  };
}
