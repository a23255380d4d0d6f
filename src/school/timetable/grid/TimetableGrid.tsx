import { CalendarDays, Lock } from "lucide-react";
import { useState } from "react";
import { Card } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { ListField } from "@/kit/fields";
import { Ledger } from "@/kit/Ledger";
import { useT } from "@/language/useT";
import type { Section, TimetableEntry } from "@/store/records/school";
import { DAY_NAMES, schoolDays, DEFAULT_TIMING, isBreakPeriod, periodsOf, type Slot } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";
import { useSchool } from "../useSchool";
import { PeriodEditor } from "./PeriodEditor";
import "./week.css";

/** The week of one section; a press on a period edits it. */
export function TimetableGrid() {
  const t = useT();
  const { sections, sectionName } = useSchool();
  const [chosenId, setChosenId] = useState("");
  const section = sections.find(({ id }) => id === chosenId) ?? sections.at(0);
  if (!section)
    return <Empty icon={<CalendarDays />} title={t("sc_no_sections")} sub={t("tt_add_class_section_first")} />;

  const options = sections.map(({ id, classId, room = "" }) => ({
    value: id,
    label: `${sectionName(classId, id)} (Room ${room})`,
  }));
  return (
    <>
      <ListField label="Section" className="sm:max-w-xs" value={section.id} onChange={setChosenId} options={options} />
      <SectionWeek key={section.id} section={section} />
      <p className="small">* Break period (no class). Tap a cell to edit · lock keeps it fixed during auto-generate.</p>
    </>
  );
}

function SectionWeek({ section }: { section: Section }) {
  const t = useT();
  const { sectionName } = useSchool();
  const timing = useBiz((state) => state.schoolTiming) ?? DEFAULT_TIMING;
  const timetable = useBiz((state) => state.timetable);
  const [edited, setEdited] = useState<Slot>();

  const own = timetable.filter(({ sectionId }) => sectionId === section.id);
  const entryAt = ({ day, period }: Slot) => own.find((entry) => entry.day === day && entry.period === period);
  const periods = periodsOf(timing);
  const heads = periods.map((period) => ({ label: `P${period}${isBreakPeriod(timing, period) ? "*" : ""}` }));

  return (
    <Card pad="none" className="overflow-hidden">
      <Ledger
        label={sectionName(section.classId, section.id)}
        columns={[{ label: t("day") }, ...heads]}
        className="ledger-pinned school-week"
      >
        {schoolDays(timing).map((day) => (
          <tr key={day}>
            <th scope="row">{DAY_NAMES[day]}</th>
            {periods.map((period) =>
              isBreakPeriod(timing, period) ? (
                <td key={period} className="school-break">
                  Break
                </td>
              ) : (
                <td key={period}>
                  <button type="button" onClick={() => setEdited({ day, period })}>
                    <span className="sr-only">{`${DAY_NAMES[day]} P${period}`}</span>
                    <Lesson entry={entryAt({ day, period })} />
                  </button>
                </td>
              ),
            )}
          </tr>
        ))}
      </Ledger>
      {edited && (
        <PeriodEditor section={section} slot={edited} entry={entryAt(edited)} onClose={() => setEdited(undefined)} />
      )}
    </Card>
  );
}

function Lesson({ entry }: { entry?: TimetableEntry }) {
  const { subjects, teachers } = useSchool();
  if (!entry) return <span className="small">+ Add</span>;
  const subject = subjects.find(({ id }) => id === entry.subjectId);
  const teacher = teachers.find(({ id }) => id === entry.teacherId);

  return (
    <>
      <b>
        {entry.locked && <Lock aria-label="Locked" />}
        {entry.subjectId ? (subject?.name ?? "?") : "—"}
      </b>
      {entry.teacherId && <span className="small">{teacher?.name.trim().split(/\s/)[0] ?? "?"}</span>}
    </>
  );
}
