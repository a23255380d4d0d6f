import { GST_RATES } from "@/billing/shared/lines/lineEdits";
import type { Option } from "@/kit/Select";
import type { Product } from "@/store/records/stock";
import { UNIT_BY_ID, UNIT_GROUPS } from "@/store/stock/units";
import { guessUnit, suggestPrice } from "@/store/stock/guesses";
import type { CatalogueHit } from "@/store/stock/catalogue";
import type { ItemDraft } from "./itemDraft";

export const PACK_UNITS: readonly Option[] = ["box", "case", "bag", "packet", "dozen"].map((id) => ({
  value: id,
  label: UNIT_BY_ID[id]!.label,
}));

const UNITS: readonly Option[] = UNIT_GROUPS.flatMap(({ label, units }) =>
  units.map((unit) => ({ value: unit.id, label: `${label} — ${unit.label}` })),
);

/** The units to choose from; one that an import has brought along stays. */
export const unitOptions = (own: string): readonly Option[] =>
  UNIT_BY_ID[own] ? UNITS : [...UNITS, { value: own, label: own }];

/** The GST rates to choose from, with the item's own where it is an unusual one. */
export function gstOptions(own: number | undefined): Option[] {
  const rates = own === undefined || GST_RATES.includes(own) ? GST_RATES : [...GST_RATES, own];
  return [
    { value: "", label: "Default (18%)" },
    ...rates.toSorted((one, other) => one - other).map((rate) => ({ value: String(rate), label: `${rate}%` })),
  ];
}

/** Loose goods are sold in fractions, so a unit that has none gives way to the kilogram. */
export function soldLoose(draft: ItemDraft): Partial<ItemDraft> {
  return UNIT_BY_ID[draft.unit]?.precision ? { loose: true } : { loose: true, unit: "kg", unitPrecision: undefined };
}

/** What a product of the catalogue fills in. The price is a guess from the business's other items. */
export function fromCatalogue(
  hit: CatalogueHit,
  draft: ItemDraft,
  others: readonly Pick<Product, "price" | "cost">[],
): Partial<ItemDraft> {
  const { unit, unitPrecision } = guessUnit(hit.quantity);
  const price = draft.price === undefined ? suggestPrice(others) : undefined;
  return {
    name: hit.name,
    barcode: hit.barcode,
    newCategory: undefined,
    ...(hit.brand && { category: hit.brand }),
    ...(hit.image && { image: hit.image }),
    ...(unit && { unit }),
    ...(unitPrecision !== undefined && { unitPrecision }),
    ...(price !== undefined && { price }),
  };
}
