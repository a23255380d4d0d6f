import { editedFields } from "@/base/edited";
import { Form, FormFoot } from "@/kit/Form";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { SchoolClass } from "@/store/records/school";
import { useBiz } from "@/store/useBiz";

/** Adds a class, or changes `initial`. */
export function ClassForm({ initial, onDone }: { initial?: SchoolClass; onDone: () => void }) {
  const t = useT();
  const { draft, field } = useDraft({ name: initial?.name ?? "", stream: initial?.stream ?? "" });
  const fields = { name: draft.name.trim(), stream: draft.stream.trim() };

  function save() {
    const { addSchoolClass, updateSchoolClass } = useBiz.getState();
    if (initial) updateSchoolClass(initial.id, editedFields(initial, { ...initial, ...fields }));
    else addSchoolClass(fields);
    onDone();
  }

  return (
    <Form onSave={save}>
      <Unsaved draft={draft} question={initial ? "Discard your changes?" : "Discard this class?"} />
      <TextField
        label={t("sc_class_name")}
        placeholder="e.g. Class 7, Class 11 Science"
        data-autofocus
        {...field("name")}
      />
      <TextField label={t("sc_stream")} placeholder="e.g. Science, Commerce" {...field("stream")} />
      <FormFoot label={initial ? t("save") : t("cl_add_class")} disabled={!fields.name} />
    </Form>
  );
}
