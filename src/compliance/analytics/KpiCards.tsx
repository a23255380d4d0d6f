import { inr } from "@/base/money";
import { Figures, Stat } from "@/kit/Stat";
import { useT } from "@/language/useT";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { pctChange, type WindowFigures } from "./buckets";

/** The six figures of a window, against the window before it. */
export function KpiCards({ now, before }: { now: WindowFigures; before: WindowFigures }) {
  const t = useT();
  const seesCosts = useSeesCosts();
  const { profit, margin } = now;
  const change = (figure: "revenue" | "expense" | "profit" | "bills") => pctChange(now[figure], before[figure]);
  return (
    <Figures className="sm:grid-flow-row sm:grid-cols-3">
      <KpiCard label={t("an_revenue")} value={inr(now.revenue)} delta={change("revenue")} tone="pos" />
      <KpiCard label={t("an_expenses")} value={inr(now.expense)} delta={change("expense")} deltaInvert tone="neg" />
      {seesCosts ? (
        <KpiCard
          label={t(profit < 0 ? "an_loss" : "an_profit")}
          value={inr(Math.abs(profit))}
          delta={change("profit")}
          tone={profit < 0 ? "neg" : "pos"}
        />
      ) : (
        <KpiCard label={t("an_profit")} value="—" />
      )}
      <KpiCard label={t("an_sales")} value={String(now.bills)} delta={change("bills")} />
      <KpiCard label={t("an_avg_bill")} value={inr(now.averageBill)} />
      {seesCosts && margin !== null ? (
        <KpiCard
          label={t("an_margin")}
          value={`${margin}%`}
          note={margin < 0 ? "costs exceeded revenue" : "kept from every rupee earned"}
          tone={margin < 0 ? "neg" : "pos"}
        />
      ) : (
        <KpiCard label={t("an_margin")} value="—" note={margin === null ? "no sales in this window" : undefined} />
      )}
    </Figures>
  );
}

interface KpiCardProps {
  label: string;
  value: string;
  note?: string;
  /** The change in per cent. */
  delta?: number | null;
  /** A rise is bad news. */
  deltaInvert?: boolean;
  tone?: "pos" | "neg";
}

function KpiCard({ note, delta = null, deltaInvert = false, ...figure }: KpiCardProps) {
  const change = delta !== null && (
    <>
      <b className={delta < 0 === deltaInvert ? "pos" : "neg"}>
        {delta < 0 ? "▼" : "▲"} {Math.abs(delta)}%
      </b>{" "}
      vs before
    </>
  );
  return <Stat {...figure} sub={note ? <span className="whitespace-normal">{note}</span> : change} />;
}
