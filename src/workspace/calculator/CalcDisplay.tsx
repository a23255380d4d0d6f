import type { ReactNode } from "react";
import { Card } from "@/kit/Card";

/** From these lengths on, the figure is drawn a step smaller. */
const SMALLER_FROM = [10, 13, 16];

interface CalcDisplayProps {
  label: string;
  value: string;
  sub: string;
  /** What comes of it; stands below, on the same sheet. */
  children: ReactNode;
}

/** The figure being typed, large enough to be read across the counter. */
export function CalcDisplay({ label, value, sub, children }: CalcDisplayProps) {
  const step = SMALLER_FROM.filter((length) => value.length >= length).length;
  return (
    <Card pad="none">
      <div className="calc-display">
        <span className="cap">{label}</span>
        <output className="money" aria-label={label} data-step={step}>
          {value}
        </output>
        <span className="small">{sub}</span>
      </div>
      <div className="calc-result">{children}</div>
    </Card>
  );
}
