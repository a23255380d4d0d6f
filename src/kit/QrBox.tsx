import { lazy, Suspense } from "react";
import { upiLink } from "@/base/links";

const QrCode = lazy(() => import("./QrCode"));

interface QrBoxProps {
  upiId?: string;
  name?: string;
  /** The shop's own picture of its QR code; it wins over the UPI id. */
  qrImage?: string;
  size?: number;
}

/** The code that customers scan to pay, if the shop has one. */
export function QrBox({ upiId = "", name = "", qrImage, size = 140 }: QrBoxProps) {
  if (qrImage)
    return (
      <img
        className="qr object-contain"
        src={qrImage}
        alt="UPI QR"
        width={size}
        height={size}
        style={{ width: size, height: size }}
      />
    );
  if (!upiId.trim()) return null;
  return (
    <Suspense fallback={<div className="skel" style={{ width: size, height: size }} />}>
      <QrCode text={upiLink(upiId, name)} size={size} label="UPI QR" />
    </Suspense>
  );
}
