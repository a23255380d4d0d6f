import { inr, inrRate } from "@/base/money";
import { dotted, inOneLine } from "@/base/dotted";
import type { LineTotals } from "@/store/gst/gst";
import type { Batch, Product } from "@/store/records/stock";
import type { InvoiceItem, TaxType } from "@/store/records/sales";
import { byExpiry, isExpired } from "@/store/stock/inventory";
import { holdsStock } from "@/store/stock/stockMoves";
import { packOf, UNIT_BY_ID, UNITS } from "@/store/stock/units";
import type { LinePricing } from "./pricing";

/** What a line is counted in: "box of 12". What is weighed or measured is no pack, however its item is counted by now. */
export function packingText({ unit = "", packSize = 1 }: Pick<InvoiceItem, "unit" | "packSize">): string {
  const isPack = packSize > 1 && (UNIT_BY_ID[unit]?.group ?? "count") === "count";
  return isPack ? `${unit} of ${packSize}` : unit;
}

/** A line in one sentence. */
export function lineSummary(line: InvoiceItem): string {
  if (line.grossWt || line.metal) return jewellerySummary(line);
  const { qty, rate, free, batch, discount, discPct, gstRate, unit, packSize } = line;
  return dotted([
    `${qty} × ${inrRate(rate)}`,
    free && "free",
    batch && `Batch ${batch}`,
    discount && `−${inr(discount)} off${discPct ? ` (${discPct}%)` : ""}`,
    `${gstRate}% GST`,
    unit && packingText({ unit, packSize }),
  ]);
}

function jewellerySummary(line: InvoiceItem): string {
  const { qty, metal, purity, grossWt, netWt, metalRate, makingCharge, gstRate } = line;
  return dotted([
    metal,
    purity,
    qty !== 1 && `${qty} pcs`,
    `Gross: ${grossWt ?? 0}g`,
    netWt !== undefined && `Net: ${netWt}g`,
    metalRate !== undefined && `Rate/g: ${inr(metalRate)}`,
    makingCharge !== undefined && `Making: ${inr(makingCharge)}`,
    `${gstRate}% GST`,
  ]);
}

/** The tax of a line, as its split has it. */
export function taxTexts({ cgst, sgst, igst }: LineTotals, taxType: TaxType): string[] {
  return taxType === "igst" ? [`IGST ${inr(igst)}`] : [`CGST ${inr(cgst)} +`, `SGST ${inr(sgst)}`];
}

/** Whether a line names goods that are no item of the shop. */
export const movesNoStock = ({ productId, name }: InvoiceItem, { byId, isJewellery }: LinePricing) =>
  !byId.has(productId) && name.trim() !== "" && !isJewellery;

/** What stands behind the quantity of a line: "box", "pcs". */
export const countedIn = ({ unit = "" }: Pick<InvoiceItem, "unit">) => UNIT_BY_ID[unit]?.short ?? (unit || "pcs");

/** What a free-goods line gives: "12 pcs free". */
export const schemeText = (line: Pick<InvoiceItem, "qty" | "unit">) => `${line.qty} ${countedIn(line)} free`;

/** Whether a line can be counted only in its item's own unit or pack: stock knows no other. */
export const hasOwnUnits = (item: Product | undefined): item is Product =>
  item !== undefined && (holdsStock(item) || packOf(item) !== undefined);

/** How a line counts its item: in its own unit, in its pack, or as it was booked, before the item got another unit. */
export function packingOf(item: Product, { packSize }: Pick<InvoiceItem, "packSize">): "own" | "pack" | "booked" {
  if (!packSize) return "own";
  return packOf(item)?.size === packSize ? "pack" : "booked";
}

/** The ways in which a line may be counted: its item's own unit and pack, or any unit for an item not in stock. */
export function unitOptions(
  item?: Product,
  line: Pick<InvoiceItem, "unit" | "packSize"> = {},
): { value: string; label: string }[] {
  if (!hasOwnUnits(item))
    return [{ value: "", label: "—" }, ...UNITS.map(({ id, short }) => ({ value: id, label: short }))];
  const own = { value: "own", label: UNIT_BY_ID[item.unit ?? ""]?.short ?? "pcs" };
  const shortOf = (unit = "") => UNIT_BY_ID[unit]?.short ?? unit;
  const pack = packOf(item);
  return [
    own,
    ...(pack ? [{ value: "pack", label: `${shortOf(pack.unit)} of ${pack.size}` }] : []),
    ...(packingOf(item, line) === "booked" ? [{ value: "booked", label: shortOf(line.unit) }] : []),
  ];
}

/** The batches to sell from, the one that expires first leading; the chosen one stays even when it is sold out. */
export function batchOptions(
  batches: readonly Batch[] = [],
  chosen: string | undefined,
  today: string,
): { value: string; label: string }[] {
  const offered = batches.filter(({ qty, no }) => qty > 0 || no === chosen).sort(byExpiry);
  return [
    { value: "", label: "Auto: earliest expiry first" },
    ...offered.map((batch) => ({
      value: batch.no,
      label: inOneLine(
        batch.no,
        batch.exp && `exp ${batch.exp}`,
        `${batch.qty} left`,
        isExpired(batch, today) && "EXPIRED",
      ),
    })),
  ];
}
