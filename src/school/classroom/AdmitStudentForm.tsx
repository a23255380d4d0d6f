import { Plus } from "lucide-react";
import { todayISO } from "@/base/dates";
import { numberOf, type Typed } from "@/base/figures";
import { Field } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";

/** The form before anything is typed. */
export const NOBODY_ADMITTED = {
  name: "",
  rollNo: "",
  age: "",
  gender: "",
  parent: "",
  parentPhone: "",
  address: "",
  feeTotal: undefined as Typed,
};
const GENDERS = ["", "Boy", "Girl", "Other"].map((value) => ({ value, label: value || "—" }));

interface AdmitStudentFormProps {
  sectionId: string;
  className: string;
  /** The classroom's, so that closing the form loses nothing. */
  form: Drafting<typeof NOBODY_ADMITTED>;
  onDone: () => void;
}

/** Takes a new pupil into a section. Only the name is needed. */
export function AdmitStudentForm({ sectionId, className, form, onDone }: AdmitStudentFormProps) {
  const t = useT();
  const { draft, field, change } = form;

  function admit() {
    useBiz.getState().addStudent({
      name: draft.name.trim(),
      age: draft.age.trim(),
      className,
      school: "",
      batchId: "",
      parent: draft.parent.trim(),
      parentPhone: draft.parentPhone,
      feeTotal: numberOf(draft.feeTotal),
      createdDate: todayISO(),
      sectionId,
      rollNo: draft.rollNo.trim(),
      gender: draft.gender,
      address: draft.address.trim(),
    });
    change(NOBODY_ADMITTED);
    onDone();
  }

  return (
    <Form onSave={admit}>
      <FormGrid>
        <TextField
          className="span-all"
          label={t("sr_student_name")}
          placeholder="e.g. Aarav Sharma"
          data-autofocus
          {...field("name")}
        />
        <TextField label={t("sr_roll_no")} placeholder="e.g. 01" inputMode="numeric" {...field("rollNo")} />
        <TextField label="Age" placeholder="e.g. 12" inputMode="numeric" {...field("age")} />
        <Field label="Gender">
          <Select options={GENDERS} {...field("gender")} />
        </Field>
        <TextField label={t("sr_parent_name")} placeholder="Guardian" {...field("parent")} />
        <PhoneField
          className="span-all"
          label={t("sr_parent_phone")}
          placeholder="10-digit"
          {...field("parentPhone")}
        />
        <TextField className="span-all" label="Address" placeholder={t("sr_address_ph")} {...field("address")} />
        <NumberField
          className="span-all"
          label={t("sr_total_fees")}
          placeholder="e.g. 12000"
          whole
          {...field("feeTotal")}
        />
      </FormGrid>
      <FormFoot
        label={
          <>
            <Plus /> {t("sr_admit")}
          </>
        }
        disabled={!draft.name.trim()}
      />
    </Form>
  );
}
