import { inr } from "@/base/money";
import { useT } from "@/language/useT";
import { chartColor } from "./chartColor";
import { topOf } from "./geometry";
import "./charts.css";

interface RankRow {
  label: string;
  value: number;
  note?: string;
}

interface RankProps {
  /** Sorted already. The first six above 0 are shown. */
  rows: readonly RankRow[];
  format?: (value: number) => string;
  color?: string;
  emptyLabel?: string;
  name?: string;
}

/** The few largest of something, each with its bar. */
export function Rank({ rows, format = inr, color = chartColor(0), emptyLabel, name = "Ranking" }: RankProps) {
  const t = useT();
  const shown = rows.filter(({ value }) => value > 0).slice(0, 6);
  const top = topOf(shown.map(({ value }) => value));
  if (shown.length === 0) return <p className="muted">{emptyLabel ?? t("ch_nothing")}</p>;

  return (
    <ol className="chart-rank" aria-label={name}>
      {shown.map(({ label, value, note }, place) => (
        // Two rows may have one label.
        <li key={place}>
          <span className="cut">{label}</span>
          <b className="money">{format(value)}</b>
          <span className="chart-track">
            <i style={{ width: `${(value / top) * 100}%`, background: color, animationDelay: `${55 * place}ms` }} />
          </span>
          {note && <span className="small">{note}</span>}
        </li>
      ))}
    </ol>
  );
}
