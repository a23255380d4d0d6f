import { IS_HATU } from "@/base/config";
import { round2 } from "@/base/money";
import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";
import { COLLECTING } from "./edition";
import type { PartyDue, PendingOrder } from "./lists";
import { deltaPct, type Totals, type Week } from "./week";

/** One of the four figures at the top. */
export interface Tile {
  label: string;
  /** Null where this session may not know it. */
  value: number | null;
  to: string;
  tone?: "pos" | "neg" | "gold";
  note?: string;
  /** Against the week before, in per cent; null when that says nothing. Missing where the tile compares nothing. */
  change?: number | null;
  /** More of it is worse. */
  isInverted?: boolean;
}

interface Figures {
  week: Pick<Week, "totals" | "before">;
  dues: readonly PartyDue[];
  orders: readonly PendingOrder[];
  seesCosts: boolean;
}

type Texts = (key: TextKey) => string;

const spent = ({ cost, expense }: Totals) => round2(cost + expense);
const total = (amounts: number[]) => round2(amounts.reduce((sum, amount) => sum + amount, 0));

/** Sales, profit, what is to collect, and the pending orders or (in the other editions) the expenses. */
export function tilesOf(figures: Figures, t: Texts, isHatu = IS_HATU): Tile[] {
  const { totals, before } = figures.week;
  const change = deltaPct(totals.revenue, before.revenue);
  return [
    { label: t("db_sales_week"), value: totals.revenue, change, to: "/analytics" },
    profitTile(figures, t),
    duesTile(figures, t),
    isHatu ? ordersTile(figures, t) : expensesTile(figures, t),
  ];
}

function profitTile({ week: { totals, before }, seesCosts }: Figures, t: Texts): Tile {
  const tile = { label: t("db_profit"), value: Math.abs(totals.profit), to: "/analytics" };
  if (!seesCosts) return { ...tile, value: null };
  if (totals.profit >= 0)
    return { ...tile, tone: "pos", note: t("sh_after_costs"), change: deltaPct(totals.profit, before.profit) };
  const change = deltaPct(-totals.profit, -before.profit);
  return { ...tile, label: t("sh_loss"), tone: "neg", note: t("sh_costs_beat"), change, isInverted: true };
}

function duesTile({ dues }: Figures, t: Texts): Tile {
  const n = dues.length;
  const note = fill(t(n === 0 ? "db_nothing_pending" : n === 1 ? "db_party_owes_1" : "db_parties_owe"), { n });
  const value = total(dues.map(({ amount }) => amount));
  return { label: t("db_to_collect"), value, note, to: COLLECTING, tone: "gold" };
}

function ordersTile({ orders }: Figures, t: Texts): Tile {
  const note = fill(t(orders.length > 0 ? "db_orders_waiting" : "db_nothing_pending"), { n: orders.length });
  return { label: t("db_pending_orders"), value: total(orders.map(({ value }) => value)), note, to: "/orders" };
}

function expensesTile({ week: { totals, before }, seesCosts }: Figures, t: Texts): Tile {
  const tile = { label: t("db_expenses_l"), value: null, to: "/expenses" };
  if (!seesCosts) return tile;
  const value = spent(totals);
  return { ...tile, value, tone: "neg", change: deltaPct(value, spent(before)), isInverted: true };
}
