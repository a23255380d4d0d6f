import { numberOf } from "@/base/figures";
import { inrRate } from "@/base/money";
import { NumberField } from "@/kit/NumberInput";
import { useT } from "@/language/useT";
import type { marginOf } from "@/store/stock/inventory";
import { UNIT_BY_ID } from "@/store/stock/units";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import type { ItemDraft } from "./itemDraft";

interface PriceFieldsProps {
  draft: ItemDraft;
  change: (fields: Partial<ItemDraft>) => void;
  /** What the item earns as it will be saved. */
  margin: ReturnType<typeof marginOf>;
}

/** What an item is sold and bought for, and what that earns. */
export function PriceFields({ draft, change, margin }: PriceFieldsProps) {
  const t = useT();
  const seesCosts = useSeesCosts();
  const price = numberOf(draft.price);
  const cost = numberOf(draft.cost);
  const unit = UNIT_BY_ID[draft.unit]?.label.toLowerCase() ?? "item";
  return (
    <>
      <NumberField
        name="price"
        label={t("dt_selling_price")}
        hint={price > 0 && cost > 0 && `Margin ${Math.round(margin.pct)}%`}
        value={draft.price}
        onChange={(typed) => change({ price: typed })}
        placeholder="0"
      />
      <NumberField
        label={t("dt_purchase_price")}
        value={draft.cost}
        onChange={(typed) => change({ cost: typed })}
        placeholder="0"
      />
      {margin.abs > 0 && (seesCosts || cost > 0) && (
        <p className="span-half text-sm text-ink-2 sm:self-center sm:pt-4">
          You make <b className="pos">{inrRate(margin.abs)}</b> on every {unit} sold
        </p>
      )}
    </>
  );
}
