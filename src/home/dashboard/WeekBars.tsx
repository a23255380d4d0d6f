import { useState } from "react";
import { shortDay } from "@/base/dates";
import { inr, inrShort } from "@/base/money";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { HomeCard } from "./HomeCard";
import { Rupees } from "./Rupees";
import type { DayTotals } from "./week";

/** The sales of the last seven days, a bar each. A day with more returns than sales has none. */
export function WeekBars({ days }: { days: readonly DayTotals[] }) {
  const t = useT();
  const [selected, select] = useState(days.length - 1);
  const bars = days.map((day) => ({ ...day, label: shortDay(day.date), value: Math.max(0, day.revenue) }));
  const largest = Math.max(1, ...bars.map(({ value }) => value));
  const sum = bars.reduce((total, { value }) => total + value, 0);
  const shown = bars[selected];

  return (
    <HomeCard className="home-week" title={t("db_sales_week")} more={{ label: t("sh_analytics"), to: "/analytics" }}>
      <p className="flex flex-wrap items-baseline gap-x-3">
        <b className="money money-lg">
          <Rupees value={sum} />
        </b>
        <span className="muted">
          {shown.label} · {inr(shown.value)} · {fill(t("db_bills_n"), { n: shown.bills })}
        </span>
      </p>
      <div className="home-bars">
        {bars.map(({ date, label, value }, place) => (
          <button
            key={date}
            type="button"
            aria-label={`${label}: ${inr(value)}`}
            aria-pressed={place === selected}
            onClick={() => select(place)}
            onPointerEnter={() => select(place)}
          >
            <i
              data-value={inrShort(value)}
              style={{ height: value > 0 ? `${Math.max(10, (value / largest) * 100)}%` : 0 }}
            />
            {label}
          </button>
        ))}
      </div>
      {sum === 0 && <p className="small mt-2 text-center">{t("db_no_sales_week")}</p>}
    </HomeCard>
  );
}
