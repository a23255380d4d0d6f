import { byText, groupBy, indexById } from "@/base/lists";
import { bookValue, depBetween, localToday } from "@/store/assets/depreciation";
import { invoiceTotals } from "@/store/gst/gst";
import { isStockExpense, noteNet, saleNet, saleProfit, type TaxIndex } from "@/store/gst/profit";
import type { Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { lineNets } from "@/store/sales/lineNets";
import type { ProfitReport } from "@/store/sales/profitReport";
import { countsToday } from "@/store/stock/units";
import { ASSET_HEADS, assetCells } from "./assetSheets";
import { figure, hundredths, cellSum } from "./figures";
import { jewellerySheets } from "./jewellerySheet";
import type { ReportInput } from "./reportInput";
import { costCell, MODE_LABELS, summarySheet } from "./reportSummary";
import type { XlsxSheet } from "./worksheet";

/** The profit and loss of a period, and the records behind it. */
export function reportSheets(input: ReportInput): XlsxSheet[] {
  const { report, taxes } = input;
  return [
    summarySheet(input),
    dailySheet(report, taxes),
    salesSheet(report, taxes),
    expensesSheet(report),
    productsSheet(input, taxes),
    invoicesSheet(report),
    ...jewellerySheets(report),
    ...(report.assets.any ? [assetsSheet(input)] : []),
  ];
}

function dailySheet(report: ProfitReport, taxes: TaxIndex): XlsxSheet {
  const { sales, notes, expenses, jewellery } = report;
  const entries: { date: string; revenue?: number; cost?: number; spent?: number; bills?: number }[] = [
    ...sales.map((sale) => ({ date: sale.date, revenue: saleNet(sale, taxes), cost: sale.cost, bills: 1 })),
    ...jewellery.map(({ sale, totals }) => ({ date: sale.date, revenue: totals.taxable, bills: 1 })),
    ...notes.map((note) => ({ date: note.date, revenue: -noteNet(note), cost: -note.cost })),
    ...expenses.filter((expense) => !isStockExpense(expense)).map(({ date, amount }) => ({ date, spent: amount })),
  ];
  const rows = [...groupBy(entries, (entry) => entry.date)]
    .sort(([a], [b]) => byText(a, b))
    .map(([date, day]) => {
      const sum = (field: keyof (typeof day)[number]) => cellSum(day, (entry) => entry[field]);
      const [revenue, cost, spent] = [sum("revenue"), sum("cost"), sum("spent")];
      const profit = costCell(report, revenue - cost - spent);
      return [date, hundredths(revenue), costCell(report, cost), hundredths(spent), profit, sum("bills")];
    });
  return { name: "Daily", rows: [["Date", "Revenue", "Stock cost", "Expenses", "Net profit", "Sales"], ...rows] };
}

const quantityOf = ({ lines, qty }: Sale) => (lines?.length ? cellSum(lines, (line) => line.qty) : (qty ?? 1));

function salesSheet(report: ProfitReport, taxes: TaxIndex): XlsxSheet {
  const rows = report.sales.map((sale) => [
    sale.date,
    sale.time,
    sale.customer || "Walk-in",
    quantityOf(sale),
    hundredths(sale.amount),
    costCell(report, sale.cost),
    costCell(report, saleProfit(sale, taxes)),
    MODE_LABELS.get(sale.mode) ?? sale.mode,
    sale.note,
  ]);
  const heads = ["Date", "Time", "Customer", "Qty", "Amount", "Stock cost", "Profit", "Payment mode", "Note"];
  return { name: "Sales", rows: [heads, ...rows] };
}

function expensesSheet({ expenses }: ProfitReport): XlsxSheet {
  const rows = expenses.map(({ date, category, amount, note }) => [date, category, hundredths(amount), note]);
  return { name: "Expenses", rows: [["Date", "Category", "Amount (INR)", "Note"], ...rows] };
}

/** What one sale sold of each product, in its unit of today. A sale without lines is one product. */
function goodsOf(
  sale: Sale,
  taxes: TaxIndex,
  items: ReadonlyMap<string, Product>,
): { key: string; qty: number; revenue: number; cost: number }[] {
  const { lines, productId = "", customer, cost } = sale;
  if (!lines?.length) {
    const qty = quantityOf(sale) * countsToday(items.get(productId), {});
    return [{ key: productId || customer || "Unnamed", qty, revenue: saleNet(sale, taxes), cost }];
  }
  const nets = lineNets(sale, taxes);
  return lines.map((line, at) => ({
    key: line.productId || line.name,
    qty: figure(line.qty) * countsToday(items.get(line.productId ?? ""), line),
    revenue: nets[at],
    cost: figure(line.cost) * figure(line.qty),
  }));
}

function productsSheet({ report, products }: ReportInput, taxes: TaxIndex): XlsxSheet {
  const items = indexById(products);
  const rows = [
    ...groupBy(
      report.sales.flatMap((sale) => goodsOf(sale, taxes, items)),
      (goods) => goods.key,
    ),
  ]
    .map(([key, sold]) => {
      const sum = (field: "qty" | "revenue" | "cost") => cellSum(sold, (goods) => goods[field]);
      const [revenue, cost] = [sum("revenue"), sum("cost")];
      return [
        items.get(key)?.name ?? key,
        sum("qty"),
        hundredths(revenue),
        costCell(report, cost),
        costCell(report, revenue - cost),
      ] as const;
    })
    .sort(([, , a], [, , b]) => b - a);
  return { name: "Products", rows: [["Product / service", "Qty sold", "Revenue", "Stock cost", "Profit"], ...rows] };
}

function invoicesSheet({ invoices }: ProfitReport): XlsxSheet {
  const rows = invoices.map((invoice) => {
    const { no, date, billTo, billGstin } = invoice;
    const { taxable, cgst, sgst, igst, total } = invoiceTotals(invoice);
    return [no, date, billTo, billGstin, taxable, hundredths(cgst + sgst + igst), total];
  });
  const heads = ["Invoice no", "Date", "Party", "Party GSTIN", "Taxable", "Tax", "Total"];
  return { name: "Invoices", rows: [heads, ...rows] };
}

function assetsSheet({ register, start, end }: ReportInput): XlsxSheet {
  const today = localToday();
  const rows = register.map((asset) => [
    ...assetCells(asset),
    depBetween(asset, start, end < today ? end : today),
    bookValue(asset, end),
    asset.status,
  ]);
  const heads = [...ASSET_HEADS, "Depreciation in period", `Book value on ${end}`, "Status"];
  return { name: "Assets", rows: [heads, ...rows] };
}
