import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { joined } from "@/base/dotted";
import { packingText } from "../lines/lineTexts";
import { inr, inrRate } from "@/base/money";
import type { DebitNote } from "@/store/records/parties";
import type { CreditNote, InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { lineFactor, measuredThen, roundQty, unitShort } from "@/store/stock/units";

/** How a line stood on its bill: "₹120 / box of 12 + 18% GST · Batch A7". */
export function billedAs({ rate, unit, packSize, gstRate, batch }: InvoiceItem): string {
  const packing = unit && ` / ${packingText({ unit, packSize })}`;
  return joined("", inrRate(rate), packing, gstRate && ` + ${gstRate}% GST`, batch && ` · Batch ${batch}`);
}

/** So many packs of a line in pieces: "60 pcs". Empty where the line counts no packs. */
export function inPieces(line: InvoiceItem, qty: number, item?: Product): string {
  const pack = lineFactor(line);
  return pack === 1 ? "" : `${roundQty(qty * pack, 4)} ${item ? unitShort(measuredThen(item, line)) : "pcs"}`;
}

/** The second line of a note in its list: "17 Jul 2026 · 2 items · ₹300 refunded (UPI)". */
export function noteFacts({ date, items, refund = 0, refundMode }: CreditNote | DebitNote, refundWord: string): string {
  const facts = `${fmtDate(date)} · ${counted(items.length, "item")}`;
  return refund > 0 ? `${facts} · ${inr(refund)} ${refundWord} (${(refundMode || "cash").toUpperCase()})` : facts;
}
