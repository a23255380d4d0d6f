import { RefreshCw, X } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { ProductThumb } from "@/kit/ProductThumb";
import type { Lookup, SaleLineActions } from "./useSaleLines";

/** What the public catalogues know of a scanned code that is not in stock. */
export function LookupPanel({ lookup: { code, hit }, actions }: { lookup: Lookup; actions: SaleLineActions }) {
  if (!hit)
    return (
      <output className="note">
        <RefreshCw className="spin" />
        Looking up {code}…
      </output>
    );
  return (
    <div className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-2 rounded-lg bg-soft p-3">
      <ProductThumb src={hit.image} />
      <p>
        <b className="block">{hit.name}</b>
        <span className="small">
          {[hit.brand, hit.quantity].filter(Boolean).join(" · ") || "No brand or size given"}
        </span>
      </p>
      <Btn tone="icon" aria-label="Ignore this product" onClick={actions.ignoreHit}>
        <X />
      </Btn>
      <p className="small col-span-full">Found by barcode {code}. Not in your stock, so nothing comes off the shelf.</p>
      <Btn tone="ghost" className="col-span-full" onClick={() => actions.takeHit(code, hit)}>
        Add to bill
      </Btn>
    </div>
  );
}
