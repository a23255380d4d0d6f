import type { ColumnAlign, ColumnId, InvoiceDesign } from "@/store/records/settings";
import { INV_COLUMNS, INV_FONTS } from "./choices";

type Sheet = Pick<InvoiceDesign, "paper" | "orientation">;

function sidesMm({ paper, orientation }: Sheet): [width: number, height: number] {
  const [short, long] = paper === "a5" ? [148, 210] : [210, 297];
  return orientation === "landscape" ? [long, short] : [short, long];
}

/** The width of the sheet in millimetres. */
export const designPaperMm = (design: Sheet) => sidesMm(design)[0];

/** The height of the sheet in millimetres. */
export const designPaperHmm = (design: Sheet) => sidesMm(design)[1];

/** The blank edge of the sheet in millimetres. */
export const designMarginMm = ({ margin }: Pick<InvoiceDesign, "margin">): number =>
  margin === "narrow" ? 8 : margin === "wide" ? 16 : 12;

/** The font families of a font of the designer. */
export const fontStack = (font: string) => (INV_FONTS.find(({ id }) => id === font) ?? INV_FONTS[0]).stack;

const columnOf = (column: ColumnId) => INV_COLUMNS.find(({ id }) => id === column);

/** Where a column's text stands unless the design says otherwise. */
export const defaultColAlign = (column: ColumnId): ColumnAlign => columnOf(column)?.align ?? "right";

const STRETCH = { narrow: 0.65, normal: 1, wide: 1.6 };

/** Each column's share of the table in percent, to one decimal. The sum may miss 100. */
export function colWidthPercents(columns: readonly ColumnId[], colWidth: InvoiceDesign["colWidth"]): number[] {
  const weights = columns.map((id) => (columnOf(id)?.weight ?? 0) * STRETCH[colWidth[id] ?? "normal"]);
  const all = weights.reduce((sum, weight) => sum + weight, 0);
  return weights.map((weight) => Math.round((weight / all) * 1000) / 10);
}
