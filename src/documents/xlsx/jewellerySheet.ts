import { deriveSaleTotals, keptPayments } from "@/store/jewellery/totals";
import { cellSum } from "./figures";
import type { ReportInput } from "./reportSummary";
import type { XlsxSheet } from "./worksheet";

/** The jewellery bills of a report, each with what it came to. */
export const jewelleryOf = ({ jewellerySales = [] }: ReportInput) =>
  jewellerySales.map((sale) => ({ sale, totals: deriveSaleTotals(sale) }));

/** What was paid on the jewellery bills in one mode. What is still due counts as credit. */
export const jewelleryPaid = (report: ReportInput, mode: string): number =>
  cellSum(jewelleryOf(report), ({ sale, totals }) =>
    mode === "credit"
      ? totals.due
      : cellSum(keptPayments(sale), (payment) => (payment.mode.toLowerCase() === mode ? payment.amount : 0)),
  );

/** The jewellery bills of a period; no sheet when there are none. */
export function jewellerySheets(report: ReportInput): XlsxSheet[] {
  const rows = jewelleryOf(report).map(({ sale, totals }) => {
    const { grossWt, netWt, taxable, invoiceTotal, paid, due } = totals;
    return [sale.date, sale.invoiceNo, sale.customer, grossWt, netWt, taxable, invoiceTotal, paid, due];
  });
  const heads = ["Date", "Bill No", "Customer", "Gross wt (g)", "Net wt (g)", "Taxable", "Total", "Paid", "Due"];
  return rows.length > 0 ? [{ name: "Jewellery", rows: [heads, ...rows] }] : [];
}
