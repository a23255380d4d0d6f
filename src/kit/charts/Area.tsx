import { type PointerEvent, useId } from "react";
import { inrShort } from "@/base/money";
import { ChartFrame, NoTrend } from "./ChartFrame";
import { AREA_WIDTH, gridLevels, topOf, trendScale } from "./geometry";
import { type ChartProps, pointsOf, useChartFocus } from "./useChartFocus";

export interface ChartSeries {
  name: string;
  data: readonly number[];
  color: string;
}

interface AreaProps extends ChartProps {
  labels: readonly string[];
  /** The first one is filled, and says how many points there are. */
  series: readonly ChartSeries[];
  /** Against a width of 720. */
  height?: number;
}

const ENDS = ["start", "middle", "end"] as const;

/** How figures went over time: a line for each series. */
export function Area({ labels, series, height = 190, name = "Trend", format = inrShort, onSelect }: AreaProps) {
  const fill = useId();
  const points = pointsOf(series[0]?.data ?? [], labels);
  const last = points.length - 1;
  const top = topOf(series.flatMap(({ data }) => data));
  const { baseline, x, y, nearest } = trendScale(points.length, top, height);
  const anchorOf = (index: number) => ({ x: x(index), y: y(points[index].value) });
  const [focus, drawing] = useChartFocus({ points, viewBox: [AREA_WIDTH, height], anchorOf, onSelect });
  if (points.length < 2) return <NoTrend only={points[0]} height={height} format={format} />;

  const { point } = focus;
  const line = ({ data }: ChartSeries) => data.map((value, at) => `${x(at).toFixed(1)},${y(value).toFixed(1)}`);
  const across = (index: number) => `${(x(index) / AREA_WIDTH) * 100}%`;
  const down = (units: number) => `${(units / height) * 100}%`;
  const under = ({ clientX, currentTarget }: PointerEvent) => {
    const { left, width } = currentTarget.getBoundingClientRect();
    return nearest(((clientX - left) / width) * AREA_WIDTH);
  };

  return (
    <ChartFrame
      name={name}
      instruction={`${name} trend chart, ${points.length} points. Use the left and right arrow keys to read each point.`}
      focus={focus}
      valuesOf={({ index }) => series.map((each) => `${each.name} ${format(each.data[index] ?? 0)}`)}
    >
      <svg
        ref={drawing}
        className="chart-trend"
        role="img"
        aria-label={`${name} trend chart`}
        style={{ aspectRatio: `${AREA_WIDTH} / ${height}`, minHeight: height * 0.85 }}
        onPointerMove={(event) => focus.focus(under(event))}
        onPointerDown={(event) => focus.press(under(event), event)}
        onPointerLeave={focus.leave}
      >
        {/* Only the plot is stretched to the box: the labels and the mark keep their size on a phone. */}
        <svg viewBox={`0 0 ${AREA_WIDTH} ${height}`} preserveAspectRatio="none">
          <linearGradient id={fill} x2="0" y2="1">
            <stop stopColor={series[0].color} stopOpacity={0.28} />
            <stop offset="1" stopColor={series[0].color} stopOpacity={0.02} />
          </linearGradient>
          {gridLevels(top).map((level) => (
            <line key={level} x2={AREA_WIDTH} y1={y(level)} y2={y(level)} />
          ))}
          <polygon
            points={[...line(series[0]), `${x(last)},${baseline}`, `${x(0)},${baseline}`].join(" ")}
            fill={`url(#${fill})`}
          />
          {series.map((each) => (
            <polyline key={each.name} points={line(each).join(" ")} stroke={each.color} />
          ))}
        </svg>
        {point && <circle cx={across(point.index)} cy={down(y(point.value))} r={4} fill={series[0].color} />}
        {[0, Math.floor(last / 2), last].map((index, at) => (
          <text
            key={ENDS[at]}
            x={across(index)}
            y={down(height - 2)}
            textAnchor={ENDS[at]}
            data-read={point?.index === index}
          >
            {/* Of two points, the middle one is the first again. */}
            {(at === 0 || index > 0) && labels[index]}
          </text>
        ))}
      </svg>
    </ChartFrame>
  );
}
