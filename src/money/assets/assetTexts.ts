import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";
import { ASSET_CATS } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";

export type Translate = (key: TextKey) => string;

/** The type of an asset; one that the register does not know counts as "other". */
export const categoryOf = ({ category }: Pick<Asset, "category">) =>
  ASSET_CATS.find((known) => known === category) ?? "other";

/** The types, to choose from. */
export const categoryOptions = (t: Translate) => ASSET_CATS.map((value) => ({ value, label: t(`as_cat_${value}`) }));

/** "Vehicle · bought 10 Jan 2026 for ₹1,00,000 · MH12AB1234 · Yard" */
export function boughtLine(asset: Asset, t: Translate): string {
  const bought = fill(t("as_bought_line"), { date: fmtDate(asset.boughtOn), amt: inr(asset.cost) });
  return inOneLine(t(`as_cat_${categoryOf(asset)}`), bought, asset.regNo, asset.location);
}

/** What a sale brought or lost: its name, its size and its colour. Breaking even is a profit of nothing. */
export const gainLine = (gain: number, t: Translate) =>
  [t(gain < 0 ? "as_loss" : "as_gain"), inr(Math.abs(gain)), gain < 0 ? "neg" : "pos"] as const;
