import type { ReactNode } from "react";
import { cn } from "@/base/classNames";

interface LedgerProps {
  /** What the table shows, for screen readers. */
  label: string;
  /** `figure` aligns a column of numbers to the right; give its cells the class "n". `sorted` tells screen readers. */
  columns: readonly { label: ReactNode; figure?: boolean; sorted?: "ascending" | "descending" }[];
  /** The lines: `<tr><td>…</td><td className="n">…</td></tr>`. */
  children: ReactNode;
  className?: string;
}

/** A table for comparing figures. It scrolls sideways rather than break an amount. */
export function Ledger({ label, columns, children, className }: LedgerProps) {
  return (
    // The keyboard scrolls it too.
    <div className="ledger-frame" tabIndex={0}>
      <table className={cn("ledger", className)} aria-label={label}>
        <thead>
          <tr>
            {columns.map((column, at) => (
              // Columns keep their places.
              <th key={at} scope="col" aria-sort={column.sorted} className={column.figure ? "n" : undefined}>
                {column.label}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>{children}</tbody>
      </table>
    </div>
  );
}

/** Amounts that add up: `<Sums lines={[["Taxable", "₹100"]]} total={["Total", <Money … />]} />`. */
export function Sums({
  lines,
  total,
  className,
}: {
  lines: readonly (readonly [ReactNode, ReactNode])[];
  total?: readonly [ReactNode, ReactNode];
  className?: string;
}) {
  return (
    <div className={cn("sums", className)}>
      {lines.map(([name, amount], at) => (
        <div key={at}>
          <span>{name}</span>
          <span>{amount}</span>
        </div>
      ))}
      {total && (
        <div className="total">
          <span>{total[0]}</span>
          <span>{total[1]}</span>
        </div>
      )}
    </div>
  );
}

/** A thin bar for a share of a whole, from 0 to 1. */
export function Meter({ share, label, tone }: { share: number; label: string; tone?: "gold" | "pos" | "neg" }) {
  const percent = Math.round(Math.min(Math.max(share, 0), 1) * 100);
  const colour = tone && (tone === "gold" ? "var(--gold-mark)" : `var(--${tone})`);
  return (
    // The browser's own meter cannot be drawn alike everywhere.
    <div
      className="meter"
      // eslint-disable-next-line jsx-a11y/prefer-tag-over-role
      role="meter"
      aria-label={label}
      aria-valuenow={percent}
      aria-valuemin={0}
      aria-valuemax={100}
    >
      <i style={{ width: `${percent}%`, background: colour }} />
    </div>
  );
}
