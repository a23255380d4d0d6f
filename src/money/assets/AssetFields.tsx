import { inr } from "@/base/money";
import { PAY_MODE_OPTIONS } from "@/billing/shared/payModes";
import { Choice, ChoiceField } from "@/kit/Choice";
import { DateField } from "@/kit/DateField";
import { Field } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { amountsOf, type AssetDraft, type dateRules, dueKindsOf } from "./assetDraft";

type DatedProps = Drafting<AssetDraft> & { dates: ReturnType<typeof dateRules> };

/** How, and from when, the asset is written down. */
export function DepreciationFields({ draft, change, field, dates }: DatedProps) {
  const t = useT();
  const methods = (["wdv", "slm", "none"] as const).map((value) => ({ value, label: t(`as_m_${value}`) }));
  return (
    <>
      <ChoiceField label={t("as_method")} columns={3} options={methods} {...field("method")} />
      <FormGrid className="items-end">
        {draft.method === "wdv" && <NumberField label={t("as_rate")} {...field("rate")} />}
        {draft.method === "slm" && (
          <>
            <NumberField whole label={t("as_life")} {...field("life")} />
            <NumberField
              label={t("as_residual")}
              placeholder={inr(amountsOf(draft).cost * 0.05)}
              {...field("residual")}
            />
          </>
        )}
        <DateField {...dates.putToUseOn} {...field("putToUseOn")} />
      </FormGrid>
      <Check on={draft.old} onChange={(old) => change({ old })}>
        {t("as_old")}
      </Check>
      {draft.old && (
        <FormGrid>
          <NumberField label={t("as_opening_value")} {...field("openingValue")} />
          <DateField {...dates.openingOn} {...field("openingOn")} />
        </FormGrid>
      )}
    </>
  );
}

/** The bill on which a new asset came; nothing in a shop without suppliers. */
export function SupplierFields({ draft, field }: Drafting<AssetDraft>) {
  const t = useT();
  const suppliers = useBiz((state) => state.suppliers);
  if (suppliers.length === 0) return null;

  const names = suppliers.map(({ id, name }) => ({ value: id, label: name }));
  const payments = (["full", "credit"] as const).map((value) => ({ value, label: t(`as_paid_${value}`) }));
  return (
    <>
      <Field label={t("as_supplier")}>
        <Select options={[{ value: "", label: t("as_no_supplier") }, ...names]} {...field("supplierId")} />
      </Field>
      {draft.supplierId && (
        <div className="grid gap-3 rounded-(--r) bg-soft p-3">
          <p className="small">{t("as_bill_hint")}</p>
          <TextField label={t("as_bill_no")} {...field("billNo")} />
          <ChoiceField label={t("as_paid")} options={payments} {...field("paid")} />
          {draft.paid === "full" && (
            <Choice label="Paid by" columns={4} options={PAY_MODE_OPTIONS} {...field("payMode")} />
          )}
        </div>
      )}
    </>
  );
}

/** Where the asset is, its number, and the days to be reminded of. */
export function PaperFields({ draft, field, dates }: DatedProps) {
  const t = useT();
  const isVehicle = draft.category === "vehicle";
  return (
    <FormGrid>
      <TextField label={t("as_location")} {...field("location")} />
      {isVehicle ? (
        <TextField label={t("as_reg_no")} placeholder="MH12AB1234" autoCapitalize="characters" {...field("regNo")} />
      ) : (
        <TextField label={t("as_serial")} {...field("serialNo")} />
      )}
      <h3 className="span-all -mb-2 text-sm font-semibold">{t("as_reminders")}</h3>
      {dueKindsOf(draft).map((kind) => (
        <DateField key={kind} {...dates[kind]} {...field(kind)} />
      ))}
      <TextField label={t("as_note")} className="span-all" {...field("note")} />
    </FormGrid>
  );
}
