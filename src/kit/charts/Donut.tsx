import { inrShort } from "@/base/money";
import { useT } from "@/language/useT";
import { ChartEmpty, ChartFrame } from "./ChartFrame";
import { RING, ringSegments } from "./geometry";
import { type ChartProps, useChartFocus } from "./useChartFocus";

interface DonutSlice {
  label: string;
  value: number;
  color: string;
}

interface DonutProps extends ChartProps {
  /** Drawn clockwise from 12 o'clock. */
  slices: readonly DonutSlice[];
  size?: number;
}

const IN_LEGEND = 5;
const CENTRE = RING.box / 2;

/** The shares of a whole: a ring with the total in it, and a legend. */
export function Donut({ slices, size = 150, name = "Breakdown", format = inrShort, onSelect }: DonutProps) {
  const t = useT();
  const points = slices.map(({ label, value }, index) => ({ index, label, value }));
  const { total, segments } = ringSegments(slices.map(({ value }) => value));
  const anchorOf = (index: number) => segments[index].anchor;
  const [focus, drawing] = useChartFocus({ points, viewBox: [RING.box, RING.box], anchorOf, onSelect });
  if (!(total > 0))
    return <ChartEmpty height={size}>{t(slices.length ? "ch_no_period" : "ch_no_breakdown")}</ChartEmpty>;

  const Entry = onSelect ? "button" : "div";
  return (
    <ChartFrame
      className="chart-donut"
      name={name}
      instruction={`${name} donut chart, ${slices.length} segments, total ${format(total)}. Use the left and right arrow keys to read each segment.`}
      focus={focus}
      valuesOf={({ value }) => [format(value)]}
    >
      <svg ref={drawing} role="img" aria-label={t("ch_donut")} width={size} viewBox={`0 0 ${RING.box} ${RING.box}`}>
        <circle cx={CENTRE} cy={CENTRE} r={RING.radius} />
        {points.map(({ index }) => (
          <g key={index}>
            <path
              className="chart-segment"
              d={segments[index].path}
              pathLength={1}
              stroke={slices[index].color}
              data-read={focus.point?.index === index}
              style={{ animationDelay: `${70 * index}ms` }}
            />
            <path d={segments[index].path} stroke="transparent" strokeWidth={34} {...focus.target(index)} />
          </g>
        ))}
        {/* The colours come round again: a cut tells neighbours of one colour apart. */}
        {points
          .filter(({ value }) => value > 0 && value < total)
          .map(({ index }) => (
            <line
              key={index}
              x1={CENTRE}
              x2={CENTRE}
              y1={-1}
              y2={21}
              style={{ rotate: `${segments[index].start}turn` }}
            />
          ))}
        <text className="chart-total" x={CENTRE} y={60}>
          {format(total)}
        </text>
        <text x={CENTRE} y={76}>
          total
        </text>
      </svg>
      <ul className="chart-legend">
        {points.slice(0, IN_LEGEND).map(({ index, label }) => (
          <li key={index}>
            <Entry
              {...focus.target(index)}
              {...(onSelect && { type: "button", onClick: () => focus.select(index) })}
              onPointerDown={() => focus.focus(index)}
              data-read={focus.point?.index === index}
            >
              <i className="chart-dot" style={{ background: slices[index].color }} />
              <span className="cut">{label}</span>
              <b>{Math.round(segments[index].share * 100)}%</b>
            </Entry>
          </li>
        ))}
        {slices.length > IN_LEGEND && <li className="small px-2">+{slices.length - IN_LEGEND} more</li>}
      </ul>
    </ChartFrame>
  );
}
