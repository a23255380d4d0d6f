import { useState } from "react";
import type { Product } from "@/store/records/stock";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { lookupBarcode } from "@/store/stock/findProducts";
import { useBiz } from "@/store/useBiz";
import { goodByCode, manualLine, type NewSaleLine, withCode, withProduct } from "./saleDraft";

/** A scanned code that is not in stock; without a hit while the public catalogues are still being asked. */
export interface Lookup {
  code: string;
  hit?: CatalogueHit;
}

export type SaleLineActions = ReturnType<typeof useSaleLines>["actions"];

/** The lines of the quick bill and all that changes them. The actions stay the same, so a key redraws one line. */
export function useSaleLines() {
  const [lines, setLines] = useState<readonly NewSaleLine[]>([]);
  const [lookup, setLookup] = useState<Lookup | null>(null);

  const [actions] = useState(() => ({
    addProduct: (product: Product) => setLines((all) => withProduct(all, product)),
    addManual: () => setLines((all) => [...all, manualLine()]),
    change: (line: NewSaleLine) => setLines((all) => all.map((other) => (other.key === line.key ? line : other))),
    remove: (key: string) => setLines((all) => all.filter((line) => line.key !== key)),
    scan: async (read: string) => {
      const code = read.trim();
      const product = goodByCode(useBiz.getState().products, code);
      setLines((all) => (product ? withProduct(all, product) : withCode(all, code)));
      setLookup(product ? null : { code });
      if (product) return;
      const hit = await lookupBarcode(code);
      // An answer to an earlier scan, or to one that was waved away, changes nothing.
      setLookup((shown) => (shown?.code !== code ? shown : hit ? { code, hit } : null));
    },
    takeHit: (code: string, hit: CatalogueHit) => {
      setLookup(null);
      setLines((all) => withCode(all, code, hit.name));
    },
    ignoreHit: () => setLookup(null),
  }));
  return { lines, lookup, actions };
}
