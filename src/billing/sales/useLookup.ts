import { useCallback, useState } from "react";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { lookupBarcode } from "@/store/stock/findProducts";

/** A scanned code that is not in stock; without a hit while the public catalogues are still being asked. */
export interface Lookup {
  code: string;
  hit?: CatalogueHit;
}

/** Asks the catalogues about the latest unknown code. An answer that nobody waits for any more changes nothing. */
export function useLookup() {
  const [lookup, setLookup] = useState<Lookup>();
  const dropLookup = useCallback(() => setLookup(undefined), []);
  const lookUp = useCallback(async (code: string) => {
    setLookup({ code });
    const hit = await lookupBarcode(code);
    setLookup((shown) => (shown?.code === code && !shown.hit ? hit && { code, hit } : shown));
  }, []);
  return { lookup, lookUp, dropLookup };
}
