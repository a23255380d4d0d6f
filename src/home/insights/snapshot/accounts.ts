import { daysBetween } from "@/base/dates";
import { sumOf } from "@/base/lists";
import type { Books } from "@/store/books/createBooks";
import { saleProfit, taxIndex } from "@/store/gst/profit";
import { ageing } from "@/store/parties/collections";
import { openingDue } from "@/store/parties/dues";
import { goneDebtors } from "@/store/parties/goneDebtors";
import type { BusinessDocument } from "@/store/records/document";
import type { Sale } from "@/store/records/sales";
import { lastDate, oldestFirst, topBy, whole } from "../figures";
import { ageingDays, byBuyer } from "../trade";

/** The ten who bought the most on some sales. */
export function bestCustomers(state: BusinessDocument, sales: readonly Sale[]) {
  const invoices = taxIndex(state);
  const rows = byBuyer(sales, state.contacts).map(({ name, own }) => ({
    name,
    sales: whole(sumOf(own, (sale) => sale.amount)),
    profit: whole(sumOf(own, (sale) => saleProfit(sale, invoices))),
    bills: own.length,
  }));
  return topBy(rows, (row) => row.sales, 10);
}

/** What the parties owe. The ageing also holds the bills of buyers who are no saved party. */
export function udharToCollect(state: BusinessDocument, books: Books, today: string) {
  const { contacts, sales } = state;
  const parties = [...contacts, ...goneDebtors(state)];
  const debtors = parties.map((party) => ({ party, due: whole(books.due(party)) })).filter(({ due }) => due > 0);
  const top = topBy(debtors, ({ due }) => due, 15).map(({ party, due }) => {
    const open = oldestFirst(books.unpaidOf(party));
    return {
      name: party.name,
      due,
      oldestBillDays: open.length > 0 ? daysBetween(open[0].date, today) : 0,
      creditLimit: party.creditLimit || undefined,
      lastPaid: lastDate([...open.flatMap((sale) => sale.payments ?? []), ...(party.openingPayments ?? [])]),
    };
  });
  const overLimit = debtors.filter(({ party, due }) => party.creditLimit && due > party.creditLimit);
  return {
    total: sumOf(debtors, ({ due }) => due),
    parties: debtors.length,
    ageingDays: ageingDays(ageing(sales, today, sumOf(contacts, openingDue))),
    top,
    overCreditLimit: overLimit.slice(0, 10).map(({ party }) => party.name),
  };
}

/** What the business owes its suppliers. */
export function owedToSuppliers({ suppliers }: BusinessDocument, books: Books) {
  const rows = suppliers
    .map((supplier) => ({ name: supplier.name, due: whole(books.supplierLedger(supplier).at(-1)?.balance ?? 0) }))
    .filter(({ due }) => due > 0);
  return { total: sumOf(rows, ({ due }) => due), top: topBy(rows, ({ due }) => due, 10) };
}
