import { FormField } from "@/kit/Field";
import { useT } from "@/language/useT";
import { soldLoose } from "./itemChoices";
import type { ItemDraft } from "./itemDraft";

interface SaleModeProps {
  draft: ItemDraft;
  change: (fields: Partial<ItemDraft>) => void;
}

/** Whether an item is sold by the piece or weighed out. */
export function SaleMode({ draft, change }: SaleModeProps) {
  const t = useT();
  return (
    <FormField label="How is it sold?" className="item-wide">
      <div className="choices">
        <button
          type="button"
          className="choice item-mode"
          aria-pressed={!draft.loose}
          onClick={() => change({ loose: false })}
        >
          {t("ed_packaged")}
          <span className="small">Sealed packs, boxes, bottles</span>
        </button>
        <button
          type="button"
          className="choice item-mode"
          aria-pressed={draft.loose}
          onClick={() => change(soldLoose(draft))}
        >
          {t("ed_loose")}
          <span className="small">{t("ed_loose_sub")}</span>
        </button>
      </div>
    </FormField>
  );
}
