import { APP_NAME } from "@/base/config";
import { groupBy } from "@/base/lists";
import { assetCharges } from "@/store/assets/depreciation";
import { emptyPnl, finishPnl, indexInvoices, pnlAdd, type PnlTotals } from "@/store/gst/profit";
import type { JewellerySale } from "@/store/records/jewellery";
import type { Asset, Expense } from "@/store/records/money";
import type { CreditNote, Invoice, Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { hundredths, cellSum } from "./figures";
import { jewelleryOf, jewelleryPaid } from "./jewellerySheet";
import type { XlsxCell, XlsxSheet } from "./worksheet";

/** The records of a period. Each one counts, whatever its date: the caller has chosen them. */
export interface ReportInput {
  /** Names the period: "All time". */
  label: string;
  start: string;
  end: string;
  businessName: string;
  sales: Sale[];
  expenses: Expense[];
  invoices: Invoice[];
  /** Only to name what was sold. */
  products: Product[];
  creditNotes?: CreditNote[];
  assets?: Asset[];
  /** Without those that were cancelled. */
  jewellerySales?: JewellerySale[];
  /** Those of any date: a sale may be invoiced after the period, and with it learn its tax. */
  allInvoices?: Invoice[];
  /** For staff, whose records carry no costs: cost, profit and margin stay empty. */
  withoutCosts?: boolean;
}

/** The invoices that tell the tax of a sale which does not know it. */
export const taxSource = ({ allInvoices, invoices }: ReportInput) => indexInvoices(allInvoices ?? invoices);

/** The cell of a figure that rests on what the goods cost. */
export const costCell = ({ withoutCosts }: ReportInput, amount: number) =>
  withoutCosts ? undefined : hundredths(amount);

export const MODE_LABELS = new Map([
  ["cash", "Cash"],
  ["upi", "UPI"],
  ["credit", "Credit (Udhar)"],
]);

/** These only jewellery bills know. */
const JEWELLERY_MODES = [
  ["card", "Card"],
  ["bank", "Bank"],
] as const;

/** The first sheet of the report: profit and loss, then the money by payment mode and by kind of expense. */
export function summarySheet(report: ReportInput): XlsxSheet {
  const { label, start, end, businessName, sales, expenses } = report;
  const total = (records: readonly { amount: number }[]) => cellSum(records, (record) => record.amount);
  const head = [
    [`${APP_NAME} P&L report`, label],
    ["Business", businessName || "-"],
    ["Period", `${start} to ${end}`],
    [],
    ["Metric", "Amount (INR)"],
    ...profitAndLoss(report),
    ["Sales count", sales.length + (report.jewellerySales ?? []).length],
    ["Expense count", expenses.length],
    [],
  ];
  const billed = (mode: string) => total(sales.filter((sale) => sale.mode === mode)) + jewelleryPaid(report, mode);
  const modes = [...MODE_LABELS, ...JEWELLERY_MODES.filter(([mode]) => jewelleryPaid(report, mode) !== 0)];
  const byMode = [
    ["Revenue by payment mode"],
    ["Mode", "Amount (INR)"],
    ...modes.map(([mode, name]) => [name, hundredths(billed(mode))]),
    [],
  ];
  const byCategory = [...groupBy(expenses, (expense) => expense.category)]
    .map(([category, spent]) => [category, hundredths(total(spent))] as const)
    .sort(([, a], [, b]) => b - a);
  return {
    name: "Summary",
    headerRows: 4,
    boldRows: [head.length, head.length + byMode.length],
    rows: [...head, ...byMode, ["Expenses by category"], ["Category", "Amount (INR)"], ...byCategory],
  };
}

/** Not by `pnl`: it sees only the period's sales, and would take an earlier sale that is returned now for deleted. */
function totalsOf(report: ReportInput): PnlTotals {
  const { sales, creditNotes = [], expenses } = report;
  const totals = emptyPnl();
  const index = taxSource(report);
  for (const sale of sales) pnlAdd.sale(totals, sale, index);
  for (const note of creditNotes) pnlAdd.note(totals, note);
  for (const expense of expenses) pnlAdd.expense(totals, expense);
  return finishPnl(totals);
}

function profitAndLoss(report: ReportInput): XlsxCell[][] {
  const { cost, expense, stockBought, ...traded } = totalsOf(report);
  const atJewelleryCounter = (figure: "taxable" | "tax") =>
    cellSum(jewelleryOf(report), ({ totals }) => totals[figure]);
  const revenue = hundredths(traded.revenue + atJewelleryCounter("taxable"));
  const profit = hundredths(traded.profit + atJewelleryCounter("taxable"));
  const gst = hundredths(traded.gst + atJewelleryCounter("tax"));
  const { depreciation, gain, any: hasAssets } = assetCharges(report.assets ?? [], report.start, report.end);
  const net = hundredths(profit - depreciation + gain);
  const ofAssets = [
    ["Profit before depreciation", costCell(report, profit)],
    ["Depreciation (non-cash)", depreciation],
    ...(gain ? [["Profit/loss on asset sale", gain]] : []),
  ];
  return [
    ["Revenue", revenue],
    ["Stock cost", costCell(report, cost)],
    ["Gross profit", costCell(report, revenue - cost)],
    ["Expenses", expense],
    ...(hasAssets ? ofAssets : []),
    ["Net profit", costCell(report, net)],
    ["GST collected (not revenue)", gst],
    ["Stock bought via Expenses (not subtracted)", stockBought],
    ["Margin %", costCell(report, revenue > 0 ? (net / revenue) * 100 : 0)],
  ];
}
