import { round3 } from "@/store/jewellery/totals";
import type { InvoiceItem } from "@/store/records/sales";
import { typedOver, withoutUnread } from "./draftLine";

/** The numbers of a jewellery line from which the rate of one piece follows. */
export type JewelleryNumber =
  "grossWt" | "stoneWt" | "netWt" | "metalRate" | "wastagePct" | "makingCharge" | "stoneValue";

/** Halves go up, also those that binary fractions leave a hair short. */
const wholeRupees = (amount: number) => Math.round(Number(amount.toFixed(6)));

/** The line with a field set, or without that field. */
function withField<Name extends keyof InvoiceItem>(
  line: InvoiceItem,
  name: Name,
  value: InvoiceItem[Name] | undefined,
) {
  const changed = { ...line, [name]: value };
  if (value === undefined) delete changed[name];
  return changed;
}

/** Types a weight, a rate or a charge, or empties it. Net weight, wastage and the rate of the piece follow. */
export function weighed(before: InvoiceItem, field: JewelleryNumber, figure: number | undefined): InvoiceItem {
  let line = withField(before, field, figure);
  if (field === "grossWt" || field === "stoneWt") {
    const net = round3(Math.max(0, (line.grossWt ?? 0) - (line.stoneWt ?? 0)));
    line = withField(
      withoutUnread(line, "netWt"),
      "netWt",
      field === "grossWt" && figure === undefined ? undefined : net,
    );
  }

  const { grossWt, netWt, metalRate = 0, wastagePct = 0, makingCharge = 0, stoneValue = 0 } = line;
  const metalWt = netWt ?? grossWt ?? 0;
  // Wastage is figured on the whole piece, stones included.
  const byPercent = ((grossWt ?? metalWt) * metalRate * wastagePct) / 100;
  const isCharge = field === "makingCharge" || field === "stoneValue";
  const followsPercent = !isCharge && (wastagePct > 0 || field === "wastagePct");
  const wastage = followsPercent ? byPercent : (line.wastageValue ?? byPercent);
  if (followsPercent) line = withField(line, "wastageValue", wholeRupees(wastage) || undefined);

  const rate = wholeRupees(metalWt * metalRate + wastage + makingCharge + stoneValue);
  if (!(rate > 0)) return line;
  // What has a price is not free.
  const { free: _, ...charged } = withoutUnread(line, "rate");
  return typedOver(charged, { rate });
}
