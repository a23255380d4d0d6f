import { PressChoice } from "@/kit/Choice";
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
    <PressChoice
      label="How is it sold?"
      className="span-all"
      value={draft.loose ? "loose" : "packaged"}
      onChange={(mode) => change(mode === "loose" ? soldLoose(draft) : { loose: false })}
      options={[
        { value: "packaged", label: t("ed_packaged"), sub: "Sealed packs, boxes, bottles" },
        { value: "loose", label: t("ed_loose"), sub: t("ed_loose_sub") },
      ]}
    />
  );
}
