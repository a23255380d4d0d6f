import { fmtDate } from "@/base/dates";
import { round2 } from "@/base/money";
import { searchFor } from "@/base/typed";
import { deriveSaleTotals, round3 } from "@/store/jewellery/totals";
import type { JewellerySale } from "@/store/records/jewellery";

export const STATUS_FILTERS = [
  { value: "all", label: "All" },
  { value: "unpaid", label: "Unpaid" },
  { value: "partial", label: "Partial" },
  { value: "paid", label: "Paid" },
] as const;
export type StatusFilter = (typeof STATUS_FILTERS)[number]["value"];

/** What was billed today, cancelled or not, and what all standing bills still owe. */
export function dayStats(sales: readonly JewellerySale[], today: string) {
  let [bills, billed, weight, due] = [0, 0, 0, 0];
  for (const sale of sales) {
    const totals = deriveSaleTotals(sale);
    if (sale.status !== "cancelled") due += totals.due;
    if (sale.date !== today) continue;
    bills++;
    billed += totals.invoiceTotal;
    weight += totals.netWt;
  }
  return { bills, billed: round2(billed), weight: round3(weight), due: round2(due) };
}

/** The bills of a status whose buyer or number holds the searched text. */
export function billsShown(sales: readonly JewellerySale[], status: StatusFilter, search: string): JewellerySale[] {
  const hasText = searchFor(search.trim());
  return sales.filter((sale) => (status === "all" || sale.status === status) && hasText(sale.customer, sale.invoiceNo));
}

/** When a bill was made. */
export const billTime = ({ date, time }: JewellerySale) => `${fmtDate(date)} ${time ?? ""}`.trim();
