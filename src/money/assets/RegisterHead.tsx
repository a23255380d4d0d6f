import { useMemo } from "react";
import { cn } from "@/base/classNames";
import { monthISO, monthLabel, todayISO } from "@/base/dates";
import { wholeRupees } from "@/base/money";
import { Card, SectionHead } from "@/kit/Card";
import { Figures, Stat } from "@/kit/Stat";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { assetDues, fyLabel, fyOf } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";
import { useBiz } from "@/store/useBiz";
import { renewalLine } from "../shared/renewalLine";
import { registerFigures } from "./register";

const DAYS_AHEAD = 15;
const MOST_REMINDERS = 6;

/** What all assets cost, are worth, lose this year and take to run this month. */
export function RegisterFigures({ assets }: { assets: readonly Asset[] }) {
  const t = useT();
  const expenses = useBiz((state) => state.expenses);
  const today = todayISO();
  const figures = useMemo(() => registerFigures(assets, expenses, today), [assets, expenses, today]);
  const soFar = fill(t("as_dep_so_far"), { amt: wholeRupees(figures.depreciationSoFar) });
  return (
    <Figures>
      <Stat
        label={t("as_total_cost")}
        value={wholeRupees(figures.cost)}
        sub={fill(t("as_n_active"), { n: figures.inUse })}
      />
      <Stat label={t("as_value_now")} value={wholeRupees(figures.value)} />
      <Stat
        label={t("as_dep")}
        value={wholeRupees(figures.depreciation)}
        sub={<span className="whitespace-normal">{`${fyLabel(fyOf(today))} · ${soFar}`}</span>}
      />
      <Stat label={t("as_running_cost")} value={wholeRupees(figures.runningCost)} sub={monthLabel(monthISO())} />
    </Figures>
  );
}

/** The renewals that are near or late; each opens its asset. */
export function Reminders({ assets, onOpen }: { assets: readonly Asset[]; onOpen: (asset: Asset) => void }) {
  const t = useT();
  const dues = assetDues(assets, todayISO(), DAYS_AHEAD).slice(0, MOST_REMINDERS);
  if (dues.length === 0) return null;
  return (
    <Card as="section" pad="none" className="bg-warn-soft">
      <SectionHead title={<span className="warn">{t("as_reminders")}</span>} />
      <ul className="rows">
        {dues.map((due) => (
          <li key={due.asset.id + due.kind}>
            <button
              type="button"
              className={cn("row min-h-(--control) text-sm font-semibold wrap-anywhere", due.daysLeft < 0 && "neg")}
              onClick={() => onOpen(due.asset)}
            >
              {renewalLine(due, t)}
            </button>
          </li>
        ))}
      </ul>
    </Card>
  );
}
