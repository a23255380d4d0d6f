import { dropWhere } from "@/base/lists";
import { Empty } from "@/kit/Empty";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import type { Staff } from "@/store/records/staff";
import { DAY_NAMES, MONDAY_TO_SATURDAY } from "@/store/school/week";
import { isStaffSession } from "@/store/staff/staffLog";
import { useBiz } from "@/store/useBiz";
import { useSchool } from "../useSchool";
import { RESPONSIBILITIES, responsibilitiesOf } from "./responsibilities";
import { SetupList } from "./SetupList";
import { TeacherForm } from "./TeacherForm";

/** The teachers with what they teach and when they can. Removing one ends pay and login too, so only the owner may. */
export function TeachersPanel() {
  const t = useT();
  const { teachers } = useSchool();
  const isOwner = !useBiz(isStaffSession);

  return (
    <SetupList
      items={teachers}
      words={{
        title: t("st_filter_teachers"),
        add: "Teacher",
        edit: t("tt_edit_teacher"),
        remove: t("tt_delete_teacher"),
      }}
      empty={<Empty title={t("tt_no_teachers")} sub={t("tt_teachers_hint")} />}
      Editor={TeacherForm}
      question={({ name }) => fill(t("tt_remove_confirm"), { name })}
      onRemove={isOwner ? removeWithLessons : undefined}
    >
      {(teacher) => <TeacherFacts teacher={teacher} />}
    </SetupList>
  );
}

function removeWithLessons({ id }: Staff) {
  const { attendance, salaries, advances, timetable, deleteStaff, updateStaff, setTimetable } = useBiz.getState();
  const isOwn = ({ staffId }: { staffId: string }) => staffId === id;
  // Payroll needs whoever has earned something, or owes an advance: he stays among those who have left.
  if (attendance.some(isOwn) || salaries.some(isOwn) || advances.some(isOwn))
    updateStaff(id, { kind: "helper", status: "inactive" });
  else deleteStaff(id);
  setTimetable(dropWhere(timetable, ({ teacherId }) => teacherId === id));
}

function TeacherFacts({ teacher }: { teacher: Staff }) {
  const t = useT();
  const subjects = useBiz((state) => state.subjects);
  const { subjectIds = [], availableDays = MONDAY_TO_SATURDAY, unavailableSlots = [] } = teacher;
  const taught = subjects.filter(({ id }) => subjectIds.includes(id)).map(({ name }) => name);
  const duties = responsibilitiesOf(teacher).map((stored) => {
    const key = RESPONSIBILITIES.get(stored);
    return key ? t(key) : stored;
  });

  return (
    <>
      <b>{teacher.name}</b>
      {teacher.status === "inactive" && <span className="muted"> (inactive)</span>}
      <p className="small">{taught.join(", ") || t("tt_no_subjects_short")}</p>
      <p className="small">{`${duties.join(", ")} · ${availableDays.map((day) => DAY_NAMES[day]).join(" ")}`}</p>
      {unavailableSlots.length > 0 && <p className="small text-warn">Off: {unavailableSlots.join(", ")}</p>}
    </>
  );
}
