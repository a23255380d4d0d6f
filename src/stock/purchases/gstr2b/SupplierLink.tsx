import { useRef, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Select } from "@/kit/Select";
import type { GstinLinks } from "./useGstinLinks";

/** Asks whose a filed GSTIN is. A tap saves at once; keys pass over other suppliers on their way, so they end in Enter. */
export function SupplierLink({ gstin, links }: { gstin: string; links: GstinLinks }) {
  const byKeys = useRef(false);
  const [reached, setReached] = useState("");
  // Another line may have taken that supplier meanwhile.
  const shown = links.options.some(({ value }) => value === reached) ? reached : "";
  const link = (supplierId: string) => supplierId && links.link(gstin, supplierId);

  return (
    <div className="flex w-full gap-2 sm:w-80">
      <Select
        className="min-w-0 grow"
        aria-label={`Link GSTIN ${gstin} to a supplier`}
        options={links.options}
        value={shown}
        onPointerDown={() => (byKeys.current = false)}
        onKeyDown={(event) => {
          byKeys.current = true;
          if (event.key !== "Enter" || !shown) return;
          event.preventDefault();
          link(shown);
        }}
        onChange={(supplierId) => {
          setReached(byKeys.current ? supplierId : "");
          if (!byKeys.current) link(supplierId);
        }}
      />
      {shown && (
        <Btn tone="ghost" className="shrink-0" onClick={() => link(shown)}>
          Link
        </Btn>
      )}
    </div>
  );
}
