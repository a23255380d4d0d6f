import type { Draft } from "./draft";
import { isFields } from "./journalOps";
import { DELETED } from "./notesIn";

/** Goods in a godown that another device deleted count as main stock, which is all that lies in no godown. */
export function emptyLostGodowns(draft: Draft): void {
  const godowns = draft.get("godowns");
  if (!Array.isArray(godowns)) return;
  const known = new Set(godowns.map((godown) => godown?.id));
  for (const list of ["products", DELETED]) {
    const products = draft.get(list);
    if (!Array.isArray(products)) continue;
    products.forEach((product, at) => {
      if (!isFields(product?.stockAt) || Object.keys(product.stockAt).every((id) => known.has(id))) return;
      const stockAt = Object.fromEntries(Object.entries(product.stockAt).filter(([id]) => known.has(id)));
      draft.replace(list, at, { ...product, stockAt });
    });
  }
}
