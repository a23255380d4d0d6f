import { useVirtualizer } from "@tanstack/react-virtual";
import { memo, useLayoutEffect, useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { useT } from "@/language/useT";
import type { LedgerRow } from "@/store/parties/ledger";
import "./styles/khata.css";

type Line = Pick<LedgerRow, "date" | "ref" | "debit" | "credit" | "balance">;

interface KhataTableProps {
  /** Whose account it is, for screen readers. */
  label: string;
  /** Oldest first. Keep the list the same while something is typed beside it. */
  rows: readonly Line[];
  /** Stands in place of the rows while there are none. */
  empty?: string;
  /** For who sees only some of the lines, so that a balance would be made up. */
  hidesBalance?: boolean;
  /** "bleed" in a dialog; a "max-h-…" for another height. */
  className?: string;
}

/** An account of any length. It scrolls by itself, draws only what is in view, and shows its newest lines first. */
export const KhataTable = memo(function KhataTable({
  label,
  rows,
  empty = "Nothing yet.",
  hidesBalance,
  className,
}: KhataTableProps) {
  const t = useT();
  const frame = useRef<HTMLElement>(null);
  const [rowHeight] = useState(() => (matchMedia("(min-width: 640px)").matches ? 37 : 53));
  // eslint-disable-next-line react/incompatible-library -- only this table reads it, and is drawn anew with it
  const lines = useVirtualizer({
    count: rows.length,
    getScrollElement: () => frame.current,
    estimateSize: () => rowHeight,
    overscan: 8,
  });
  useLayoutEffect(() => {
    // The dialog around it has no size before it is shown.
    const next = requestAnimationFrame(() => lines.scrollToEnd());
    return () => cancelAnimationFrame(next);
  }, [lines, rows.length]);

  const shown = lines.getVirtualItems();
  const room = { paddingTop: shown[0]?.start, paddingBottom: lines.getTotalSize() - (shown.at(-1)?.end ?? 0) };
  return (
    // The keyboard scrolls it too.
    <section ref={frame} className={cn("khata-table", className)} aria-label={label} tabIndex={0}>
      <table className="ledger" aria-label={label} aria-rowcount={rows.length + 1}>
        <thead>
          <tr aria-rowindex={1}>
            {["date", "Entry", "Bill", "paid", "balance"].map((name, at) => (
              <th key={name} scope="col" className={at > 1 ? "n" : undefined}>
                {t(name)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody style={room}>
          {shown.map(({ index }) => {
            const { date, ref, debit, credit, balance } = rows[index]!;
            return (
              <tr key={index} ref={lines.measureElement} data-index={index} aria-rowindex={index + 2}>
                <td>{fmtDate(date)}</td>
                <td>{ref}</td>
                <td className="n">{debit ? inr(debit) : ""}</td>
                <td className="n pos">{credit ? inr(credit) : ""}</td>
                <td className="n font-bold">{hidesBalance ? "—" : inr(balance)}</td>
              </tr>
            );
          })}
        </tbody>
      </table>
      {rows.length === 0 && <p className="small p-4 text-center">{empty}</p>}
    </section>
  );
});
