import { RefreshCw, X } from "lucide-react";
import type { ReactNode } from "react";
import { inOneLine } from "@/base/dotted";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ProductThumb } from "@/kit/ProductThumb";
import { useT } from "@/language/useT";
import type { CatalogueHit } from "@/store/stock/catalogue";
import type { Lookup } from "./useLookup";

interface LookupPanelProps {
  lookup: Lookup;
  /** Says that the product is not in stock. */
  note: string;
  onTake: (code: string, hit: CatalogueHit) => void;
  onClose: () => void;
  /** Takes the place of the offer once that is on the bill. */
  next?: ReactNode;
}

/** What the public catalogues know of a scanned code that is not in stock. */
export function LookupPanel({ lookup: { code, hit }, note, onTake, onClose, next }: LookupPanelProps) {
  const t = useT();
  if (!hit)
    return (
      <output className="note wrap-anywhere">
        <RefreshCw className="spin" />
        Looking up {code}…
      </output>
    );

  return (
    <Card pad="sm" className="grid gap-2">
      <div className="flex items-center gap-3">
        <ProductThumb src={hit.image} />
        <div className="min-w-0 flex-1 wrap-anywhere">
          <b>{hit.name}</b>
          {!next && (
            <>
              <p className="small">{inOneLine(hit.brand, hit.quantity) || t("pos_no_brand")}</p>
              <p className="small">{note}</p>
            </>
          )}
        </div>
        <Btn tone="icon" aria-label={next ? t("cancel") : t("pos_ignore")} onClick={onClose}>
          <X />
        </Btn>
      </div>
      {next || (
        <Btn tone="ghost" onClick={() => onTake(code, hit)}>
          Add to bill
        </Btn>
      )}
    </Card>
  );
}
