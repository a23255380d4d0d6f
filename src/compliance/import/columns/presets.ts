import { type ColumnMap, type FieldKey, type ImportKind } from "./fields";

export type Preset = "Vyapar" | "Busy" | "Marg" | "Tally";

/** A program is known by its export when all the headings of one of its signatures are there. */
const IMPORT_PRESETS: readonly (readonly [Preset, ...string[]])[] = [
  [
    "Vyapar",
    "item name, item code, tax rate, sale price",
    "item name, opening stock quantity",
    "name, receivable balance",
    "party name, receivable balance",
  ],
  ["Busy", "item name, alias, purc price", "name, alias, group, op bal", "item name, op qty"],
  ["Marg", "product name, pack", "product, pack, company, mrp"],
  [
    "Tally",
    "particulars, quantity, rate, value",
    "particulars, debit, credit",
    "party s name, pending amount",
    "particulars, closing balance",
  ],
];

/** Headings that mean something else in one program than in the others. */
const OVERRIDES: readonly { preset: Preset; kinds: ImportKind[]; heading: string; key: FieldKey }[] = [
  { preset: "Tally", kinds: ["items"], heading: "rate", key: "cost" },
  { preset: "Busy", kinds: ["parties", "suppliers"], heading: "op bal", key: "balance" },
];

/** The program that wrote these normalised headings. */
export function detectPreset(headings: readonly string[]): Preset | undefined {
  const isThere = (signature: string) => signature.split(", ").every((heading) => headings.includes(heading));
  return IMPORT_PRESETS.find(([, ...signatures]) => signatures.some(isThere))?.[0];
}

/** The columns as that program means them. */
export function withOverrides(
  map: ColumnMap,
  headings: readonly string[],
  kind: ImportKind,
  preset?: Preset,
): ColumnMap {
  const override = OVERRIDES.find((one) => one.preset === preset && one.kinds.includes(kind));
  // The closing rate stands behind the others.
  const column = override ? headings.lastIndexOf(override.heading) : -1;
  if (!override || column < 0) return map;
  const others = Object.entries(map).filter(([, held]) => held !== column);
  return { ...Object.fromEntries(others), [override.key]: column };
}
