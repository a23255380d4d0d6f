import { roundPaise } from "@/base/money";
import { phoneFinder } from "@/base/phones";
import { searchFor } from "@/base/typed";
import { openingDue, saleBalance } from "@/store/parties/dues";
import { partyFinder } from "@/store/parties/matching";
import type { JewellerySale } from "@/store/records/jewellery";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import { jewelleryBillsOf } from "../jewelleryBills";

/** What a party has bought, and all that it owes: its old udhar is no bill, but due as well. */
export interface CustomerSummary {
  contact: Contact;
  total: number;
  count: number;
  /** The date of its latest bill. */
  last: string;
  pending: number;
}

const byName = new Intl.Collator().compare;

/** Every party with its bills summed up, the best buyer first. A bill counts for one party alone. */
export function customerSummaries(
  parties: readonly Contact[],
  sales: readonly Sale[],
  jewellerySales: readonly JewellerySale[],
): CustomerSummary[] {
  const summaries = new Map(
    parties.map((contact) => [contact.id, { contact, total: 0, count: 0, last: "", pending: openingDue(contact) }]),
  );
  const buyerOf = partyFinder(parties);
  const add = (partyId: string | undefined, date: string, billed: number, unpaid: number) => {
    const summary = partyId && summaries.get(partyId);
    if (!summary) return;
    summary.total = roundPaise(summary.total + billed);
    summary.pending = roundPaise(summary.pending + unpaid);
    summary.count += 1;
    if (date > summary.last) summary.last = date;
  };

  // Udhar of a walk-in buyer is in the khata of the party whose phone he gave.
  const isNamed = ({ custId, customer, custPhone, mode }: Sale) =>
    custId || customer !== "Walk-in" || (mode === "credit" && custPhone);
  for (const sale of sales) if (isNamed(sale)) add(buyerOf(sale)?.id, sale.date, sale.amount, saleBalance(sale));
  for (const bill of jewelleryBillsOf(parties, jewellerySales)) add(bill.partyId, bill.date, bill.billed, bill.unpaid);
  return [...summaries.values()].sort((a, b) => b.total - a.total || byName(a.contact.name, b.contact.name));
}

/** The customers whose name, phone, tags or notes hold a text. */
export function findCustomers(summaries: readonly CustomerSummary[], search: string): readonly CustomerSummary[] {
  const wanted = search.trim();
  if (!wanted) return summaries;
  const hasPhone = phoneFinder(wanted);
  const hasText = searchFor(wanted);
  return summaries.filter(
    ({ contact: { name, phone, tags, notes } }) =>
      hasPhone(phone) || hasText([name, tags, notes].filter(Boolean).join(" ")),
  );
}

/** A party may go only while no money hangs on it: its old udhar and the receipts for that would go with it. */
export const canDelete = ({ contact, count }: CustomerSummary): boolean =>
  count === 0 && !contact.openingBalance && !contact.openingPayments?.length;
