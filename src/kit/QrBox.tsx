import { upiLink } from "@/base/links";
import { useT } from "@/language/useT";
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
  const t = useT();
  if (qrImage)
    return (
      <img
        className="qr object-contain"
        src={qrImage}
        alt={t("dz_show_qr")}
        width={size}
        height={size}
        style={{ width: size, height: size }}
      />
    );
  if (!upiId.trim()) return null;
  return <QrCode text={upiLink(upiId, name, amount)} size={size} label={t("dz_show_qr")} />;
}
