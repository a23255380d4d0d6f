import { inrShort } from "@/base/money";
import { useT } from "@/language/useT";
import { ChartFrame, NoTrend } from "./ChartFrame";
import { barBoxes, BARS_WIDTH, labelStep } from "./geometry";
import { type ChartProps, pointsOf, useChartFocus } from "./useChartFocus";

interface BarsProps extends ChartProps {
  data: readonly number[];
  labels: readonly string[];
  /** Of the tallest bar, against a width of 320. */
  height?: number;
}

/** One bar for each value; the tallest stands out. */
export function Bars({ data, labels, height = 120, name = "Value", format = inrShort, onSelect }: BarsProps) {
  const t = useT();
  const points = pointsOf(data, labels);
  const bars = barBoxes(data, height);
  const step = labelStep(labels);
  const gap = bars.length > 1 ? bars[1].x - bars[0].width : 0;
  const viewBox = [BARS_WIDTH, height + 22] as const;
  const anchorOf = (index: number) => ({ x: bars[index].x + bars[index].width / 2, y: bars[index].y });
  const [focus, drawing] = useChartFocus({ points, viewBox, anchorOf, onSelect });
  if (points.length < 2) return <NoTrend only={points[0]} height={height} format={format} />;

  return (
    <ChartFrame
      name={name}
      instruction={`${name} bar chart, ${points.length} points. Use the left and right arrow keys to read each bar.`}
      focus={focus}
      valuesOf={({ value }) => [format(value)]}
    >
      <svg
        ref={drawing}
        className="chart-bars"
        role="img"
        aria-label={t("ch_bar")}
        viewBox={`0 0 ${viewBox.join(" ")}`}
      >
        {points.map(({ index }) => {
          const { isTop, ...box } = bars[index];
          const isRead = focus.point?.index === index;
          return (
            <g key={index}>
              <rect
                {...box}
                className="chart-bar"
                rx={Math.min(6, box.width / 3)}
                data-top={isTop}
                data-read={isRead}
                style={{ animationDelay: `${Math.min(45, 540 / points.length) * index}ms` }}
              />
              <text x={anchorOf(index).x} y={height + 15} textAnchor="middle" data-read={isRead}>
                {index % step === Math.floor(step / 2) && index + (step - 1) / 2 < points.length && labels[index]}
              </text>
              <rect
                x={box.x - gap / 2}
                width={box.width + gap}
                height={viewBox[1]}
                fill="transparent"
                {...focus.target(index)}
              />
            </g>
          );
        })}
      </svg>
    </ChartFrame>
  );
}
