import type { CSSProperties, FocusEvent, ReactNode } from "react";
import { createPortal } from "react-dom";
import { cn } from "@/base/classNames";
import { useT } from "@/language/useT";
import { useTopLayer } from "../useDialog";
import type { ChartFocus, ChartSelection, Place } from "./useChartFocus";
import "./charts.css";

interface ChartFrameProps {
  name: string;
  /** Tells a screen reader what the chart is and how to read it. */
  instruction: string;
  focus: ChartFocus;
  /** The values of a point, one text for each series. */
  valuesOf: (point: ChartSelection) => string[];
  className?: string;
  children: ReactNode;
}

/** Stands around a drawing: takes the keyboard, and shows and speaks the point that is being read. */
export function ChartFrame({ name, instruction, focus, valuesOf, className, children }: ChartFrameProps) {
  const { point, anchor } = focus;
  const values = point ? valuesOf(point) : [];

  const enter = ({ target }: FocusEvent) => {
    if (point) return;
    // The browser would do it a moment later, and leave the tooltip behind.
    if (target.matches(":focus-visible")) target.scrollIntoView({ block: "nearest" });
    focus.focus(0);
  };
  const leave = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!currentTarget.contains(relatedTarget)) focus.hide();
  };

  return (
    // No role names a picture that is read with the arrow keys.
    /* eslint-disable jsx-a11y/prefer-tag-over-role, jsx-a11y/no-noninteractive-element-interactions */
    <div
      className={cn("chart", point && "chart-read", className)}
      role="group"
      aria-roledescription="interactive chart"
      aria-label={instruction}
      tabIndex={0}
      onFocus={enter}
      onBlur={leave}
      onKeyDown={focus.onKeyDown}
    >
      {children}
      {point && anchor && <ChartTip anchor={anchor} name={name} value={values.join(" · ")} label={point.label} />}
      <ChartLive>{point && `${name}, ${point.label}: ${values.join(", ")}`}</ChartLive>
    </div>
  );
}

function ChartTip({ anchor, name, value, label }: { anchor: Place; name: string; value: string; label: string }) {
  const isBelow = anchor.y < 84;
  const place = { "--x": `${Math.round(anchor.x)}px`, top: Math.round(anchor.y + (isBelow ? 14 : -12)) };
  return createPortal(
    <div className={cn("chart-tip", isBelow && "chart-tip-below")} role="presentation" style={place as CSSProperties}>
      <span>{name}</span>
      <b>{value}</b>
      <span>{label}</span>
    </div>,
    useTopLayer(),
  );
}

function ChartLive({ children }: { children: ReactNode }) {
  return (
    <p className="sr" aria-live="polite" aria-atomic="true">
      {children}
    </p>
  );
}

/** Stands in place of a chart that has nothing to draw. */
export function ChartEmpty({ height, children }: { height: number; children: ReactNode }) {
  return (
    <p className="chart-empty" style={{ height }}>
      {children}
    </p>
  );
}

interface NoTrendProps {
  only?: ChartSelection;
  height: number;
  format: (value: number) => string;
}

/** Stands in place of a chart of fewer than two points. */
export function NoTrend({ only, height, format }: NoTrendProps) {
  const t = useT();
  return (
    <ChartEmpty height={height}>
      {only ? `${only.label}: ${format(only.value)}. One data point — add another to see a trend.` : t("ch_no_plot")}
    </ChartEmpty>
  );
}
