import { round2 } from "@/base/money";
import type { JewelleryConfig, JewelleryLine, JewelleryPurity } from "../records/jewellery";
import { netWeightOf } from "./totals";

export const JEWELLERY_METALS = ["Gold", "Silver", "Platinum", "Diamond", "Other"] as const;

const DEFAULT_PURITIES: JewelleryPurity[] = [
  { metal: "Gold", label: "24K", factor: 0.999 },
  { metal: "Gold", label: "22K", factor: 0.916 },
  { metal: "Gold", label: "18K", factor: 0.75 },
  { metal: "Gold", label: "14K", factor: 0.585 },
  { metal: "Silver", label: "999", factor: 0.999 },
  { metal: "Silver", label: "925", factor: 0.925 },
  { metal: "Platinum", label: "950", factor: 0.95 },
];

export const DEFAULT_JEWELLERY_CONFIG: JewelleryConfig = {
  rates: [],
  purities: DEFAULT_PURITIES,
  defaultGstRate: 3,
  makingMode: "percent",
  makingRate: 0,
  wastageDefault: 0,
  hallmarkRequired: true,
};

/** The shop's jewellery settings, or the standard ones. */
export function configOf(config?: JewelleryConfig | null): JewelleryConfig {
  return config ?? DEFAULT_JEWELLERY_CONFIG;
}

/** Today's rate per gram: the one of the purity, else the metal's own, else 0. */
export function rateFor(config: JewelleryConfig | undefined, metal: string, purity?: string): number {
  const rates = (configOf(config).rates ?? []).filter((rate) => rate.metal === metal);
  const match =
    (purity && rates.find((rate) => rate.purity === purity)) || rates.find((rate) => !rate.purity) || rates[0];
  return Number(match?.rate) || 0;
}

/** The purities a metal comes in; a metal without any offers those of gold. */
export function puritiesFor(config: JewelleryConfig | undefined, metal: string): JewelleryPurity[] {
  const configured = configOf(config).purities;
  const purities = configured?.length ? configured : DEFAULT_PURITIES;
  const own = purities.filter((purity) => purity.metal === metal);
  return own.length ? own : purities.filter((purity) => purity.metal === "Gold");
}

/** The making charge that the shop's settings give for a line. */
export function suggestMaking(
  config: JewelleryConfig | undefined,
  line: Pick<JewelleryLine, "grossWt" | "stoneWt" | "metalRate">,
): number {
  const { makingMode, ...settings } = configOf(config);
  const makingRate = Number(settings.makingRate);
  const netWt = netWeightOf(line.grossWt, line.stoneWt);
  if (makingMode === "per-gram") return round2(netWt * makingRate);
  if (makingMode === "percent") return round2((round2(netWt * line.metalRate) * makingRate) / 100);
  return round2(makingRate);
}
