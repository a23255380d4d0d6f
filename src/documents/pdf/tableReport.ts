import { APP_NAME } from "@/base/config";
import { timeStamp } from "@/base/dates";
import type { Lettering } from "@/platform/lettering";
import { createTextPdf, type TextPdf, type TextStyle } from "./textPdf";

export interface ReportSection {
  title?: string;
  note?: string;
  head: readonly string[];
  rows: readonly (readonly (string | number)[])[];
  /** Shares of the page's width. Without one for each column, all are equally wide. */
  widths?: readonly number[];
  /** The columns that are aligned to the right, counted from 0. */
  numeric?: readonly number[];
}

export interface TableReport {
  filename: string;
  title: string;
  subtitle?: string;
  businessName?: string;
  meta?: readonly { label: string; value: string }[];
  footer?: string;
  sections: readonly ReportSection[];
}

/** In millimetres. */
const [LEFT, WIDTH, TOP, BOTTOM, FOOT] = [14, 182, 14, 281, 289];

const ink = (size: number, bold = false): TextStyle => ({ size, bold, color: "#17201c" });
const muted = (size: number): TextStyle => ({ size, color: "#6b6b6b" });

/** Lays a report out on A4 pages: a title, a grid of figures, tables, and the number of each page. */
export function buildTableReport(report: TableReport, lettering: Lettering): File {
  const { title, subtitle, businessName, meta = [], footer = APP_NAME } = report;
  const pdf = createTextPdf(lettering);
  let top = TOP;

  const makeRoom = (height: number) => {
    if (top + height <= BOTTOM) return;
    pdf.addPage();
    top = TOP;
  };
  const line = (text: string | undefined, style: TextStyle, baseline: number, height: number) => {
    if (!text) return;
    pdf.text(fit(pdf, text, WIDTH, style), LEFT, top + baseline, style);
    top += height;
  };

  const table = ({ head, rows, widths, numeric }: ReportSection) => {
    const columns = head.map((_, at) => WIDTH * (widths?.length === head.length ? widths[at] : 1 / head.length));
    const cells = (values: readonly (string | number)[], baseline: number, style: TextStyle) => {
      let left = LEFT;
      columns.forEach((width, at) => {
        const text = fit(pdf, String(values[at] ?? ""), width - 4, style);
        const x = numeric?.includes(at) ? left + width - 2 - pdf.widthOf(text, style) : left + 2;
        pdf.text(text, x, top + baseline, style);
        left += width;
      });
    };

    makeRoom(9);
    pdf.fill(LEFT, top, WIDTH, 7, "#f3f1ea");
    cells(head, 4.8, ink(8.5, true));
    top += 7;
    for (const row of rows) {
      makeRoom(7);
      cells(row, 5, ink(9));
      pdf.rule(LEFT, LEFT + WIDTH, top + 6.5, 0.2, "#e7e3d6");
      top += 8.5;
    }
  };

  line(title, ink(17, true), 5, 10);
  line(subtitle, muted(10), 3, 7);
  line(`${businessName ? `${businessName}  ·  ` : ""}Generated ${timeStamp()}`, muted(8.5), 3, 8);

  meta.forEach(({ label, value }, at) => {
    const [x, y] = [LEFT + (at % 3) * (WIDTH / 3), top + Math.floor(at / 3) * 11];
    pdf.text(label.toUpperCase(), x, y, muted(7.5));
    pdf.text(fit(pdf, value, WIDTH / 3 - 4, ink(11, true)), x, y + 4.5, ink(11, true));
  });
  if (meta.length > 0) top += 11 * Math.ceil(meta.length / 3) + 4;

  for (const section of report.sections) {
    makeRoom(26);
    line(section.title, ink(11.5, true), 4, 8);
    line(section.note, muted(8.5), 3, 6.5);
    table(section);
    top += 7;
  }

  pdf.onEveryPage((number, count) => {
    const counted = `Page ${number} of ${count}`;
    pdf.text(footer, LEFT, FOOT, muted(7.5));
    pdf.text(counted, LEFT + WIDTH - pdf.widthOf(counted, muted(7.5)), FOOT, muted(7.5));
  });
  return pdf.toFile(report.filename);
}

/** A text that is too wide ends in "...". A letter is never parted from its signs. */
function fit(pdf: TextPdf, text: string, width: number, style: TextStyle): string {
  if (pdf.widthOf(text, style) <= width) return text;
  const letters = Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment);
  const cut = (length: number) => `${letters.slice(0, length).join("")}...`;
  // By halves: letter by letter, a text of some pages would take minutes.
  let [fitting, tooLong] = [1, letters.length];
  while (tooLong - fitting > 1) {
    const half = Math.floor((fitting + tooLong) / 2);
    if (pdf.widthOf(cut(half), style) > width) tooLong = half;
    else fitting = half;
  }
  return cut(fitting);
}
