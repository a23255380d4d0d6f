import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import type { Watch194QRow } from "@/compliance/shared/tds";
import type { PurchaseBill } from "@/store/records/parties";
import type { Godown } from "@/store/records/stock";

/** The second line of a bill in the list. */
export function billFacts({ date, items, godownId, paidNow, paidMode }: PurchaseBill, godowns: readonly Godown[]) {
  return inOneLine(
    fmtDate(date),
    counted(items.length, "item"),
    godownId && `into ${godowns.find(({ id }) => id === godownId)?.name ?? "godown"}`,
    paidNow && `paid ${inr(paidNow)}${paidMode ? ` by ${paidMode.toUpperCase()}` : ""}`,
  );
}

/** Warns that a year's purchases from one supplier are near or over the limit of section 194Q. */
export function notice194Q({ supplier, value, over, tds, deducted }: Watch194QRow): string {
  const [standing, due] =
    over > 0
      ? [`${inr(over)} over`, `: ${inr(tds)} for the year, ${inr(deducted)} deducted so far`]
      : ["close to", " once it crosses ₹50 lakh"];
  return (
    `Purchases from ${supplier} this year: ${inr(value)} before GST, ${standing} ₹50 lakh. ` +
    `If your turnover last year was above ₹10 crore, 194Q TDS of 0.1% applies${due}.`
  );
}
