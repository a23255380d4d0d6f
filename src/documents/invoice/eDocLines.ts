import { fmtDate } from "@/base/dates";
import { qrPath } from "@/kit/qr";
import type { Invoice } from "@/store/records/sales";
import { esc } from "../page/shell";

/** What the government portals gave back for a bill, as lines for its details: signed QR code, IRN, e-way bill. */
export function eDocLines(invoice: Invoice): string[] {
  const { signedQr, irn, ackNo, ackDate, ewbNo, ewbValidTill } = invoice;
  return [
    signedQr ? signedQrCode(signedQr) : "",
    irn ? `<span style="font-size:.85em;word-break:break-all"><b>IRN:</b> ${esc(irn)}</span>` : "",
    ackNo ? `<b>Ack No:</b> ${esc(ackNo)}${ackDate ? ` · ${esc(fmtDate(ackDate))}` : ""}` : "",
    ewbNo ? `<b>E-way bill:</b> ${esc(ewbNo)}${ewbValidTill ? ` · valid till ${esc(fmtDate(ewbValidTill))}` : ""}` : "",
  ].filter(Boolean);
}

/** Nothing for a text longer than any code can hold: the numbers still print. */
function signedQrCode(text: string): string {
  const code = qrPath(text, "M");
  if (!code) return "";
  const { side, path } = code;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="100%" height="100%" viewBox="-1 -1 ${side + 2} ${side + 2}" shape-rendering="crispEdges"><path d="${path}"/></svg>`;
  return `<span style="display:inline-block;width:110px;height:110px;margin:4px 0">${svg}</span>`;
}
