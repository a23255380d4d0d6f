import { upiLink } from "@/base/links";
import { qrPrintHtml, qrSvg } from "@/kit/qr";
import type { Business } from "@/store/records/business";

const QR_SIZE = 140;

/** The code by which buyers pay, as markup for a page: the shop's own picture, else one made of its UPI id. */
export function paymentQr({ qrImage, upiId, upiName, name }: Business): string {
  if (!qrImage && !upiId) return "";
  return qrPrintHtml(qrImage, qrImage ? "" : qrSvg(upiLink(upiId, upiName || name || "Merchant"), QR_SIZE));
}
