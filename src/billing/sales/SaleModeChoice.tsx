import { PressChoice } from "@/kit/Choice";
import { useT } from "@/language/useT";

export type SaleMode = "cash" | "upi" | "credit";

/** How the buyer at the counter pays. */
export function SaleModeChoice({ value, onChange }: { value: SaleMode; onChange: (mode: SaleMode) => void }) {
  const t = useT();
  const options = [
    { value: "cash", label: t("cash") },
    { value: "upi", label: t("upi") },
    { value: "credit", label: t("credit") },
  ] as const;
  return (
    <PressChoice className="bill-pay" label={t("payment_word")} value={value} onChange={onChange} options={options} />
  );
}
