import { byText } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { phoneFinder } from "@/base/phones";
import type { Books } from "@/store/books/createBooks";
import { type Collection, collectionOf } from "@/store/parties/collections";
import { buyerOn, goneDebtors } from "@/store/parties/goneDebtors";
import { nameKey, partyFinder } from "@/store/parties/matching";
import { isInScope } from "@/store/parties/salesmanScope";
import type { JewellerySale } from "@/store/records/jewellery";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import { jewelleryDues } from "../jewelleryBills";

/** A line of the khata's list: a party, what it owes and by when. */
export interface KhataRow extends Collection {
  party: Contact;
  /** Not so for a buyer on credit who is gone from the register, or was never in it and so has no id. */
  saved: boolean;
  /** All that it owes: its due here, and what it still has to pay at the jewellery counter. */
  owed: number;
}

interface Parties {
  contacts: readonly Contact[];
  sales: readonly Sale[];
  jewellerySales?: readonly JewellerySale[];
  /** The salesman who sees his own parties only. */
  scope?: string;
}

/** Everybody who has a khata, the one who owes most first. */
export function khataRows(parties: Parties, books: Books, today: string): KhataRow[] {
  const { contacts, sales, jewellerySales = [], scope } = parties;
  const gone = scope ? [] : goneDebtors(parties);
  const atCounter = jewelleryDues([...contacts, ...gone], jewellerySales);
  const rowOf = (party: Contact, saved: boolean): KhataRow => {
    const due = books.due(party);
    const unpaid = due > 0 ? books.unpaidOf(party) : [];
    const owed = roundPaise(due + (atCounter.get(party.id) ?? 0));
    return { ...collectionOf(party, unpaid, today), party, due, owed, saved };
  };
  const saved = contacts.filter((party) => isInScope(party, scope)).map((party) => rowOf(party, true));
  const others = scope ? [] : [...gone, ...unsavedBuyers(contacts, sales)].map((party) => rowOf(party, false));
  return [...saved, ...others.filter((row) => row.owed > 0)].sort((a, b) => b.owed - a.owed);
}

/** One party for each name that bought on credit and is not saved, as its newest such bill has it. */
function unsavedBuyers(contacts: readonly Contact[], sales: readonly Sale[]): Contact[] {
  const partyOf = partyFinder(contacts);
  const buyers = new Map<string, Contact>();
  for (const sale of sales) {
    const { mode, custId, customer: name } = sale;
    if (mode !== "credit" || custId || !name || name === "Walk-in" || partyOf(sale) || buyers.has(nameKey(name)))
      continue;
    buyers.set(nameKey(name), buyerOn(sale));
  }
  return [...buyers.values()];
}

/** What is to be paid at the jewellery counter. */
export const jewelleryDue = ({ owed, due }: KhataRow) => roundPaise(owed - due);

/** Tells the lines apart, also those without an id. */
export const rowKey = ({ party }: KhataRow) => party.id || `unsaved ${party.name}`;

/** The lines whose name or phone holds a text. */
export function findRows(rows: readonly KhataRow[], search: string): readonly KhataRow[] {
  const wanted = nameKey(search);
  if (!wanted) return rows;
  const hasPhone = phoneFinder(wanted);
  return rows.filter(({ party }) => nameKey(party.name).includes(wanted) || hasPhone(party.phone));
}

/** Those who are late or have to pay within a week, the longest late first. */
export function toCollect(rows: readonly KhataRow[]): KhataRow[] {
  return rows
    .filter((row) => row.overdue + row.dueToday + row.dueWeek > 0)
    .sort((a, b) => b.lateDays - a.lateDays || byText(a.nextDue ?? "", b.nextDue ?? "") || b.due - a.due);
}

/** One figure of all lines together. */
export const totalOf = (rows: readonly KhataRow[], figure: "owed" | "overdue" | "dueToday") =>
  roundPaise(rows.reduce((sum, row) => sum + row[figure], 0));
