import { Plus } from "lucide-react";
import { todayISO } from "@/base/dates";
import { numberOf, type Typed } from "@/base/figures";
import { Field } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { useBooking } from "@/kit/useBooking";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Section } from "@/store/records/school";
import { useBiz } from "@/store/useBiz";

export const NO_PUPIL = {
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

interface AdmitStudentFormProps extends Drafting<typeof NO_PUPIL> {
  section: Section;
  className: string;
  open: boolean;
  onClose: () => void;
}

/** Takes a new pupil into a section. Only the name is needed. */
export function AdmitStudentForm(props: AdmitStudentFormProps) {
  const { section, className, open, onClose, draft, field, change } = props;
  const t = useT();
  const { book, busy } = useBooking();

  function write() {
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
      sectionId: section.id,
      rollNo: draft.rollNo.trim(),
      gender: draft.gender,
      address: draft.address.trim(),
    });
    return true;
  }
  function reset() {
    change(NO_PUPIL);
    onClose();
  }

  return (
    <Modal
      open={open}
      title={`Admit · ${className} ${section.name}`}
      closesBy="escape"
      // Left while the pupil is stored, the form would keep him for a second time.
      onClose={() => busy || onClose()}
    >
      <Form onSave={() => book({ write, reset })}>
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
          <Field label={t("st_gender")}>
            <Select options={GENDERS} {...field("gender")} />
          </Field>
          <TextField label={t("sr_parent_name")} placeholder="Guardian" {...field("parent")} />
          <PhoneField
            className="span-all"
            label={t("sr_parent_phone")}
            placeholder="10-digit"
            {...field("parentPhone")}
          />
          <TextField
            className="span-all"
            label={t("dz_show_address")}
            placeholder={t("sr_address_ph")}
            {...field("address")}
          />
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
          busy={busy}
        />
      </Form>
    </Modal>
  );
}
