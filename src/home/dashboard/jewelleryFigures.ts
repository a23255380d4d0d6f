import { round2 } from "@/base/money";
import { billTotals } from "@/store/jewellery/billTotals";
import { round3 } from "@/store/jewellery/totals";
import type { JewellerySale } from "@/store/records/jewellery";

/** What was billed today and this month, cancelled or not, and what all standing bills still owe. */
export function jewelleryFigures(bills: readonly JewellerySale[], today: string) {
  const sum = (list: readonly JewellerySale[], field: keyof ReturnType<typeof billTotals>) =>
    list.reduce((total, bill) => total + billTotals(bill)[field], 0);
  const month = today.slice(0, 7);
  const ofMonth = bills.filter(({ date }) => date.startsWith(month));
  const ofToday = ofMonth.filter(({ date }) => date === today);
  const standing = bills.filter(({ status }) => status !== "cancelled" && status !== "returned");
  return {
    billsToday: ofToday.length,
    soldToday: round2(sum(ofToday, "invoiceTotal")),
    soldInMonth: round2(sum(ofMonth, "invoiceTotal")),
    weightInMonth: round3(sum(ofMonth, "netWt")),
    due: round2(sum(standing, "due")),
  };
}
