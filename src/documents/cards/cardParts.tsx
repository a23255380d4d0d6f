import type { CSSProperties, ReactNode } from "react";

// A card becomes a picture, and must look the same in every theme: all its styles stand on its own elements.
export const GREY = "#5c5c5c";
export const TABLE: CSSProperties = { width: "100%", borderCollapse: "collapse", fontSize: 12 };

/** The white sheet of a card. */
export function Paper({ width, margin, children }: { width: number; margin: number; children: ReactNode }) {
  return (
    <div
      style={{
        boxSizing: "border-box",
        width,
        padding: margin,
        borderRadius: 8,
        background: "#fff",
        color: "#141414",
        font: '400 12px/1.35 Arial, "Noto Sans Devanagari", "Noto Sans Bengali", sans-serif',
        textAlign: "left",
        overflowWrap: "anywhere",
      }}
    >
      {children}
    </div>
  );
}

/** The name of the business, and under it the lines that say what the card is. */
export function Heading({ name, size, children }: { name: string; size: number; children: ReactNode }) {
  return (
    <div style={{ display: "grid", gap: 4, textAlign: "center" }}>
      <div style={{ fontSize: size, fontWeight: 800 }}>{name}</div>
      {children}
    </div>
  );
}

/** A small line of lesser weight. */
export function GreyText({ children }: { children: ReactNode }) {
  return <div style={{ color: GREY, fontSize: 11 }}>{children}</div>;
}

/** Parts one block of a card from the next. */
export function DashedRule() {
  return <div style={{ margin: "10px 0", borderTop: "1px dashed #8a8a8a" }} />;
}

/** A label on the left and its value on the right. */
export type Pair = readonly [label: string, value: string];

interface PairsProps {
  rows: readonly Pair[];
  /** The side that may run over several lines; the other stays in one piece. */
  long: "label" | "value";
  bold?: boolean;
}

/** A table without lines. */
export function Pairs({ rows, long, bold }: PairsProps) {
  const cell = (side: typeof long): CSSProperties => ({
    padding: "2px 0",
    verticalAlign: "baseline",
    whiteSpace: side === long ? "normal" : "nowrap",
  });
  return (
    <table style={TABLE}>
      <tbody>
        {rows.map(([label, value], at) => (
          <tr key={at}>
            <td style={cell("label")}>{label}</td>
            <td style={{ ...cell("value"), paddingLeft: 12, textAlign: "right", fontWeight: bold ? 700 : 400 }}>
              {value}
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/** The figure that a card is about. */
export function Total({ label, amount, size }: { label: string; amount: string; size: number }) {
  return (
    <div style={{ display: "flex", justifyContent: "space-between", gap: 12, fontSize: size, fontWeight: 800 }}>
      <span>{label}</span>
      <span>{amount}</span>
    </div>
  );
}
