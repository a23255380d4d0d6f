import { APP_NAME } from "@/base/config";
import { groupBy } from "@/base/lists";
import { paymentModes, type ProfitReport } from "@/store/sales/profitReport";
import { hundredths, cellSum } from "./figures";
import type { ReportInput } from "./reportInput";
import type { XlsxCell, XlsxSheet } from "./worksheet";

/** The cell of a figure that rests on what the goods cost. Staff, whose records carry no costs, get an empty one. */
export const costCell = ({ cost }: ProfitReport, amount: number | null) =>
  cost === null ? undefined : hundredths(amount);

const UDHAR = "Credit (Udhar)";

export const MODE_LABELS = new Map([
  ["cash", "Cash"],
  ["upi", "UPI"],
  ["credit", UDHAR],
]);

/** The first sheet of the report: profit and loss, then the money by payment mode and by kind of expense. */
export function summarySheet({ report, start, end, businessName }: ReportInput): XlsxSheet {
  const { sales, expenses, jewellery } = report;
  const head = [
    [`${APP_NAME} P&L report`, report.period.label],
    ["Business", businessName || "-"],
    ["Period", `${start} to ${end}`],
    [],
    ["Metric", "Amount (INR)"],
    ...profitAndLoss(report),
    ["Sales count", sales.length + jewellery.length],
    ["Expense count", expenses.length],
    [],
  ];
  const byMode = [
    ["Revenue by payment mode"],
    ["Mode", "Amount (INR)"],
    ...paymentModes(report).map(({ label, value }) => [label === "Udhar" ? UDHAR : label, value]),
    [],
  ];
  const byCategory = [...groupBy(expenses, (expense) => expense.category)]
    .map(([category, spent]) => [category, hundredths(cellSum(spent, ({ amount }) => amount))] as const)
    .sort(([, a], [, b]) => b - a);
  return {
    name: "Summary",
    headerRows: 4,
    boldRows: [head.length, head.length + byMode.length],
    rows: [...head, ...byMode, ["Expenses by category"], ["Category", "Amount (INR)"], ...byCategory],
  };
}

function profitAndLoss(report: ProfitReport): XlsxCell[][] {
  const { revenue, cost, grossProfit, expense, beforeDepreciation, assets, netProfit, gst, stockBought } = report;
  const { depreciation, gain } = assets;
  const ofAssets = [
    ["Profit before depreciation", costCell(report, beforeDepreciation)],
    ["Depreciation (non-cash)", depreciation],
    ...(gain ? [["Profit/loss on asset sale", gain]] : []),
  ];
  return [
    ["Revenue", revenue],
    ["Stock cost", costCell(report, cost)],
    ["Gross profit", costCell(report, grossProfit)],
    ["Expenses", expense],
    ...(assets.any ? ofAssets : []),
    ["Net profit", costCell(report, netProfit)],
    ["GST collected (not revenue)", gst],
    ["Stock bought via Expenses (not subtracted)", stockBought],
    ["Margin %", costCell(report, revenue > 0 ? ((netProfit ?? 0) / revenue) * 100 : 0)],
  ];
}
