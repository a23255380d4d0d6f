import type { ChartSeries } from "./Area";

/** Which line of a trend is which. It stands at the end of the chart's heading. */
export function Legend({ series }: { series: readonly ChartSeries[] }) {
  return (
    <ul className="small shrink-0 gap-4 sm:flex">
      {series.map(({ name, color }) => (
        <li key={name} className="flex items-center gap-2">
          <i className="chart-dot" style={{ background: color }} />
          {name}
        </li>
      ))}
    </ul>
  );
}
