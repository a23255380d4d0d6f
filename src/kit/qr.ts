import { encode } from "uqr";
import { escapeHtml } from "@/base/html";

/** The bytes that the largest code holds at level "L". */
const ROOM = 2953;

/** The dark squares of a QR code as one SVG path, and how many squares a side has; null for a text too long for any code. */
export function qrPath(text: string): { side: number; path: string } | null {
  if (new TextEncoder().encode(text).length > ROOM) return null;
  const { data, size } = encode(text, { ecc: "L", border: 0 });
  const path = data.flatMap((row, y) => row.map((dark, x) => (dark ? `M${x} ${y}h1v1h-1z` : ""))).join("");
  return { side: size, path };
}

/** A QR code as markup for a page to print; nothing for a text too long for one. */
export function qrSvg(text: string, size = 120): string {
  const code = qrPath(text);
  if (!code) return "";
  const { side, path } = code;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${side} ${side}" shape-rendering="crispEdges"><path fill="#fff" d="M0 0h${side}v${side}H0z"/><path fill="#000" d="${path}"/></svg>`;
}

/** The payment QR for a page to print: the shop's own picture of it, else the markup given. */
export function qrPrintHtml(qrImage: string | null | undefined, fallback: string): string {
  if (!qrImage) return fallback;
  // The picture may come from an imported backup.
  return `<img src="${escapeHtml(qrImage)}" style="width:120px;height:120px;object-fit:contain">`;
}
