import { faultIn, numberOf, type Typed } from "@/base/figures";
import { monthOf, type TypedMonth } from "@/base/months";
import { addDays } from "@/base/dates";
import type { Batch, Product } from "@/store/records/stock";
import { batchesOnShelf, byExpiry, isExpired, looseQty } from "@/store/stock/inventory";
import { fmtQty, precisionOf, roundQty } from "@/store/stock/units";

/** The batches with goods in them, by expiry; those without one come last. */
export function batchesByExpiry(product: Product, today: string): Batch[] {
  return batchesOnShelf(product, today)
    .filter((batch) => batch.qty > 0)
    .sort(byExpiry);
}

/** Whether goods have expired, or will within 30 days. */
export function expiryOf(batch: Batch, today: string): "expired" | "soon" | "fine" {
  if (isExpired(batch, today)) return "expired";
  return batch.exp && batch.exp <= addDays(today, 30).slice(0, 7) ? "soon" : "fine";
}

/** The batches once some of the stock without a batch was given one, or what stands in the way. */
export function tagBatch(
  product: Product,
  typed: { no: string; exp: TypedMonth; qty: Typed },
): { ok: true; batches: Batch[]; qty: number } | { ok: false; error: string } {
  const no = typed.no.trim();
  const precision = precisionOf(product);
  const qty = roundQty(numberOf(typed.qty), precision);
  const free = looseQty(product);
  if (!no) return { ok: false, error: "Type the batch no." };
  const fault = faultIn(typed);
  if (fault || !(qty > 0)) return { ok: false, error: fault || "Type how many." };
  if (qty > free) return { ok: false, error: `Only ${fmtQty(free, product)} has no batch.` };

  const batches = product.batches ?? [];
  const month = monthOf(typed.exp);
  const exp = month && { exp: month };
  const place = batches.findIndex((batch) => batch.no === no);
  if (place < 0) return { ok: true, qty, batches: [...batches, { no, ...exp, qty }] };
  const grown = { ...batches[place], ...exp, qty: roundQty(batches[place].qty + qty, precision) };
  return { ok: true, qty, batches: batches.with(place, grown) };
}
