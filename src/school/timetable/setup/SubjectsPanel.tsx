import { editedFields } from "@/base/edited";
import { indexById } from "@/base/lists";
import { Empty } from "@/kit/Empty";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Subject } from "@/store/records/school";
import { useBiz } from "@/store/useBiz";
import { useSchool } from "../useSchool";
import { ChipsField } from "./ChipsField";
import { subjectDraft, subjectOf } from "./drafts";
import { SetupList } from "./SetupList";

/** The subjects with their weekly periods and their teachers. */
export function SubjectsPanel() {
  const t = useT();
  const { subjects, teachers } = useSchool();
  const teacherById = indexById(teachers);
  const namesOf = (ids: string[]) => ids.map((id) => teacherById.get(id)?.name ?? "?").join(", ");

  return (
    <SetupList
      items={subjects}
      words={{ title: "Subjects", add: "Subject", edit: "Edit", remove: t("tt_delete_subject") }}
      empty={<Empty title={t("tt_no_subjects")} sub={t("tt_subjects_hint")} />}
      Editor={SubjectForm}
      question={({ name }) => `Delete subject ${name}? Timetable entries keep stale refs — regenerate after.`}
      onRemove={({ id }) => useBiz.getState().deleteSubject(id)}
    >
      {({ name, periodsPerWeek, teacherIds, classIds }) => (
        <>
          <b>{`${name} · ${periodsPerWeek}/week`}</b>
          <p className="small">{`${namesOf(teacherIds) || t("tt_no_teacher")} · ${classIds.length} classes`}</p>
        </>
      )}
    </SetupList>
  );
}

function SubjectForm({ initial, onClose }: { initial?: Subject; onClose: () => void }) {
  const t = useT();
  const school = useSchool();
  const { draft, field } = useDraft(subjectDraft(initial, school));

  function save() {
    const { addSubject, updateSubject } = useBiz.getState();
    if (initial) updateSubject(initial.id, editedFields(initial, { ...initial, ...subjectOf(draft) }));
    else addSubject(subjectOf(draft));
    onClose();
  }

  return (
    <Modal open title={t(initial ? "tt_edit_subject" : "tt_new_subject")} onClose={onClose}>
      <Unsaved draft={draft} question={initial ? "Discard your changes?" : "Discard this subject?"} />
      <Form onSave={save}>
        <FormGrid>
          <TextField label={t("tt_subject_name")} placeholder="e.g. Mathematics" {...field("name")} />
          <NumberField label={t("tt_per_week")} hint="0 to 30" {...field("periodsPerWeek")} />
        </FormGrid>
        <ChipsField
          label={t("tt_can_take")}
          options={school.teachers}
          none={t("tt_add_teachers_first")}
          {...field("teacherIds")}
        />
        <ChipsField
          label={t("tt_applies_to")}
          options={school.classes}
          none={t("tt_add_classes_first")}
          {...field("classIds")}
        />
        <FormFoot label={t("tt_save_subject")} disabled={!draft.name.trim()} />
      </Form>
    </Modal>
  );
}
