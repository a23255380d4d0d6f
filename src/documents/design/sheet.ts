import type { InvoiceDesign, ReceiptPrefs } from "@/store/records/settings";
import type { Bill } from "../invoice/bill";

/** Everything that the blocks of one designed page share. */
export interface Sheet extends Omit<Bill, "style"> {
  design: InvoiceDesign;
  prefs: ReceiptPrefs;
  /** What the paper calls itself. */
  title: string;
  /** The markup of the payment code. */
  qr: string;
}

/** A piece of markup, or a condition that did not hold. */
export type Line = string | false | 0 | undefined;

/** Those lines that have something to say, one below the other. */
export const stacked = (lines: Line[], className = "") =>
  lines.map((line) => (line ? `<div${className && ` class="${className}"`}>${line}</div>` : "")).join("");

/** Lines in a frame, under a heading. */
export const box = (heading: string, lines: Line[]) =>
  `<div class="box"><div class="heading">${heading}</div>${stacked(lines)}</div>`;

/** A number of a record, which a damaged backup may have turned into anything. */
export const figure = (value: unknown, otherwise = 0) => (Number.isFinite(value) ? (value as number) : otherwise);

/** A colour mixed toward white: 0 leaves it as it is, 1 is white. */
export const tint = (colour: string, share: number) =>
  colour.replace(/[0-9a-f]{2}/g, (pair) => {
    const channel = parseInt(pair, 16);
    return Math.round(channel + (255 - channel) * share)
      .toString(16)
      .padStart(2, "0");
  });
