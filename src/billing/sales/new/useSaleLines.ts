import { useState } from "react";
import type { Product } from "@/store/records/stock";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { useBiz } from "@/store/useBiz";
import { useLookup } from "../useLookup";
import { goodByCode, manualLine, type NewSaleLine, withCode, withProduct } from "./saleDraft";

export type SaleLineActions = ReturnType<typeof useSaleLines>["actions"];

/** The lines of the quick bill and all that changes them. The actions stay the same, so a key redraws one line. */
export function useSaleLines() {
  const [lines, setLines] = useState<readonly NewSaleLine[]>([]);
  const { lookup, lookUp, dropLookup } = useLookup();

  const [actions] = useState(() => ({
    addProduct: (product: Product) => setLines((all) => withProduct(all, product)),
    addManual: () => setLines((all) => [...all, manualLine()]),
    change: (line: NewSaleLine) => setLines((all) => all.map((other) => (other.key === line.key ? line : other))),
    remove: (key: string) => setLines((all) => all.filter((line) => line.key !== key)),
    scan: (read: string) => {
      const code = read.trim();
      const product = goodByCode(useBiz.getState().products, code);
      setLines((all) => (product ? withProduct(all, product) : withCode(all, code)));
      if (product) dropLookup();
      else void lookUp(code);
    },
    takeHit: (code: string, hit: CatalogueHit) => {
      dropLookup();
      setLines((all) => withCode(all, code, hit.name));
    },
    ignoreHit: dropLookup,
  }));
  return { lines, lookup, actions };
}
