import { upiLink } from "@/base/links";
import QrCode from "./QrCode";

interface QrBoxProps {
  upiId?: string;
  name?: string;
  /** Rupees that the payer need not type. */
  amount?: number;
  /** The shop's own picture of its QR code; it wins over the UPI id. */
  qrImage?: string;
  size?: number;
}

/** The code that is scanned to pay somebody, if they have one. */
export function QrBox({ upiId = "", name = "", amount, qrImage, size = 140 }: QrBoxProps) {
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
  return <QrCode text={upiLink(upiId, name, amount)} size={size} label="UPI QR" />;
}
