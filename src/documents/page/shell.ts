import { escapeHtml } from "@/base/html";
import { PRINT_SCRIPT } from "@/platform/printScript";
import { scriptFonts } from "./scriptFonts";

interface SheetOptions {
  /** Height and margin of the sheet in millimetres. */
  paperH?: number;
  marginMm?: number;
  /** The page is shown inside a screen of the program: no desk around the sheet. */
  preview?: boolean;
  /** False for a page that must not open the print dialog. */
  autoPrint?: boolean;
}

/** Makes a value from a record or a setting safe in a page, as text and inside an attribute. */
export function esc(value: unknown): string {
  return escapeHtml(value as string);
}

/** A measure that shrinks, down to `least`, where a paper would otherwise need one more sheet (`closeGaps`). */
export const giving = (least: number, usual: number, unit = "px") =>
  `calc(${least}${unit} + ${+(usual - least).toFixed(2)}${unit}*var(--room,1))`;

/** The height of lines, which move closer together in the same way. */
export const lineHeight = (usual: number) => `line-height:${giving(1.15, usual, "")}`;

/**
 * Wraps the body of a document into a complete page that prints itself: a sheet of paper when `wide`, else a narrow
 * receipt. `css` comes last, so that a document can override what all documents share.
 */
export function shell(
  title: string,
  body: string,
  wide: boolean,
  css = "",
  paperMm = 210,
  { paperH, marginMm, preview, autoPrint }: SheetOptions = {},
): string {
  const fonts = scriptFonts(title + body);
  const paper = wide
    ? sheetCss(paperMm, paperH, marginMm, preview)
    : ".page{max-width:300px;margin:0 auto;padding:12px}";
  const styles = [
    // Some browsers darken each page that does not refuse it, payment codes included.
    ":root{color-scheme:only light}",
    ...fonts.map(({ face }) => face),
    "*{box-sizing:border-box;margin:0;padding:0}",
    `body{font-family:Arial,Helvetica,${fonts.map(({ family }) => `"${family}",`).join("")}sans-serif;line-height:1.3;text-rendering:geometricPrecision;color:#141414;background:#fff;-webkit-print-color-adjust:exact;print-color-adjust:exact}`,
    paper,
    wide ? WIDE : NARROW,
    SHARED,
    css,
  ];
  return `<!DOCTYPE html>
<html><head><meta charset="utf-8"><title>${esc(title)}</title><style>
${styles.filter(Boolean).join("\n")}
</style></head><body><div class="page">${body}</div>${autoPrint === false ? "" : `<script>${PRINT_SCRIPT}</script>`}</body></html>`;
}

function sheetCss(paperMm: number, paperH?: number, marginMm = 12, preview = false): string {
  const width = paperMm >= 280 ? 297 : paperMm >= 200 ? 210 : paperMm >= 100 ? 148 : 210;
  const height = paperH ?? (width >= 200 ? 297 : 210);
  const sheet = `width:${width}mm;min-height:${height - 1}mm;padding:${marginMm}mm;background:#fff`;
  return [
    `@page{size:${width}mm ${height}mm;margin:${marginMm}mm}`,
    preview
      ? `@media screen{body{background:transparent}.page{${sheet}}}`
      : `@media screen{body{background:#e9e9e7}.page{${sheet};margin:16px auto;box-shadow:0 2px 14px #0003}}`,
  ].join("\n");
}

const WIDE = `h1{font-size:26px;letter-spacing:.5px}
.small{font-size:12px}
table{font-size:13px}
th,td{padding:7px 8px}
.qr svg{height:auto}`;

const NARROW = `h1{font-size:19px;letter-spacing:.5px}
.small{font-size:11px}
table{font-size:11px}
th,td{padding:5px 4px}
.qr svg{width:120px;height:auto}`;

// Sums and all else that closes a bill stay with the last line of its goods, and small print with what is above it: no
// sheet holds only that. The last pixel of a sheet is not printed: a table as wide as the sheet would lose its right
// border. Each cell draws its own lines: of shared ones, Firefox leaves out the upright on every sheet but the last.
const SHARED = `.page{${lineHeight(1.3)}}
.center{text-align:center}
.muted{color:#5c5c5c}
table{width:calc(100% - 1px);border-collapse:separate;border-spacing:0;margin-top:10px}
th,td{border:solid #b4b4ae;border-width:0 1px 1px 0;text-align:left;vertical-align:baseline}
th{border-top-width:1px;background:#f0f0ee}
td:where(tbody:first-child>tr:first-child>*){border-top-width:1px}
:is(th,td):where(:first-child){border-left-width:1px}
.num{text-align:right;white-space:nowrap}
.totals td{border:0;padding:3px 4px}
.hr{border-top:1.5px dashed #3c3c3c;margin:10px 0}
.qr{text-align:center;margin-top:10px}
.upi{overflow-wrap:break-word}
.qr>.small{min-width:0}
.whole{display:inline-block}
.signatures{display:flex;justify-content:space-between;align-items:flex-end;gap:14px;margin-top:${giving(2, 14)}}
.signatures>div{flex:0 1 200px;padding-top:${giving(20, 34)};margin-left:auto;text-align:center}
.signatures>div:nth-last-child(2){margin-left:0}
.signatures>:has(img){padding-top:0}
.signatures img{display:block;max-height:${giving(28, 44)};max-width:100%;margin:0 auto 2px}
.caption{padding-top:2px;border-top:1px solid #8f8f8f;${lineHeight(1.35)}}
.closing{break-inside:avoid}
tr.sum,.closing,.closing>.small{break-before:avoid}
@media print{tr,th,td{break-inside:avoid}}`;
