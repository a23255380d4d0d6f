import { numberOf } from "@/base/figures";
import type { MetalRate } from "@/store/records/jewellery";
import type { WithTyped } from "./editor/jewelleryDraft";

/** A rate of the open board. One that nobody has changed is still the stored record. */
export type TypedRate = WithTyped<MetalRate, "rate">;

/** "Gold · 22K". */
export const nameOf = ({ metal, purity }: Pick<MetalRate, "metal" | "purity">) =>
  purity ? `${metal} · ${purity}` : metal;

/**
 * The rates after a board is saved that began with `opened`. Those that it left alone are as somebody else has set them
 * since: else an old board would bring back yesterday's rate.
 */
export function savedRates(
  typed: readonly TypedRate[],
  opened: readonly MetalRate[],
  now: readonly MetalRate[],
): MetalRate[] {
  const known = new Set<TypedRate>(opened);
  const find = (rates: readonly MetalRate[], { metal, purity }: Pick<TypedRate, "metal" | "purity">) =>
    rates.find((rate) => rate.metal === metal && rate.purity === purity);
  const kept = typed.flatMap((entry) =>
    known.has(entry) ? (find(now, entry) ?? []) : { ...entry, rate: numberOf(entry.rate) },
  );
  const added = now.filter((rate) => !find(opened, rate) && !find(kept, rate));
  return [...kept, ...added];
}
