/*
 * Adds up a month of work for each salesman in two passes that fill the same rows. The first goes
 * through the parties and their ledger entries, the second through the orders and the bills made
 * from them. The first pass notes which bills it has counted for whom, and the second skips those,
 * so the passes must keep this order. Amounts are rounded once the sums are complete, just before
 * sorting.
 */
import { roundPaise } from "@/base/money";
import type { Books } from "@/store/books/createBooks";
import { entriesOfMonth } from "@/store/parties/ledger";
import { partyFinder } from "@/store/parties/matching";
import type { BusinessDocument } from "@/store/records/document";
import type { Sale } from "@/store/records/sales";
import { isOpenOrder, orderValue } from "@/store/sales/orders";

/** A salesman's month. Parties, due and pending orders are those of today. */
interface SalesmanRow {
  /** Empty for the orders that are nobody's. */
  id: string;
  parties: number;
  /**
   * Booked in the month, without the cancelled ones.
   */
  orders: number;
  orderValue: number;
  billed: number;
  /**
   * Payments less bounced ones, so it can fall below zero.
   */
  collected: number;
  due: number;
  /**
   * Open orders of any month.
   */
  pending: number;
}

type Records = Pick<BusinessDocument, "contacts" | "sales" | "salesOrders">;

const NOTHING = { parties: 0, orders: 0, orderValue: 0, billed: 0, collected: 0, due: 0, pending: 0 };

/** What each salesman has booked, billed and collected in a month such as "2026-07"; the best first. */
export function salesmenSummary({ contacts, sales, salesOrders }: Records, books: Books, month: string): SalesmanRow[] {
  const rows = new Map<string, SalesmanRow>();
  const rowOf = (id: string) => rows.get(id) ?? rows.set(id, { id, ...NOTHING }).get(id)!;
  const isInMonth = ({ date }: { date: string }) => date.startsWith(month);

  // A bill may reach a salesman through his party and through his order.
  const counted = new Set<string>();
  // The key joins salesman and bill: two salesmen can each be credited with one bill, but neither
  // twice.
  const markCounted = (row: SalesmanRow, saleId: string | undefined) => counted.add(`${row.id} ${saleId}`);
  const isCounted = (row: SalesmanRow, saleId: string) => counted.has(`${row.id} ${saleId}`);

  for (const party of contacts) {
    if (!party.salesmanId) continue;
    const row = rowOf(party.salesmanId);
    row.parties++;
    row.due += books.due(party);
    for (const { kind, debit = 0, credit = 0, saleId } of entriesOfMonth(party, books.salesOf(party), month)) {
      if (kind === "payment") row.collected += credit;
      if (kind === "bounce") row.collected -= debit;
      if (kind === "bill") {
        row.billed += debit;
        markCounted(row, saleId);
      }
    }
  }

  const partyOf = partyFinder(contacts);
  // Bills of other months are left out here, so an old order adds only what was billed in this
  // month.
  const salesByInvoice = new Map<string | undefined, Sale>(
    sales.filter(isInMonth).map((sale) => [sale.invoiceId, sale]),
  );
  for (const order of salesOrders) {
    // The salesman on the order goes before the party's own; an empty id falls through to the
    // party as well.
    const row = rowOf(order.salesmanId || partyOf(order)?.salesmanId || "");
    // Runs for orders of any month or status, since a cancelled order may have been billed in
    // part.
    for (const invoiceId of order.invoiceIds ?? []) {
      const sale = salesByInvoice.get(invoiceId);
      if (!sale || isCounted(row, sale.id)) continue;
      row.billed += sale.amount;
      markCounted(row, sale.id);
    }
    if (isInMonth(order) && order.status !== "cancelled") {
      row.orders++;
      // Free goods of a scheme add nothing to the value.
      row.orderValue += orderValue(order.items.filter((line) => !line.scheme));
    }
    if (isOpenOrder(order)) row.pending++;
  }

  // The row with the empty id goes last whatever it billed; the others go by billing, highest
  // first.
  return [...rows.values()].map(inPaise).sort((a, b) => Number(!a.id) - Number(!b.id) || b.billed - a.billed);
}

const inPaise = (row: SalesmanRow): SalesmanRow => ({
  ...row,
  orderValue: roundPaise(row.orderValue),
  billed: roundPaise(row.billed),
  collected: roundPaise(row.collected),
  due: roundPaise(row.due),
});
