import { fmtDate } from "@/base/dates";
import { qrPath } from "@/kit/qr";
import type { Invoice } from "@/store/records/sales";
import { esc } from "../page/shell";

/** What is not broken over two lines where it fits one. */
const whole = (html: string) => `<span class="whole">${html}</span>`;

/** What the government portals gave back for a bill, as lines for its details: IRN, acknowledgement, e-way bill. */
export function eDocLines({ irn, ackNo, ackDate, ewbNo, ewbValidTill }: Invoice): string[] {
  return [
    irn ? `<span style="font-size:.85em;word-break:break-all"><b>IRN:</b> ${esc(irn)}</span>` : "",
    ackNo ? `<b>Ack No:</b> ${whole(esc(ackNo))}` + (ackDate ? ` · ${whole(esc(fmtDate(ackDate)))}` : "") : "",
    ewbNo
      ? `<b>E-way bill:</b> ${whole(esc(ewbNo))}` +
        (ewbValidTill ? ` · ${whole(`valid till ${esc(fmtDate(ewbValidTill))}`)}` : "")
      : "",
  ].filter(Boolean);
}

/** The width of one square of the signed code in pixels: smaller ones run together in a PDF that is scanned. */
const SQUARE = 1.5;
/** The least room for the details beside the code, in pixels; where there is less, they stand below it. */
const BESIDE = 75;

/**
 * The signed code of an e-invoice, for the start of its details, which flow around it. Nothing for a text longer than any
 * code can hold: the numbers still print.
 */
export function signedCode({ signedQr }: Invoice): string {
  // Level "L" has the largest squares, and these count more than what it could make up for.
  const code = signedQr && qrPath(signedQr);
  if (!code) return "";
  const { side, path } = code;
  const size = side * SQUARE;
  const svg = `<svg style="display:block;margin:auto" xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${side} ${side}" shape-rendering="crispEdges"><path d="${path}"/></svg>`;
  return `<span class="signed" style="float:right;width:clamp(${size}px,(${size + BESIDE}px - 100%)*999,100%);margin:2px 0 4px 8px">${svg}</span>`;
}
