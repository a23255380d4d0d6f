import type { ProfitReport } from "@/store/sales/profitReport";
import type { XlsxSheet } from "./worksheet";

/** The jewellery bills of a period; no sheet when there are none. */
export function jewellerySheets({ jewellery }: ProfitReport): XlsxSheet[] {
  const rows = jewellery.map(({ sale, totals }) => {
    const { grossWt, netWt, taxable, invoiceTotal, paid, due } = totals;
    return [sale.date, sale.invoiceNo, sale.customer, grossWt, netWt, taxable, invoiceTotal, paid, due];
  });
  const heads = ["Date", "Bill No", "Customer", "Gross wt (g)", "Net wt (g)", "Taxable", "Total", "Paid", "Due"];
  return rows.length > 0 ? [{ name: "Jewellery", rows: [heads, ...rows] }] : [];
}
