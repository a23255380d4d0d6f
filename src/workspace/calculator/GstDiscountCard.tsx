import { memo, useState } from "react";
import { latinDigits } from "@/base/typed";
import { Card } from "@/kit/Card";
import { Choice, PressButtons } from "@/kit/Choice";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import type { ChangePad, Terms } from "./pad";

const SLABS = ["0", "5", "12", "18", "28"].map((value) => ({ value, label: `${value}%` }));
const MODES = [
  { value: "excl", label: "Add GST on top" },
  { value: "incl", label: "GST already inside" },
] as const;
const SPLITS = [
  { value: "intra", label: "Same state (CGST+SGST)" },
  { value: "inter", label: "Other state (IGST)" },
] as const;
const DISCOUNTS = [
  { value: "flat", label: "Flat amount" },
  { value: "pct", label: "Percent %" },
] as const;

const FIGURE = {
  inputMode: "decimal",
  autoComplete: "off",
  clean: (text: string) => latinDigits(text).replace(/[^\d.]/g, ""),
} as const;

/** The GST and the discount of the bill. */
export const GstDiscountCard = memo(function GstDiscountCard({ terms, change }: { terms: Terms; change: ChangePad }) {
  const t = useT();
  // 12.5 passes through the slab 12 on its way, so what is typed stays until the field is left.
  const [typedRate, setTypedRate] = useState<string>();
  const isSlab = SLABS.some((slab) => slab.value === terms.gstRate);
  const field = <Key extends keyof Terms>(key: Key) => ({
    value: terms[key],
    onChange: (value: Terms[Key]) => change((pad) => ({ ...pad, terms: { ...pad.terms, [key]: value } })),
  });

  return (
    <Card className="grid gap-3">
      <h2 className="font-bold">GST on this bill</h2>
      <PressButtons options={SLABS} {...field("gstRate")} />
      <TextField
        label={t("ca_other_slab")}
        placeholder={t("ca_custom_pct")}
        {...FIGURE}
        value={isSlab && typedRate !== terms.gstRate ? "" : terms.gstRate}
        onChange={(rate) => {
          setTypedRate(rate);
          field("gstRate").onChange(rate);
        }}
        onBlur={() => setTypedRate(undefined)}
      />
      <Choice label="GST mode" options={MODES} {...field("gstMode")} />
      <Choice label="GST split" options={SPLITS} {...field("gstSplit")} />
      <h2 className="mt-2 font-bold">Discount (before GST)</h2>
      <Choice label="Kind of discount" options={DISCOUNTS} {...field("discountKind")} />
      <TextField
        label={t("ca_discount_value")}
        placeholder={terms.discountKind === "pct" ? "e.g. 10" : "e.g. 50"}
        {...FIGURE}
        {...field("discountValue")}
      />
    </Card>
  );
});
