import { type CsvCell, toCSV } from "@/base/csv";
import { inr, roundPaise } from "@/base/money";
import { noteCredit } from "@/store/parties/dues";
import type { ProfitReport } from "@/store/sales/profitReport";
import type { Translate } from "./statement";

/** The name of the report as a file. */
export const reportFileName = ({ period }: ProfitReport, ending: "csv" | "xlsx") =>
  `ravelkit-report-${period.start}-to-${period.end}.${ending}`;

/** The report for the accountant: its figures, then every record behind them. */
export function reportCsv(report: ProfitReport, t: Translate): string {
  const { assets } = report;
  const cost = (amount: number) => (report.cost === null ? null : roundPaise(amount));
  const ofAssets = [
    [t("as_rep_before"), report.beforeDepreciation],
    [t("as_rep_dep"), assets.depreciation],
    ...(assets.gain ? [[t("as_rep_gain"), assets.gain]] : []),
  ];
  return toCSV([
    [t("rep_pl"), report.period.label],
    [],
    [t("rep_metric"), t("rep_amount_inr")],
    [t("rep_revenue"), report.revenue],
    [t("rep_stock_cost"), report.cost],
    [t("rep_expenses"), report.expense],
    ...(assets.any ? ofAssets : []),
    [t("rep_net_profit"), report.netProfit],
    [],
    [t("rep_sales_detail")],
    [t("rep_date"), t("rep_customer"), t("rep_amount"), t("rep_cost"), t("rep_mode")],
    ...report.sales.map((sale) => [sale.date, sale.customer, sale.amount, cost(sale.cost), sale.mode]),
    ...report.notes.map((note) => [
      note.date,
      `${note.customer} (return ${note.no})`,
      -noteCredit(note),
      cost(-(note.cost || 0)),
      (note.refund ?? 0) > 0 ? `refund ${note.refundMode || "cash"}` : "credit",
    ]),
    [],
    [t("rep_expense_detail")],
    [t("rep_date"), t("rep_category"), t("rep_amount"), t("rep_note")],
    ...report.expenses.map(({ date, category, amount, note }) => [date, category, amount, note]),
    ...jewelleryRows(report),
  ]);
}

function jewelleryRows({ jewellery }: ProfitReport): CsvCell[][] {
  if (jewellery.length === 0) return [];
  return [
    [],
    ["Jewellery Sales Detail"],
    ["Date", "Bill No", "Customer", "Gross wt (g)", "Net wt (g)", "Total (₹)", "Paid (₹)", "Due (₹)"],
    ...jewellery.map(({ sale, totals }) => {
      const { grossWt, netWt, invoiceTotal, paid, due } = totals;
      return [sale.date, sale.invoiceNo, sale.customer, grossWt, netWt, invoiceTotal, paid, due];
    }),
  ];
}

/** The report as a message. */
export function reportText({ period, revenue, cost, expense, netProfit }: ProfitReport): string {
  const figures = { Revenue: revenue, "Stock cost": cost, Expenses: expense, "Net profit": netProfit };
  const lines = Object.entries(figures).map(([name, amount]) =>
    amount === null ? `${name}:` : `${name}: ${inr(amount)}`,
  );
  return [`P&L ${period.label}`, ...lines].join("\n");
}
