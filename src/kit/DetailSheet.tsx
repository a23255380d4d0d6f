import type { ReactNode } from "react";
import { cn } from "@/base/classNames";

interface DetailSheetProps {
  /** What is so now. */
  children: ReactNode;
  /** What happened: beside it on a wide screen, below it on a phone. */
  past?: ReactNode;
  /** A last word below both. */
  note?: ReactNode;
  /** Buttons that stay under the thumb: the main one first, an icon for deleting last. */
  actions?: ReactNode;
}

/** Everything about one thing, in a `Modal`. */
export function DetailSheet({ children, past, note, actions }: DetailSheetProps) {
  return (
    <div className="detail">
      <div className="detail-sides">
        <div>{children}</div>
        {past && <div>{past}</div>}
      </div>
      {note && <div className="detail-note">{note}</div>}
      {actions && <footer className="dialog-foot detail-acts">{actions}</footer>}
    </div>
  );
}

/** Names with their values, ruled: `lines={[["Selling price", "₹120"], ["Profit", "₹18", "pos"]]}`. */
export function Facts({ lines }: { lines: readonly (readonly [name: string, value: ReactNode, tone?: string])[] }) {
  return (
    <dl className="rows text-sm">
      {lines.map(([name, value, tone], at) => (
        // A bill may have the same line twice.
        <div key={at} className="flex justify-between gap-3 py-2">
          <dt className="text-ink-2 wrap-anywhere">{name}</dt>
          <dd className={cn("max-w-2/3 flex-none text-end font-bold wrap-anywhere", tone)}>{value}</dd>
        </div>
      ))}
    </dl>
  );
}

interface DetailLineProps {
  /** Stands before the text: an icon. */
  start?: ReactNode;
  title: ReactNode;
  sub?: ReactNode;
  /** Stands at the right end: a figure, a button. */
  children?: ReactNode;
}

/** One line of a short list in a dialog, `<ul className="rows">`. Unlike a `Row`, it wraps its text and has no margin. */
export function DetailLine({ start, title, sub, children }: DetailLineProps) {
  return (
    <li className="detail-line">
      {start}
      <div>
        {title}
        {sub && <p className="small">{sub}</p>}
      </div>
      {children}
    </li>
  );
}
