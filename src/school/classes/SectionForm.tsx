import { editedFields } from "@/base/edited";
import { FormField } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Section } from "@/store/records/school";
import { isThere, teachersOf } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";

/** Adds a section to a class, or changes `initial`. */
export function SectionForm({ classId, initial, onDone }: { classId: string; initial?: Section; onDone: () => void }) {
  const t = useT();
  const staff = useBiz((state) => state.staff);
  const teachers = teachersOf(staff);
  const { name = "", room = "", classTeacherId = "" } = initial ?? {};
  const { draft, field } = useDraft({ name, room, classTeacherId });
  // The section's own teacher is listed even when inactive; else the form would show none and yet keep one.
  const offered = staff.filter((member) =>
    member.id === classTeacherId ? isThere(member) : member.kind === "teacher" && member.status === "active",
  );
  const fields = {
    name: draft.name.trim(),
    room: draft.room.trim(),
    classTeacherId: offered.find(({ id }) => id === draft.classTeacherId)?.id,
  };
  const options = [
    { value: "", label: t("sc_no_teacher_yet") },
    ...offered.map((teacher) => ({ value: teacher.id, label: teacher.name })),
  ];

  function save() {
    const { addSection, updateSection } = useBiz.getState();
    if (initial) updateSection(initial.id, editedFields(initial, { ...initial, ...fields }));
    else addSection({ ...fields, classId });
    onDone();
  }

  return (
    <Form onSave={save}>
      <Unsaved draft={draft} question={initial ? "Discard your changes?" : "Discard this section?"} />
      <FormGrid>
        <TextField label={t("sc_section_name")} placeholder="e.g. A, B, C" data-autofocus {...field("name")} />
        <TextField label={t("sc_room")} placeholder="e.g. 204" {...field("room")} />
      </FormGrid>
      <FormField label={t("sc_class_teacher")} hint={teachers.length === 0 && t("sc_no_teachers_add")}>
        <Select options={options} {...field("classTeacherId")} />
      </FormField>
      <FormFoot label={initial ? t("save") : t("cl_add_section")} disabled={!fields.name || !fields.room} />
    </Form>
  );
}
