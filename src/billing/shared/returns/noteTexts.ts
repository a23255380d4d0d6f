import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import type { DebitNote } from "@/store/records/parties";
import type { CreditNote, InvoiceItem } from "@/store/records/sales";

/** How a line stood on its bill: "₹120 / box of 12 + 18% GST · Batch A7". */
export function billedAs({ rate, unit, packSize, gstRate, batch }: InvoiceItem): string {
  const packing = unit && ` / ${unit}${packSize ? ` of ${packSize}` : ""}`;
  return [inr(rate), packing, gstRate && ` + ${gstRate}% GST`, batch && ` · Batch ${batch}`].filter(Boolean).join("");
}

/** The second line of a note in its list: "17 Jul 2026 · 2 items · ₹300 refunded (UPI)". */
export function noteFacts({ date, items, refund = 0, refundMode }: CreditNote | DebitNote, refundWord: string): string {
  const facts = `${fmtDate(date)} · ${counted(items.length, "item")}`;
  return refund > 0 ? `${facts} · ${inr(refund)} ${refundWord} (${(refundMode || "cash").toUpperCase()})` : facts;
}
