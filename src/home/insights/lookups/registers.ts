import { groupBy, sumOf } from "@/base/lists";
import { assetDues, bookValue, depBetween, disposalGain, fyLabel, fyOf, schedule } from "@/store/assets/depreciation";
import type { BusinessDocument } from "@/store/records/document";
import type { Asset, Expense } from "@/store/records/money";
import { createMarkIndex, NO_MARKS } from "@/store/staff/markIndex";
import { newestFirst, whole } from "../figures";
import { findByName, plainNumber } from "../findByName";
import { safeNote } from "../noPhones";

/** How the active staff attended in a month; in this one, when none is named. */
export function staffAttendance({ staff, attendance }: BusinessDocument, named: string, today: string) {
  const month = /^\d{4}-\d{2}$/.test(named) ? named : today.slice(0, 7);
  const ofMonth = attendance.filter(({ date }) => date.startsWith(month));
  const tallies = createMarkIndex().inMonth(ofMonth, month);
  const active = staff.filter(({ status }) => status === "active");
  return {
    month,
    staff: active.map(({ id, name, post }) => {
      const { present, half, absent, leave } = tallies.get(id) ?? NO_MARKS;
      const daysMarked = present + half + absent + leave;
      return { name, post: post || undefined, present, half, absent, leave, daysMarked };
    }),
  };
}

/** All assets, or the one with a name or a registration number. */
export function assetRegister(state: BusinessDocument, search: string, today: string) {
  const { assets } = state;
  if (assets.length === 0) return { assets: [], note: "No assets recorded. They can be added on the Assets screen." };
  if (!search.trim()) return register(assets, state.expenses, today);

  const number = plainNumber(search);
  const { hit, similar } = findByName(assets, search);
  const asset = assets.find(({ regNo }) => number && plainNumber(regNo) === number) ?? hit;
  if (asset) return register([asset], state.expenses, today);
  if (similar.length > 0) return { error: "Several assets match; ask which one.", similar };
  return { error: `No asset called "${search}".`, all: assets.slice(0, 20).map(({ name }) => name) };
}

function register(assets: readonly Asset[], expenses: readonly Expense[], today: string) {
  const costs = groupBy(expenses, (expense) => expense.assetId);
  return {
    financialYear: fyLabel(fyOf(today)),
    assets: assets.slice(0, 30).map((asset) => assetRow(asset, costs.get(asset.id) ?? [], today, assets.length === 1)),
    dueSoon: assetDues(assets, today, 30).map(({ asset, kind, date, daysLeft }) => ({
      asset: asset.name,
      what: kind,
      date,
      daysLeft,
    })),
  };
}

function assetRow(asset: Asset, costs: readonly Expense[], today: string, isAlone: boolean) {
  const year = fyOf(today);
  const lastCosts = newestFirst(costs).slice(0, 10);
  const thisMonth = costs.filter(({ date }) => date.startsWith(today.slice(0, 7)));
  return {
    name: asset.name,
    type: asset.category,
    boughtOn: asset.boughtOn,
    status: asset.status,
    method: asset.method,
    ratePct: asset.rate,
    cost: whole(asset.cost),
    valueToday: asset.status === "active" ? whole(bookValue(asset, today)) : 0,
    depreciationThisYear: whole(schedule(asset, year).find(({ fy }) => fy === year)?.dep ?? 0),
    depreciationSoFarThisYear: whole(depBetween(asset, `${year}-04-01`, today)),
    runningCostTotal: whole(sumOf(costs, ({ amount }) => amount)),
    runningCostThisMonth: whole(sumOf(thisMonth, ({ amount }) => amount)),
    lastCosts: isAlone
      ? lastCosts.map(({ date, amount, note }) => ({ date, amount: whole(amount), note: safeNote(note) }))
      : undefined,
    due: asset.due,
    disposedOn: asset.disposedOn,
    saleAmount: asset.saleAmount,
    gainOnSale: disposalGain(asset),
  };
}
