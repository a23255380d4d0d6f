import { RefreshCw, X } from "lucide-react";
import { useState } from "react";
import type { Typed } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { NumberInput } from "@/kit/NumberInput";
import { ProductThumb } from "@/kit/ProductThumb";
import { useT } from "@/language/useT";
import type { Offer } from "./useCatalogueOffer";

interface OfferPanelProps {
  offer: Offer;
  onTake: () => void;
  onPrice: (price: Typed) => void;
  onClose: () => void;
}

/** A product that is not in stock: looked up, offered for the bill, then priced. */
export function OfferPanel({ offer: { code, hit, pricing }, onTake, onPrice, onClose }: OfferPanelProps) {
  const t = useT();
  if (!hit)
    return (
      <output className="small flex items-center gap-2 wrap-anywhere">
        <RefreshCw className="spin" />
        Looking up {code}…
      </output>
    );

  return (
    <Card pad="sm" className="grid gap-2">
      <div className="flex items-center gap-3">
        <ProductThumb src={hit.image} />
        <div className="min-w-0 flex-1">
          <b className="cut block">{hit.name}</b>
          {!pricing && (
            <>
              <p className="small cut">{[hit.brand, hit.quantity].filter(Boolean).join(" · ") || t("pos_no_brand")}</p>
              <p className="small">Not in your stock · {hit.sourceLabel}</p>
            </>
          )}
        </div>
        <Btn tone="icon" aria-label={pricing ? "Cancel" : t("pos_ignore")} onClick={onClose}>
          <X />
        </Btn>
      </div>
      {pricing ? (
        <PriceForm suggested={pricing.suggested} onSave={onPrice} />
      ) : (
        <Btn tone="ghost" onClick={onTake}>
          Add to bill
        </Btn>
      )}
    </Card>
  );
}

function PriceForm({ suggested, onSave }: { suggested: Typed; onSave: (price: Typed) => void }) {
  const t = useT();
  const [price, setPrice] = useState(suggested);
  return (
    <form
      className="grid gap-1"
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        onSave(price);
      }}
    >
      <div className="flex items-center gap-2">
        <b>₹</b>
        <NumberInput
          // eslint-disable-next-line jsx-a11y/no-autofocus -- "Add to bill" has just asked for this field
          autoFocus
          label={t("pos_selling_price")}
          placeholder={t("price")}
          value={price}
          onChange={setPrice}
          onFocus={({ target }) => target.select()}
        />
        <Btn type="submit" tone="ghost" className="flex-none">
          Save
        </Btn>
      </div>
      <p className="small">{t(price === undefined ? "pos_price_none" : "pos_price_suggested")}</p>
    </form>
  );
}
