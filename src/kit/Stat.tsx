import type { CSSProperties, ReactNode } from "react";
import { cn } from "@/base/classNames";

const TONES = { ink: "", pos: "pos", green: "pos", neg: "neg", red: "neg", amber: "warn", gold: "gold" };

interface StatProps {
  label: ReactNode;
  value: ReactNode;
  sub?: ReactNode;
  tone?: keyof typeof TONES;
  /** Draws a frame, for a figure that stands alone; several stand together in `Figures`. */
  boxed?: boolean;
  className?: string;
}

/** One figure with its name above it and its reason below it. In a narrow place it grows smaller, and is never cut. */
export function Stat({ label, value, sub, tone = "ink", boxed, className }: StatProps) {
  const length = typeof value === "string" ? value.length : 1;
  return (
    <div className={cn("stat", boxed && "stat-box", className)}>
      <span className="cap">{label}</span>
      <span className={cn("value", TONES[tone])} style={{ "--length": length } as CSSProperties}>
        {value}
      </span>
      {sub && <span className="small">{sub}</span>}
    </div>
  );
}

/** The figures of a page on one sheet, ruled like a ledger. */
export function Figures({ children, className }: { children: ReactNode; className?: string }) {
  return <div className={cn("figures", className)}>{children}</div>;
}
