import { firstOf } from "@/base/dotted";
import { differences, idOf } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Product } from "../records/stock";
import { fmtQty } from "./units";

/** Items that the note names one by one. */
const NAMED = 5;

/** What the owner has to hear when a merge brings back items that were deleted while another device worked with them. */
export function crossedItems(before: object, after: object): string[] {
  const { products: former = [], auditLogs = [], deletedRecords = [] }: Partial<BusinessDocument> = before;
  const { products = [] }: Partial<BusinessDocument> = after;
  const { gone, come } = differences(former, products);
  const known = new Set(gone.map(idOf));
  const added = come.filter(({ id }) => !known.has(id));
  if (added.length === 0) return [];

  const deletions = auditLogs.filter(({ action }) => action === "inventory.product_delete");
  const deleted = new Set<unknown>([
    ...deletions.map(({ entityId }) => entityId),
    ...deletedRecords.map(({ id }) => id),
  ]);
  const back = added.filter(({ id }) => deleted.has(id));
  if (back.length === 0) return [];

  const names = firstOf(
    back.map((item) => `${item.name} (${fmtQty(item.stock, item)})`),
    NAMED,
  );
  const twice = back.filter((item) => products.some((other) => isSameAgain(item, other))).map(({ name }) => name);
  return [
    `Another device had worked with items that were deleted, so they are back with their stock: ${names}.`,
    ...(twice.length > 0 ? [`Entered anew meanwhile, and so there twice: ${twice.slice(0, NAMED).join(", ")}.`] : []),
  ];
}

function isSameAgain(item: Product, other: Product): boolean {
  const isSame = (one = "", two = "") => one.trim() !== "" && one.trim().toLowerCase() === two.trim().toLowerCase();
  if (item.id === other.id) return false;
  return isSame(item.name, other.name) || isSame(item.sku, other.sku) || isSame(item.barcode, other.barcode);
}
