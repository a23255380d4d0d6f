import { taxIndex } from "@/store/gst/profit";
import type { BusinessDocument } from "@/store/records/document";
import { accountingEnd, type ProfitReport } from "@/store/sales/profitReport";

/** What the workbook of a report is written from. */
export type ReportInput = ReturnType<typeof reportInput>;

/** A report with what its workbook tells beside: the names of the goods, the assets, and the tax that sales got later. */
export const reportInput = (
  report: ProfitReport,
  books: Pick<BusinessDocument, "business" | "products" | "assets" | "invoices">,
) => ({
  report,
  start: report.period.start,
  end: accountingEnd(report.period),
  businessName: books.business.name,
  products: books.products,
  register: books.assets,
  taxes: taxIndex(books),
});
