import { QrCode } from "lucide-react";
import { type ReactNode, useRef, useState } from "react";
import { LONGEST_UPI_ID } from "@/base/links";
import { FormGrid } from "@/kit/Form";
import { ErrorNote } from "@/kit/Note";
import { QrBox } from "@/kit/QrBox";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { ProfileField } from "./ProfileField";
import { readOwnQr } from "./ownQr";
import { profileWriter } from "./profileWriter";

/** The UPI id at which the business is paid, and the QR that bills and slips show for it. */
export function UpiCard() {
  const t = useT();
  const { upiId, upiName, name, qrImage } = useBiz((state) => state.business);
  const picker = useRef<HTMLInputElement>(null);
  const [error, setError] = useState("");

  async function upload(input: HTMLInputElement) {
    const file = input.files?.[0];
    // The same file can be chosen again after it was removed.
    input.value = "";
    if (!file) return;
    const write = profileWriter();
    const read = await readOwnQr(platform, file);
    setError(read.ok ? "" : read.error);
    if (read.ok) write({ qrImage: read.qrImage });
  }
  const pick = () => picker.current?.click();

  return (
    <SettingCard
      icon={<QrCode />}
      title="UPI collection"
      sub="Your QR appears on salary payments + dashboard. Amount auto-fills."
    >
      <FormGrid onPhone={1}>
        <ProfileField
          field="upiId"
          label={t("sal_upi_id")}
          maxLength={LONGEST_UPI_ID}
          placeholder="yourshop@upi"
          inputMode="email"
          autoCapitalize="none"
          spellCheck={false}
          clean={(text) => text.trim()}
          hint={qrImage && "Bills keep your uploaded QR. Remove it below if it pays another ID."}
        />
        <ProfileField field="upiName" label="UPI display name" placeholder={t("on_shop_name")} />
      </FormGrid>
      {qrImage || upiId ? (
        <div className="flex items-center gap-4">
          <span className="shrink-0">
            <QrBox upiId={upiId} name={upiName || name || t("inv_merchant")} qrImage={qrImage} size={96} />
          </span>
          <div className="grid justify-items-start gap-1 wrap-anywhere">
            <b>{qrImage ? t("sal_your_qr") : upiId}</b>
            <p className="small">
              {qrImage
                ? "Used on salary, receipts & invoices."
                : "Auto QR from UPI ID. Works with GPay, PhonePe, Paytm."}
            </p>
            {qrImage ? (
              <TextButton onClick={() => useBiz.getState().setBusiness({ qrImage: "" })}>
                Remove & auto-generate
              </TextButton>
            ) : (
              <TextButton onClick={pick}>Upload my own QR instead</TextButton>
            )}
          </div>
        </div>
      ) : (
        <p className="muted">
          Add a UPI ID above to auto-generate your QR — or upload your printed QR directly:{" "}
          <TextButton onClick={pick}>upload QR</TextButton>
        </p>
      )}
      {error && <ErrorNote>{error}</ErrorNote>}
      <input ref={picker} type="file" accept="image/*" hidden onChange={(event) => void upload(event.target)} />
    </SettingCard>
  );
}

function TextButton({ onClick, children }: { onClick: () => void; children: ReactNode }) {
  return (
    <button type="button" className="link py-1 text-start" onClick={onClick}>
      {children}
    </button>
  );
}
