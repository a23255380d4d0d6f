import { round2 } from "@/base/money";
import type { BillDraft } from "@/billing/shared/assistantDrafts";
import type { PurchaseDraft } from "@/stock/shared/purchaseDraft";
import { DEFAULT_GST, itemsTotal, showGstOnDocs } from "@/store/gst/gst";
import { priceFor, priceLines } from "@/store/parties/pricing";
import { buyingRate } from "@/store/purchases/unitCost";
import type { BusinessDocument } from "@/store/records/document";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { whole } from "../figures";
import { findByName, nameFinder } from "../findByName";
import { activeItems, lastPurchases, pieceRate } from "../trade";
import { type WrittenItem, parseItemText } from "./itemText";

export interface ExpenseDraft {
  amount: number;
  category: string;
  note?: string;
}

const LARGEST_EXPENSE = 100_000_000;

/** A bill for a party at its own rates, with its discount and free goods. A rate in the text is not used. */
export function billDraft(state: BusinessDocument, partyText: string, itemText: string): BillDraft {
  const { hit: party } = findByName(state.contacts, partyText);
  const tier = party?.priceTier || "retail";
  const hasGst = showGstOnDocs(state.business);
  const { lines, missing } = matchItems(state.products, itemText, (product, { qty }) => ({
    hsn: product.hsn ?? "",
    qty,
    rate: priceFor(product, tier, qty),
    gstRate: hasGst ? (product.gstRate ?? DEFAULT_GST) : 0,
  }));
  const items = priceLines(lines, state.products, tier, party?.extraDiscount);
  const name = party?.name ?? partyText.trim();
  return { party: name, partyId: party?.id, newParty: !party, items, missing, estTotal: estimate(items) };
}

/** A supplier's bill at the rates in the text, else at those last paid. */
export function purchaseDraft(state: BusinessDocument, supplierText: string, itemText: string): PurchaseDraft {
  const { hit: supplier } = findByName(state.suppliers, supplierText);
  const bought = lastPurchases(state.purchaseBills);
  const { lines: items, missing } = matchItems(state.products, itemText, (product, { qty, rate }) => {
    const last = bought.get(product.id)?.line;
    return {
      hsn: product.hsn ?? last?.hsn ?? "",
      qty,
      rate: rate ?? (last && pieceRate(last, product)) ?? buyingRate(product),
      gstRate: product.gstRate ?? last?.gstRate ?? DEFAULT_GST,
    };
  });
  const name = supplier?.name ?? supplierText.trim();
  return {
    supplier: name,
    supplierId: supplier?.id,
    newSupplier: !supplier,
    items,
    missing,
    estTotal: estimate(items),
  };
}

/** An expense as it would be saved; none when the amount cannot be right. */
export function expenseDraft(amountText: string, category = "", note = ""): ExpenseDraft | undefined {
  // The point of "Rs. 500" is no decimal point.
  const typed = Number(amountText.replace(/^\s*rs\./i, "").replace(/[^\d.]/g, ""));
  const amount = round2(typed);
  if (!(amount > 0) || typed > LARGEST_EXPENSE) return undefined;
  return { amount, category: category.trim().slice(0, 40) || "Other", note: note.trim().slice(0, 120) || undefined };
}

type Terms = Omit<InvoiceItem, "name">;

/** A line for each item that the catalogue knows, and the names of the others. */
function matchItems(
  products: readonly Product[],
  text: string,
  termsOf: (product: Product, item: WrittenItem) => Terms,
) {
  const find = nameFinder(activeItems(products));
  const lines: InvoiceItem[] = [];
  const missing: string[] = [];
  for (const item of parseItemText(text)) {
    const { hit } = find(item.name);
    if (hit) lines.push({ name: hit.name, ...termsOf(hit, item), productId: hit.id, unit: hit.unit || undefined });
    else missing.push(item.name);
  }
  return { lines, missing };
}

const estimate = (items: readonly InvoiceItem[]) => whole(itemsTotal(items, "cgst-sgst"));
