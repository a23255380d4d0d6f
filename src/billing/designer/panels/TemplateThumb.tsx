import type { InvoiceDesign } from "@/store/records/settings";

type Look = Partial<Pick<InvoiceDesign, "layout" | "table" | "accent">>;
type Bar = [x: number, y: number, width: number, height: number, colour: string];

// Paper is white in both themes, so these are no tokens.
const GREY = "#c8ced3";
const LIGHT = "#e6e9ec";
const FAINT = "#f6f7f8";

// prettier-ignore
function header(layout: Look["layout"], accent: string): Bar[] {
  switch (layout) {
    case "center": return [[26, 8, 24, 5, accent], [20, 16, 36, 2, GREY], [25, 20, 26, 2, GREY]];
    case "dual": return [[8, 8, 20, 7, accent], [8, 18, 28, 2, GREY], [52, 8, 16, 7, GREY]];
    case "folder": return [[8, 9, 28, 10, accent], [8, 19, 60, 1, GREY]];
    case "wave": return [[0, 0, 76, 20, accent]];
    default: return [[8, 8, 14, 8, accent], [26, 11, 26, 2, GREY], [8, 20, 60, 1, accent]];
  }
}

// prettier-ignore
function goods(table: Look["table"], accent: string): Bar[] {
  switch (table) {
    case "bold": return [[8, 42, 60, 9, accent], [8, 69, 60, 1, accent]];
    case "striped": return [[8, 42, 60, 9, LIGHT], [8, 60, 60, 9, `${accent}22`]];
    case "boxed": return [[8, 42, 60, 28, GREY], [9, 43, 58, 8, FAINT], [9, 52, 58, 8, "#fff"], [9, 61, 58, 8, "#fff"]];
    default: return [[8, 42, 60, 9, FAINT]];
  }
}

/** A bill in miniature: header, buyer, table and total. */
export function TemplateThumb({ layout = "classic", table = "boxed", accent = "#0e7a4f" }: Look) {
  // prettier-ignore
  const bars: Bar[] = [
    ...header(layout, accent),
    [8, 28, 32, 2, GREY], [8, 33, 22, 2, GREY],
    ...goods(table, accent),
    [12, 55, 30, 2, GREY], [54, 55, 10, 2, GREY], [12, 64, 22, 2, GREY], [54, 64, 10, 2, GREY],
    [8, 78, 60, 1, LIGHT], [8, 84, 18, 3, GREY], [48, 83, 20, 5, accent],
  ];
  return (
    <svg
      className="rounded-sm border"
      style={{ background: "#fff" }}
      width={76}
      height={98}
      viewBox="0 0 76 98"
      aria-hidden
    >
      {bars.map(([x, y, width, height, fill]) => (
        <rect key={`${x} ${y}`} x={x} y={y} width={width} height={height} fill={fill} />
      ))}
    </svg>
  );
}
