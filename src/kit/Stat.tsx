import type { CSSProperties, ReactNode } from "react";
import { cn } from "@/base/classNames";

const TONES = { ink: "", pos: "pos", green: "pos", neg: "neg", red: "neg", amber: "warn", gold: "gold", blue: "info" };

export interface StatProps {
  label: ReactNode;
  value: ReactNode;
  sub?: ReactNode;
  tone?: keyof typeof TONES;
  /** Draws a frame, for a figure that stands alone; several stand together in `Figures`. */
  boxed?: boolean;
  /** Stands small after the figure: "/ 12". */
  suffix?: ReactNode;
  /** How many signs the figure has, where it is no plain text. */
  length?: number;
  /** Makes it a button that leads to the details. */
  onClick?: () => void;
  /** Stands between the figure and its reason: a `StackedBar`. */
  children?: ReactNode;
  className?: string;
}

/** One figure with its name above it and its reason below it. In a narrow place it grows smaller, and is never cut. */
export function Stat({
  label,
  value,
  sub,
  tone = "ink",
  boxed,
  suffix,
  length = typeof value === "string" ? value.length : 1,
  onClick,
  children,
  className,
}: StatProps) {
  const Tag = onClick ? "button" : "div";
  return (
    <Tag type={onClick && "button"} onClick={onClick} className={cn("stat", boxed && "stat-box", className)}>
      <span className="cap">{label}</span>
      <span className={cn("value", TONES[tone])} style={{ "--length": length } as CSSProperties}>
        {value}
        {suffix && <span className="small">{suffix}</span>}
      </span>
      {children}
      {sub && <span className="small">{sub}</span>}
    </Tag>
  );
}

/** The figures of a page on one sheet, ruled like a ledger. */
export function Figures({ children, className }: { children: ReactNode; className?: string }) {
  return <div className={cn("figures", className)}>{children}</div>;
}
