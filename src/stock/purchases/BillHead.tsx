import { useMemo } from "react";
import { billDays } from "@/base/typed";
import { DateField } from "@/kit/DateField";
import { Field } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { type BillForm, NEW_SUPPLIER } from "./billForm";
import { GstinField } from "./GstinField";

/** Who sent the bill, under which number and on which day. */
export function BillHead({ form, patch }: { form: BillForm; patch: (fields: Partial<BillForm>) => void }) {
  const t = useT();
  const suppliers = useBiz((state) => state.suppliers);
  const { supplierId, newSupplier } = form;
  const options = useMemo(
    () => [
      { value: "", label: "Choose…" },
      ...suppliers.map(({ id, name }) => ({ value: id, label: name })),
      { value: NEW_SUPPLIER, label: "+ New supplier" },
    ],
    [suppliers],
  );
  const ofNew = (field: keyof typeof newSupplier) => ({
    value: newSupplier[field],
    onChange: (text: string) => patch({ newSupplier: { ...newSupplier, [field]: text } }),
  });

  const isNew = supplierId === NEW_SUPPLIER;
  return (
    <FormGrid columns={4}>
      <Field label="Supplier *" className="span-half">
        <Select options={options} value={supplierId} onChange={(chosen) => patch({ supplierId: chosen })} />
      </Field>
      {isNew && (
        <>
          <TextField label="Supplier name *" className="span-half" autoComplete="off" {...ofNew("name")} />
          <PhoneField label={t("phone")} className="span-half" {...ofNew("phone")} />
          <GstinField label="Supplier GSTIN" className="span-half" {...ofNew("gstin")} />
        </>
      )}
      <TextField
        label="Supplier bill no."
        placeholder="e.g. R-1182"
        data-codes="other"
        autoComplete="off"
        value={form.billNo}
        onChange={(billNo) => patch({ billNo })}
      />
      <DateField label="Bill date" value={form.date} {...billDays()} onChange={(date) => patch({ date })} />
    </FormGrid>
  );
}
