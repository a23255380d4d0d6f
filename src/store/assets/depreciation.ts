import { addDays, daysBetween, todayISO } from "@/base/dates";
import { roundPaise } from "@/base/money";
import type { Asset, AssetDueKind } from "../records/money";

/** The kinds of assets, each with its yearly rate in percent and its life in years. */
export const CAT_DEFAULTS = {
  furniture: { rate: 10, life: 10 },
  machinery: { rate: 15, life: 15 },
  vehicle: { rate: 15, life: 8 },
  computer: { rate: 40, life: 3 },
  building: { rate: 10, life: 30 },
  other: { rate: 15, life: 10 },
};

export type AssetCategory = keyof typeof CAT_DEFAULTS;

export const ASSET_CATS = Object.keys(CAT_DEFAULTS) as AssetCategory[];

/** One financial year of an asset. */
export interface DepreciationRow {
  /** The year in which it starts. */
  fy: number;
  label: string;
  opening: number;
  dep: number;
  closing: number;
  /** First and last day of use in this year. */
  from: string;
  to: string;
}

/** The financial year of a date, named by the year in which it starts. */
export function fyOf(date: string): number {
  const year = Number(date.slice(0, 4));
  return Number(date.slice(5, 7)) >= 4 ? year : year - 1;
}

/** A financial year as written: "2025-26". */
export function fyLabel(year: number): string {
  return `${year}-${String((year + 1) % 100).padStart(2, "0")}`;
}

/** Today, by the device's clock. */
export const localToday = (): string => todayISO();

/** From when and from what value an asset loses value. */
export function startOf(asset: Asset): { day: string; value: number } {
  const { openingValue, openingOn } = asset;
  if (openingValue !== undefined && openingValue !== null && openingOn) return { day: openingOn, value: openingValue };
  return { day: asset.putToUseOn || asset.boughtOn, value: asset.cost };
}

const earlier = (a: string, b: string) => (a < b ? a : b);
const later = (a: string, b: string) => (a > b ? a : b);
/** Days from one date to another, both counted. */
const daysInclusive = (from: string, to: string) => daysBetween(from, to) + 1;

/** The depreciation of an asset year by year, up to the financial year asked for. */
export function schedule(asset: Asset, lastYear: number): DepreciationRow[] {
  const { day, value } = startOf(asset);
  if (!(value > 0) || !day || !addDays(day, 0)) return [];
  const lastUse = asset.status !== "active" && asset.disposedOn ? addDays(asset.disposedOn, -1) : undefined;
  const charge = yearlyCharge(asset, value);

  const rows: DepreciationRow[] = [];
  const first = fyOf(day);
  let opening = roundPaise(value);
  for (let fy = first; fy <= lastYear && fy < first + 100; fy++) {
    const [yearStart, yearEnd] = [`${fy}-04-01`, `${fy + 1}-03-31`];
    const from = later(yearStart, day);
    const to = lastUse ? earlier(yearEnd, lastUse) : yearEnd;
    if (to < from) break;

    const use = {
      used: daysInclusive(from, to),
      year: daysInclusive(yearStart, yearEnd),
      isFirst: fy === first,
      ends: to < yearEnd,
    };
    const dep = roundPaise(Math.min(Math.max(charge(opening, use), 0), opening));
    const closing = roundPaise(opening - dep);
    rows.push({ fy, label: fyLabel(fy), opening, dep, closing, from, to });
    opening = closing;
    if (use.ends) break;
  }
  return rows;
}

interface YearOfUse {
  /** Days used, and days of the year. */
  used: number;
  year: number;
  isFirst: boolean;
  /** The asset was disposed of in this year. */
  ends: boolean;
}

/** How an asset's method charges one year. */
function yearlyCharge(asset: Asset, value: number): (opening: number, use: YearOfUse) => number {
  const { method = "wdv", lifeYears = 0 } = asset;
  const rate = asset.rate !== undefined && asset.rate !== null && asset.rate >= 0 ? asset.rate : defaultRate(asset);

  if (method === "wdv") {
    return (opening, { used, year, isFirst, ends }) => {
      const whole = (opening * rate) / 100;
      if (isFirst) return used < 180 ? whole / 2 : whole;
      return ends ? (whole * used) / year : whole;
    };
  }
  if (method === "slm") {
    const residual = Math.min(asset.residual ?? roundPaise(value * 0.05), value);
    const whole = lifeYears > 0 ? (value - residual) / lifeYears : (value * rate) / 100;
    return (opening, { used, year }) => Math.min((used / year) * whole, Math.max(0, opening - residual));
  }
  return () => 0;
}

const defaultRate = ({ category }: Asset) => (CAT_DEFAULTS[category as AssetCategory] ?? CAT_DEFAULTS.other).rate;

/** What an asset loses from one date to another, both counted. */
export function depBetween(asset: Asset, from: string, to: string): number {
  if (to < from) return 0;
  return roundPaise(
    schedule(asset, fyOf(to)).reduce((sum, row) => {
      const days = daysInclusive(later(from, row.from), earlier(to, row.to));
      return days > 0 ? sum + (row.dep * days) / daysInclusive(row.from, row.to) : sum;
    }, 0),
  );
}

/** What an asset is worth on a date. After it was sold or scrapped, its value of the last day of use stays. */
export function bookValue(asset: Asset, date: string): number {
  const { day, value } = startOf(asset);
  return date < day ? value : roundPaise(value - depBetween(asset, day, date));
}

/** What selling an asset brought above its book value; negative for a loss. */
export function disposalGain(asset: Asset): number | undefined {
  if (asset.status === "active" || !asset.disposedOn) return undefined;
  return roundPaise((asset.saleAmount || 0) - bookValue(asset, addDays(asset.disposedOn, -1)));
}

/** What the assets add to the profit and loss of a period. */
export function assetCharges(assets: readonly Asset[], from: string, to: string, today = localToday()) {
  const end = earlier(to, today);
  const isWithin = ({ disposedOn }: Asset) => !!disposedOn && disposedOn >= from && disposedOn <= to;
  return {
    depreciation: roundPaise(assets.reduce((sum, asset) => sum + depBetween(asset, from, end), 0)),
    gain: roundPaise(assets.filter(isWithin).reduce((sum, asset) => sum + (disposalGain(asset) ?? 0), 0)),
    any: assets.length > 0,
  };
}

/** A renewal of an asset, such as its insurance. */
export interface AssetDue {
  asset: Asset;
  kind: AssetDueKind;
  date: string;
  /** Negative when it is late. */
  daysLeft: number;
}

/** The renewals that come up within some days, the most urgent first. */
export function assetDues(assets: readonly Asset[], today: string, within = 7): AssetDue[] {
  return assets
    .filter((asset) => asset.status === "active")
    .flatMap((asset) =>
      Object.entries(asset.due ?? {}).flatMap(([kind, date]) =>
        date ? [{ asset, kind: kind as AssetDueKind, date, daysLeft: daysBetween(today, date) }] : [],
      ),
    )
    .filter((due) => due.daysLeft <= within)
    .sort((a, b) => a.daysLeft - b.daysLeft);
}
