import { todayISO } from "@/base/dates";
import { editedFields } from "@/base/edited";
import { ChoiceField } from "@/kit/Choice";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { PhoneField } from "@/kit/PhoneInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Staff } from "@/store/records/staff";
import { isStaffSession } from "@/store/staff/staffLog";
import { useBiz } from "@/store/useBiz";
import { useSchool } from "../useSchool";
import { ChipsField, DAY_CHIPS } from "./ChipsField";
import { NEW_TEACHER, teacherDraft, teacherOf } from "./drafts";
import { RESPONSIBILITIES } from "./responsibilities";

const DUTY_CHIPS = [...RESPONSIBILITIES.keys()].map((name) => ({ id: name, name }));
const STATUSES = [
  { value: "active", label: "Active" },
  { value: "inactive", label: "Inactive" },
] as const;

/** Adds a teacher to the staff, or edits one. As on the staff page, only the owner says who is active. */
export function TeacherForm({ initial, onClose }: { initial?: Staff; onClose: () => void }) {
  const t = useT();
  const school = useSchool();
  const isOwner = !useBiz(isStaffSession);
  const { draft, field } = useDraft(teacherDraft(initial, school));
  const sections = school.sections.map(({ id, classId }) => ({ id, name: school.sectionName(classId, id) }));
  const { book, busy } = useBooking();

  function write() {
    const { addStaff, updateStaff } = useBiz.getState();
    if (initial) updateStaff(initial.id, editedFields(initial, { ...initial, ...teacherOf(draft) }));
    else addStaff({ ...NEW_TEACHER, ...teacherOf(draft), joiningDate: todayISO() });
    return true;
  }

  return (
    <Modal open size="lg" title={t(initial ? "tt_edit_teacher" : "tt_new_teacher")} closesBy="escape" onClose={onClose}>
      <Unsaved draft={draft} busy={busy} question={initial ? "Discard your changes?" : "Discard this teacher?"} />
      <Form onSave={() => book({ write, close: onClose })}>
        <FormGrid onPhone={1}>
          <TextField label={t("tt_full_name")} placeholder="e.g. Kavita Joshi" {...field("name")} />
          <PhoneField label={t("phone")} placeholder={t("optional")} {...field("phone")} />
        </FormGrid>
        <ChipsField
          label={t("tt_teaches_subjects")}
          options={school.subjects}
          none={t("tt_add_subjects_first")}
          {...field("subjectIds")}
        />
        <ChipsField
          label={t("tt_teaches_classes")}
          options={school.classes}
          none={t("tt_add_classes_first")}
          {...field("classIds")}
        />
        <ChipsField
          label={t("tt_sections_opt")}
          options={sections}
          none={t("tt_no_sections_dot")}
          scrolls
          {...field("sectionIds")}
        />
        <ChipsField label={t("tt_responsibilities")} options={DUTY_CHIPS} {...field("responsibilities")} />
        <ChipsField label={t("sr_available_days")} options={DAY_CHIPS} {...field("availableDays")} />
        <TextField label={t("tt_never_avail")} placeholder="e.g. 1:1, 5:*" {...field("unavailableSlots")} />
        {initial && isOwner && <ChoiceField label={t("status")} options={STATUSES} {...field("status")} />}
        <FormFoot
          label={t("tt_save_teacher")}
          disabled={!draft.name.trim() || draft.responsibilities.length === 0}
          busy={busy}
        />
      </Form>
    </Modal>
  );
}
