import { indexById } from "@/base/lists";
import { round2 } from "@/base/money";
import { saleNet, type TaxIndex } from "@/store/gst/profit";
import type { Sale, SaleLine } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { lineNets } from "@/store/sales/lineNets";
import { countsToday } from "@/store/stock/units";
import { amountsBy } from "../shared/amountsBy";

/** What was billed, GST included, by the way it was paid. */
export function modeBreakdown(sales: readonly Sale[]) {
  return amountsBy(sales, ({ mode }) => mode.charAt(0).toUpperCase() + mode.slice(1));
}

export interface TopProduct {
  /** None for what was sold without a name, or is no longer known. */
  name?: string;
  revenue: number;
  qty: number;
}

/** Everything that was sold, the best first, and what it brought in without GST. */
export function topProducts(sales: readonly Sale[], products: readonly Product[], taxes: TaxIndex): TopProduct[] {
  const items = indexById(products);
  const byProduct = new Map<string, TopProduct>();
  const byName = new Map<string, TopProduct>();

  function add(line: Pick<SaleLine, "productId" | "formerUnits"> & { name?: string }, revenue: number, qty: number) {
    const { productId, name = "" } = line;
    const item = items.get(productId ?? "");
    const [entries, key] = productId ? [byProduct, productId] : [byName, name.toLowerCase()];
    let entry = entries.get(key);
    if (!entry) entries.set(key, (entry = { name: item?.name, revenue: 0, qty: 0 }));
    entry.name ||= name || undefined;
    entry.revenue += revenue;
    entry.qty += qty * countsToday(item, line);
  }

  for (const sale of sales) {
    const { lines = [], productId, qty = 1 } = sale;
    const nets = lineNets(sale, taxes);
    if (nets.some((net) => net > 0)) for (const [at, line] of lines.entries()) add(line, nets[at], line.qty);
    else add({ productId }, saleNet(sale, taxes), qty);
  }

  return [...byProduct.values(), ...byName.values()]
    .map(({ name, revenue, qty }) => ({ name, revenue: round2(revenue), qty: Number(qty.toFixed(3)) }))
    .sort((a, b) => b.revenue - a.revenue);
}
