import type { Draft } from "./draft";
import { isFields } from "./journalOps";

/** Goods in a godown that another device deleted count as main stock, which is all that lies in no godown. */
export function emptyLostGodowns(draft: Draft): void {
  const [godowns, products] = [draft.get("godowns"), draft.get("products")];
  if (!Array.isArray(godowns) || !Array.isArray(products)) return;
  const known = new Set(godowns.map((godown) => godown?.id));
  products.forEach((product, at) => {
    if (!isFields(product?.stockAt) || Object.keys(product.stockAt).every((id) => known.has(id))) return;
    const stockAt = Object.fromEntries(Object.entries(product.stockAt).filter(([id]) => known.has(id)));
    draft.replace("products", at, { ...product, stockAt });
  });
}
