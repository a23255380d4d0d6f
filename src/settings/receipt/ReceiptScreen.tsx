import { ReceiptText } from "lucide-react";
import { ChoiceField } from "@/kit/Choice";
import { FormGrid } from "@/kit/Form";
import { SwitchRow } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { receiptStyle } from "@/documents/page/printSettings";
import { SectionShell } from "../shared/SectionShell";
import { SettingCard } from "../shared/SettingCard";

const JEWELLERY_DESIGNS = [
  { value: "pro", label: "Professional (recommended)" },
  { value: "classic", label: "Classic" },
] as const;

/** The page /settings/receipt: the words and the QR of a payment slip, and the look of jewellery bills. */
export function ReceiptScreen() {
  const t = useT();
  const { title, footer, showQR, jewelleryDesign } = receiptStyle(useBiz((state) => state.receiptPrefs));
  const change = useBiz((state) => state.setReceiptPrefs);

  return (
    <SectionShell title={t("st_receipt")} sub={t("st_receipt_sub")}>
      <SettingCard icon={<ReceiptText />} title={t("st_receipt_custom")}>
        <FormGrid onPhone={1}>
          <TextField
            label={t("st_receipt_title")}
            placeholder={t("st_receipt_title_ph")}
            value={title}
            onChange={(text) => change({ title: text })}
          />
          <TextField
            label={t("st_footer_note")}
            placeholder={t("st_footer_ph")}
            value={footer}
            onChange={(text) => change({ footer: text })}
          />
        </FormGrid>
        <div className="grid gap-2">
          <SwitchRow label={t("st_show_upi")} on={showQR} onChange={(on) => change({ showQR: on })} />
          <p className="small">{t("st_upi_hint")}</p>
        </div>
        <div className="grid gap-2">
          <ChoiceField
            label="Jewellery bill design"
            options={JEWELLERY_DESIGNS}
            value={jewelleryDesign === "classic" ? "classic" : "pro"}
            onChange={(design) => change({ jewelleryDesign: design })}
          />
          <p className="small">
            Professional: weight-wise table (gross + net), totals panel, HSN-wise GST summary, payment history and
            signature blocks. Classic: the original plain table. Applies to bills printed from the Jewellery Counter and
            to their linked invoices.
          </p>
        </div>
      </SettingCard>
    </SectionShell>
  );
}
