import { useState } from "react";
import type { Typed } from "@/base/figures";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { lookupBarcode } from "@/store/stock/findProducts";

/** What the public catalogues say to a code that the stock does not know. */
export interface Offer {
  code: string;
  /** Absent while they are being asked. */
  hit?: CatalogueHit;
  /** Once it is on the bill: its line, and the price that its field starts with. */
  pricing?: { lineKey: string; suggested: Typed };
}

/** The offer on view. An answer counts only while its code is still waited for. */
export function useCatalogueOffer() {
  const [offer, setOffer] = useState<Offer>();

  async function lookUp(code: string) {
    setOffer({ code });
    const hit = await lookupBarcode(code);
    setOffer((shown) => (shown?.code === code && !shown.hit ? hit && { code, hit } : shown));
  }

  return { offer, setOffer, lookUp };
}
