import { FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { UNIT_BY_ID } from "@/store/stock/units";
import { unitOptions } from "./itemChoices";
import type { ItemDraft } from "./itemDraft";

interface UnitFieldProps {
  draft: ItemDraft;
  change: (fields: Partial<ItemDraft>) => void;
}

/** In what an item is counted. A unit picked by hand brings its own decimals. */
export function UnitField({ draft, change }: UnitFieldProps) {
  return (
    <FormField label="Unit" className="span-long" hint={unitHint(draft)}>
      <Select
        value={draft.unit}
        onChange={(unit) => change({ unit, unitPrecision: undefined })}
        options={unitOptions(draft.unit)}
      />
    </FormField>
  );
}

function unitHint({ unit, unitPrecision = 0, loose }: ItemDraft): string {
  const short = UNIT_BY_ID[unit]?.short;
  if (loose) return `sold in fractions of a ${short ?? "kg"}`;
  return unitPrecision > 0 ? `sell in steps of 0.${"0".repeat(unitPrecision - 1)}1 ${short ?? "pc"}` : "";
}
