import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { ListField } from "@/kit/fields";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { WarnNote } from "@/kit/Note";
import type { Option } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Section, TimetableEntry } from "@/store/records/school";
import { checkTimetableEntry } from "@/store/school/clashes";
import { DAY_NAMES, type Slot } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";
import { subjectsToldApart } from "../namesakes";
import { useSchool } from "../useSchool";

interface PeriodEditorProps {
  section: Section;
  slot: Slot;
  /** What the cell holds now. */
  entry?: TimetableEntry;
  onClose: () => void;
}

/** Sets one period by hand, unless it clashes. */
export function PeriodEditor({ section, slot, entry, onClose }: PeriodEditorProps) {
  const t = useT();
  const { subjects, teachers, className, sectionName } = useSchool();
  const { draft, change } = useDraft({
    subjectId: entry?.subjectId ?? "",
    teacherId: entry?.teacherId ?? "",
    locked: entry?.locked ?? false,
  });
  const [warnings, setWarnings] = useState<string[]>([]);

  function clear() {
    if (entry) useBiz.getState().deleteTimetableEntry(entry.id);
    onClose();
  }

  function save() {
    const { subjectId, teacherId, locked } = draft;
    if (!subjectId && !teacherId) return clear();
    const { timetable, upsertTimetableEntry } = useBiz.getState();
    const lesson = { ...(subjectId && { subjectId }), ...(teacherId && { teacherId }), locked };
    const candidate = { id: entry?.id, classId: section.classId, sectionId: section.id, ...slot, ...lesson };
    const whereIs = (other: TimetableEntry) => sectionName(other.classId, other.sectionId) || "another class";
    const clashes = checkTimetableEntry(candidate, timetable, teachers, whereIs);
    if (clashes.length > 0) return setWarnings([...new Set(clashes)]);
    upsertTimetableEntry(candidate);
    onClose();
  }

  const choose = (key: "subjectId" | "teacherId") => ({
    value: draft[key],
    onChange(id: string) {
      change({ [key]: id });
      setWarnings([]);
    },
  });
  const active = teachers.filter(({ status }) => status === "active");
  const held = teachers.find(({ id }) => id === entry?.teacherId);

  return (
    <Modal open title={`${className(section.classId)} · ${DAY_NAMES[slot.day]} P${slot.period}`} onClose={onClose}>
      <Form onSave={save}>
        <Unsaved draft={draft} question="Discard your changes?" />
        <FormGrid onPhone={1}>
          <ListField
            label="Subject"
            options={optionsOf(t("tt_free_period"), subjectsToldApart(subjects, section.classId), entry?.subjectId)}
            {...choose("subjectId")}
          />
          <ListField
            label={t("st_teacher_badge")}
            options={optionsOf(t("tt_no_teacher"), active, entry?.teacherId, held && `${held.name} (inactive)`)}
            {...choose("teacherId")}
          />
        </FormGrid>
        <div>
          <Check on={draft.locked} onChange={(locked) => change({ locked })}>
            {t("tt_lock_period")}
          </Check>
          <p className="small">{t("tt_lock_wont_touch")}</p>
        </div>
        {warnings.length > 0 && (
          <div role="alert" className="grid gap-2">
            {warnings.map((warning) => (
              <WarnNote key={warning}>{warning}</WarnNote>
            ))}
          </div>
        )}
        <FormFoot label={t("tt_save_period")}>
          {entry && (
            <Btn tone="ghost" className="text-neg" onClick={clear}>
              Clear
            </Btn>
          )}
        </FormFoot>
      </Form>
    </Modal>
  );
}

/** What the period holds is listed even when it is no longer on offer: else the list would show one thing and save another. */
function optionsOf(none: string, offered: { id: string; name: string }[], heldId?: string, heldName = "?"): Option[] {
  const options = [{ value: "", label: none }, ...offered.map(({ id, name }) => ({ value: id, label: name }))];
  return !heldId || offered.some(({ id }) => id === heldId)
    ? options
    : [...options, { value: heldId, label: heldName }];
}
