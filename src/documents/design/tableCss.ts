import type { InvoiceDesign } from "@/store/records/settings";
import { giving } from "../page/shell";
import { designMarginMm, designPaperMm } from "./measures";
import { tint, type Sheet } from "./sheet";

/** A column whose texts are not broken over lines, as markup. */
interface FigureColumn {
  head: string;
  cells: string[];
}

/** The look of the table of goods. One too wide for the paper first gives up padding, then the size of its letters. */
export function tableCss(sheet: Sheet, figures: FigureColumn[]): string {
  const { design, px } = sheet;
  const tight = design.layout === "compact" || design.density === "compact";
  const [above, beside] =
    design.table === "compact" ? [2.5, 5] : tight ? [3, 6] : design.density === "relaxed" ? [9, 8] : [6, 7];
  const text = px(tight ? 12 : 13);

  const room = ((designPaperMm(design) - 2 * designMarginMm(design)) * 96) / 25.4;
  const letters = figures.reduce((sum, column) => sum + widthOf(column, design, text, px(10)), NAME_EMS * px(12));
  const columns = figures.length + 1;
  const padding = Math.max(3, Math.min(beside, Math.floor(((room - letters) / columns - 1) / 2)));
  const shrink = Math.min(1, (room - columns * (2 * padding + 1)) / letters);
  const fitted = (size: number) => Math.floor(size * shrink * 10) / 10;
  // The small print wraps, so it only has to stay below the names.
  const small = Math.min(px(9), fitted(px(12)));

  return `.goods{margin-top:${giving(2, design.layout === "compact" ? 6 : 8)};font-size:${fitted(text)}px}
.goods th,.goods td{padding:${giving(2, above)} ${padding}px;border:0;vertical-align:top}
.goods th{font-size:${fitted(px(10))}px;text-transform:uppercase;background:none}
.right{text-align:right;white-space:nowrap}
.goods .item{overflow-wrap:anywhere}
.name{font-size:${fitted(px(12))}px;font-weight:600}
.sub{font-size:${small}px;color:#666;white-space:pre-line}
b.sum{display:block;text-align:right;white-space:nowrap}
${STYLES[design.table](sheet, padding < beside ? padding : px(7))}`;
}

/** The least room for the names of the goods, in their own letter heights. */
const NAME_EMS = 8;
/** The width of a digit in letter heights, in the widest font that may stand in for each. */
const DIGIT_EMS = { helvetica: 0.57, serif: 0.62, mono: 0.61, rounded: 0.64 };

/** An estimate on the safe side: a page is made without a browser that could measure it. */
function widthOf({ head, cells }: FigureColumn, { font }: InvoiceDesign, text: number, headText: number): number {
  const isMono = font === "mono";
  const digitsOf = (html: string) => {
    const plain = html.replace(/<[^>]+>/g, "");
    const thin = isMono ? 0 : plain.replace(/[^ ,.]/g, "").length;
    return (plain.length - thin / 2) * (!isMono && html.startsWith("<b") ? 1.1 : 1);
  };
  const longest = cells.reduce((most, cell) => Math.max(most, digitsOf(cell)), 0);
  return DIGIT_EMS[font] * Math.max(longest * text, head.length * headText * (isMono ? 1.08 : 1.35));
}

const STYLES: Record<InvoiceDesign["table"], (sheet: Sheet, beside: number) => string> = {
  light: () => `.goods th{border-bottom:1.4px solid #9a9a9a}
.goods .row td{border-bottom:1px solid #e6e6e6}`,
  boxed: () => `.goods th{background:#f0f0f0}
.goods th,.goods .row td{border:solid #333;border-width:0 1px 1px 0}
.goods th{border-top-width:1px}
.goods tr>:first-child{border-left-width:1px}`,
  bold: ({
    design: { accent },
  }) => `.goods th{background:${tint(accent, 0.92)};color:#1c2b27;border-bottom:2.5px solid ${accent}}
.goods .row td{border-bottom:1px solid #e8e8e8}
.name{font-weight:700}`,
  striped: ({ design }) => `.goods th{background:#f2f4f3;border-bottom:1.4px solid #c9c9c9}
.even td{background:${tint(design.accent, 0.965)}}`,
  bubble: ({ design, px }, beside) => `.goods{border-spacing:0 5px}
.goods th{background:${tint(design.accent, 0.92)};padding:${px(7)}px ${beside}px}
.goods .row td{background:#fff;border:solid #ececec;border-width:1px 0}
.goods th:first-child,.goods .row td:first-child{border-left-width:1px;border-radius:8px 0 0 8px}
.goods th:last-child,.goods .row td:last-child{border-right-width:1px;border-top-right-radius:8px;border-bottom-right-radius:8px}`,
  column: () => `.goods th{background:#fafafa;border-bottom:1.5px solid #333;text-align:center}
.goods .row td{border-bottom:1px solid #e4e4e4}
.goods th+th,.goods td+td{border-left:1px solid #e4e4e4}`,
  compact: () => `.goods th{background:#f5f5f5;border-bottom:1.2px solid #bbb}
.goods .row td{border-bottom:1px solid #e9e9e9}
.goods .item{padding-top:4px;padding-bottom:4px}`,
};
