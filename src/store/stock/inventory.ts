import { addDays } from "@/base/dates";
import { byText, changeEach, sumOf } from "@/base/lists";
import { nameKey } from "../parties/matching";
import type { InvoiceItem } from "../records/sales";
import type { Batch, Product } from "../records/stock";
import { type CountedThen, lineFactor, precisionOf, roundQty } from "./units";

type StockStatus = "out" | "low" | "ok";

/** Whether an item is out of stock or running low. Services are never short. */
export function stockStatus(product: Product): StockStatus {
  if (product.kind !== "product") return "ok";
  const stock = roundQty(product.stock, precisionOf(product));
  if (stock <= 0) return "out";
  return product.lowAt && product.lowAt > 0 && stock <= product.lowAt ? "low" : "ok";
}

const STATUS_KEYS = { out: "sh_out_of_stock", low: "sh_low_stock", ok: "sh_in_stock" } as const;

/** The stock status in the user's language. */
export function statusLabel(
  translate: (key: (typeof STATUS_KEYS)[StockStatus]) => string,
  status: StockStatus,
): string {
  return translate(STATUS_KEYS[status]);
}

/** Stock that lies in no batch. */
export function looseQty(product: Product): number {
  const inBatches = (product.batches ?? []).reduce((sum, batch) => sum + batch.qty, 0);
  return roundQty(product.stock - inBatches, precisionOf(product));
}

/** Goods can be sold until the end of their expiry month. */
export function isExpired(batch: Pick<Batch, "exp">, date: string): boolean {
  return Boolean(batch.exp) && batch.exp! < date.slice(0, 7);
}

/**
 * The batches as they lie on the shelf. No sale picks expired goods: where nothing else was left to sell, they have gone
 * from the total only. A stock below nothing tells no more.
 */
export function batchesOnShelf(product: Product, today: string): Batch[] {
  const { batches = [], stock } = product;
  let gone = stock < 0 ? 0 : -looseQty(product);
  if (gone <= 0) return batches;
  return batches.map((batch) => {
    const part = isExpired(batch, today) ? Math.min(batch.qty, gone) : 0;
    gone -= part;
    return part > 0 ? { ...batch, qty: roundQty(batch.qty - part, precisionOf(product)) } : batch;
  });
}

/** Puts batches in the order in which they are to be sold: the earliest expiry first, those without one last. */
export function byExpiry(a: Batch, b: Batch): number {
  return byText(a.exp || "9999", b.exp || "9999");
}

/** Stock in one godown; without an id, what lies in the main stock. */
export function stockIn(product: Product, godownId?: string): number {
  if (godownId) return product.stockAt?.[godownId] ?? 0;
  const elsewhere = Object.values(product.stockAt ?? {}).reduce((sum, qty) => sum + qty, 0);
  return roundQty(product.stock - elsewhere, precisionOf(product));
}

/** What an item earns, in rupees and per cent of its price. */
export function marginOf(product: Pick<Product, "price" | "cost">): { abs: number; pct: number } {
  const abs = (product.price || 0) - (product.cost || 0);
  return { abs, pct: product.price > 0 ? (abs / product.price) * 100 : 0 };
}

/** Whether an item is off the working list. */
export const isArchived = (product: Pick<Product, "status">) => product.status === "archived";

/**
 * Of the items that have a code, those that it means: an archived one only when no other has it. What comes back on the
 * shelf as a new item, at another price, still has the old barcode.
 */
export function meantByCode<T extends Pick<Product, "status">>(items: readonly T[]): readonly T[] {
  const active = items.filter((item) => !isArchived(item));
  return active.length > 0 ? active : items;
}

/** The category that an item is filed under; empty without one. */
export const categoryOf = (product: Product) => (product.category ?? "").trim();

/** The categories of the goods, by name. */
export function categoriesOf(products: readonly Product[]): string[] {
  const named = products.filter((product) => product.kind === "product").map(categoryOf);
  return [...new Set(named.filter(Boolean))].sort((a, b) => a.localeCompare(b));
}

interface ExpiringBatch {
  p: Product;
  b: Batch;
  expired: boolean;
}

/** Batches with goods that expire within some days or have expired, the earliest first. */
export function expiringBatches(products: readonly Product[], today: string, days = 30): ExpiringBatch[] {
  const limit = addDays(today, days).slice(0, 7);
  return products
    .filter((product) => product.batchTrack && !isArchived(product))
    .flatMap((p) => batchesOnShelf(p, today).map((b) => ({ p, b, expired: isExpired(b, today) })))
    .filter(({ b }) => b.qty > 0 && b.exp && b.exp <= limit)
    .sort((one, other) => byText(one.b.exp!, other.b.exp!));
}

export interface InventoryFilter {
  q: string;
  /** "all", or a category. */
  category: string;
  status: "all" | "archived" | StockStatus;
  sort: "recent" | "name" | "stock" | "value" | "margin";
}

export const DEFAULT_FILTER: InventoryFilter = { q: "", category: "all", status: "all", sort: "recent" };

const roundStock = (product: Product) => roundQty(product.stock, precisionOf(product));
const lastChange = (product: Product) => product.updatedDate || product.createdDate || "";

const SORTS: Record<InventoryFilter["sort"], (a: Product, b: Product) => number> = {
  recent: (a, b) => byText(lastChange(b), lastChange(a)),
  name: (a, b) => a.name.localeCompare(b.name),
  stock: (a, b) => roundStock(a) - roundStock(b),
  value: (a, b) => b.stock * (b.cost ?? 0) - a.stock * (a.cost ?? 0),
  margin: (a, b) => marginOf(b).pct - marginOf(a).pct,
};

/** The goods that match a filter, in its order. */
export function filterInventory(products: readonly Product[], filter: InventoryFilter): Product[] {
  const { category, status, sort } = filter;
  const query = nameKey(filter.q);
  const matches = (product: Product) =>
    product.kind === "product" &&
    isArchived(product) === (status === "archived") &&
    (category === "all" || categoryOf(product) === category) &&
    (status === "all" || status === "archived" || stockStatus(product) === status) &&
    (!query || searchText(product).includes(query));
  return products.filter(matches).sort(SORTS[sort] ?? SORTS.recent);
}

/** The text in which the search of the stock looks. */
export const searchText = ({ name, sku, barcode, supplier, category }: Product) =>
  nameKey([name, sku, barcode, supplier, category].map((text) => text ?? "").join(" "));

/** What the goods in stock are worth, and how many are short. */
export function inventoryValue(products: readonly Product[]) {
  const totals = { atCost: 0, atRetail: 0, items: 0, low: 0, out: 0, blockedCost: 0 };
  for (const product of products) {
    if (product.kind !== "product" || isArchived(product)) continue;
    const stock = roundStock(product);
    const atCost = stock * (product.cost ?? 0);
    const status = stockStatus(product);
    totals.items += 1;
    totals.atCost += atCost;
    totals.atRetail += stock * (product.price || 0);
    if (status !== "ok") totals[status] += 1;
    if (status === "low") totals.blockedCost += atCost;
  }
  return totals;
}

/** The products that some lines name, by id. */
export function productsOf(
  products: readonly Product[],
  lines: readonly { productId?: string }[],
): ReadonlyMap<string | undefined, Product> {
  const missing = new Set(lines.map((line) => line.productId));
  missing.delete(undefined);
  const found = new Map<string, Product>();
  for (const product of products) {
    if (missing.size === 0) break;
    if (missing.delete(product.id)) found.set(product.id, product);
  }
  return found;
}

/** The lines of a new bill, which note in which unit of their items they count. */
export function countedNow<T extends CountedThen & { productId?: string }>(
  lines: readonly T[],
  products: readonly Product[],
): T[] {
  const items = productsOf(products, lines);
  return changeEach(lines as T[], (line) => {
    const formerUnits = items.get(line.productId)?.recounts?.length;
    return formerUnits === line.formerUnits ? line : { ...line, formerUnits };
  });
}

/** The goods of which some lines want more than there is. */
export function overStock(
  lines: readonly Pick<InvoiceItem, "productId" | "qty" | "packSize">[],
  products: readonly Product[],
): { name: string; have: number; want: number }[] {
  const wants = new Map<string, number>();
  for (const line of lines)
    if (line.productId && line.qty > 0)
      wants.set(line.productId, (wants.get(line.productId) ?? 0) + line.qty * lineFactor(line));

  const known = productsOf(products, lines);
  return [...wants].flatMap(([id, sum]) => {
    const product = known.get(id);
    if (product?.kind !== "product") return [];
    const want = roundQty(sum, precisionOf(product));
    return want > product.stock ? [{ name: product.name, have: product.stock, want }] : [];
  });
}

/**
 * The expired goods that some lines sell: those of a batch that was chosen, and those that are missing when all unexpired
 * ones are gone.
 */
export function expiredGoods(
  lines: readonly Pick<InvoiceItem, "productId" | "qty" | "packSize" | "batch">[],
  products: readonly Product[],
  date: string,
): { name: string; expired: number; want: number }[] {
  return [...productsOf(products, lines).values()].flatMap((product) => {
    if (!product.batchTrack) return [];
    const old = batchesOnShelf(product, date).filter((batch) => batch.qty > 0 && isExpired(batch, date));
    const onShelf = sumOf(old, ({ qty }) => qty);
    const wanted = lines.filter((line) => line.productId === product.id && line.qty > 0);
    const piecesOf = (line: (typeof lines)[number]) => line.qty * lineFactor(line);
    const chosen = sumOf(wanted, (line) => Math.min(piecesOf(line), old.find(({ no }) => no === line.batch)?.qty ?? 0));
    const want = sumOf(wanted, piecesOf);
    const missing = Math.max(0, want - chosen - Math.max(0, product.stock - onShelf));
    const expired = roundQty(Math.min(onShelf, chosen + missing), precisionOf(product));
    return expired > 0 ? [{ name: product.name, expired, want: roundQty(want, precisionOf(product)) }] : [];
  });
}
