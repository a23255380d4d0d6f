import { priceLines } from "@/store/parties/pricing";
import type { Contact, PriceTier } from "@/store/records/parties";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { discounted, withoutGst } from "./lines/lineEdits";

/** The lines at a party's price list and extra discount; without a party, at retail prices. */
export function linesAtPricesOf(
  buyer: Contact | undefined,
  lines: readonly InvoiceItem[],
  { products, noGst }: { products: readonly Product[]; noGst: boolean },
): InvoiceItem[] {
  const priced = priceLines(lines, products, buyer?.priceTier ?? "retail", buyer?.extraDiscount);
  return noGst ? priced.map(withoutGst) : priced;
}

/** Lines at a new buyer's prices, but for the rates and discounts typed by hand: those differ from the former prices. */
export function keepingTyped(
  lines: readonly InvoiceItem[],
  former: readonly InvoiceItem[],
  wanted: readonly InvoiceItem[],
): InvoiceItem[] {
  return lines
    .filter((line) => !line.scheme)
    .map((line, place) => {
      const priced = line.rate === former[place].rate ? wanted[place] : { ...wanted[place], rate: line.rate };
      return line.discount && !line.discPct ? discounted(priced, line.discount) : priced;
    });
}

/** Whether a party's prices differ from anybody's, and so must leave the lines along with the party. */
export const hasOwnPrices = (party: Contact | undefined) =>
  (party?.priceTier ?? "retail") !== "retail" || Boolean(party?.extraDiscount);

/** The name of a price list: "Wholesale". */
export const tierName = (tier: PriceTier = "retail") => tier[0]!.toUpperCase() + tier.slice(1);
