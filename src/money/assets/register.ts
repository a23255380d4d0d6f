import { addDays } from "@/base/dates";
import { roundPaise } from "@/base/money";
import { bookValue, depBetween, fyOf, schedule, startOf } from "@/store/assets/depreciation";
import type { Asset, Expense } from "@/store/records/money";
import { type ExpenseCategory, spentIn, totalOf } from "../expenses/spending";

/** What an asset costs to run, each with the category of its expense. */
export const ASSET_COST_KINDS = {
  repair: "Maintenance",
  service: "Maintenance",
  fuel: "Transport",
  insurance: "Other",
  other: "Other",
} satisfies Record<string, ExpenseCategory>;

export type CostKind = keyof typeof ASSET_COST_KINDS;

/** The running costs that an asset can have: only vehicles and machines burn fuel. */
export function costKindsOf({ category }: Asset): CostKind[] {
  const burnsFuel = category === "vehicle" || category === "machinery";
  return (Object.keys(ASSET_COST_KINDS) as CostKind[]).filter((kind) => kind !== "fuel" || burnsFuel);
}

/** The figures above the register. What was sold is worth nothing here, but its depreciation of this year counts. */
export function registerFigures(assets: readonly Asset[], expenses: readonly Expense[], today: string) {
  const fy = fyOf(today);
  const inUse = assets.filter(({ status }) => status === "active");
  const sum = (list: readonly Asset[], figureOf: (asset: Asset) => number) =>
    roundPaise(list.reduce((total, asset) => total + figureOf(asset), 0));
  return {
    inUse: inUse.length,
    cost: sum(inUse, ({ cost }) => cost),
    value: sum(inUse, (asset) => bookValue(asset, today)),
    depreciation: sum(assets, (asset) => schedule(asset, fy).find((row) => row.fy === fy)?.dep ?? 0),
    depreciationSoFar: sum(assets, (asset) => depBetween(asset, `${fy}-04-01`, today)),
    runningCost: totalOf(spentIn(expenses, today.slice(0, 7)).filter(({ assetId }) => assetId)),
  };
}

/** What one asset is worth, and what it has lost up to today or to the day it went. */
export function worthOf(asset: Asset, today: string) {
  const isInUse = asset.status === "active";
  const inBooks = bookValue(asset, (!isInUse && asset.disposedOn) || today);
  return { value: isInUse ? inBooks : 0, depreciated: Math.max(0, roundPaise(startOf(asset).value - inBooks)) };
}

/**
 * What the books will say once the asset is sold on a day: its value of the day before, and the gain over that. The
 * asset is valued as sold, since a first year by WDV is then charged whole, not by the day.
 */
export function disposalOn(asset: Asset, date: string, saleAmount: number) {
  const value = bookValue({ ...asset, status: "sold", disposedOn: date }, addDays(date, -1));
  return { value, gain: roundPaise(saleAmount - value) };
}
