import { Facts } from "@/kit/DetailSheet";
import { useT } from "@/language/useT";
import { initials } from "@/staff/shared/avatars";
import type { Student } from "@/store/records/school";
import { useBiz } from "@/store/useBiz";
import { type CardLine, studentLines, teacherLines } from "./idCards";

/** A pupil or a teacher as a circle. The name stands beside it. */
export function Initials({ name }: { name: string }) {
  return (
    <span className="avatar size-11 text-base" aria-hidden="true">
      {initials(name)}
    </span>
  );
}

/** Who a pupil is, and how they stand with attendance, marks and fees. */
export function StudentIdCard({ student }: { student: Student }) {
  const t = useT();
  const marks = useBiz((state) => state.marks);
  const studentAttendance = useBiz((state) => state.studentAttendance);
  const fees = useBiz((state) => state.fees);
  const lines = studentLines(student, { marks, studentAttendance, fees }, t);
  return <IdCard name={student.name} sub={student.className} lines={lines} />;
}

/** Who a teacher is, and what they teach. */
export function TeacherIdCard({ staffId }: { staffId: string }) {
  const t = useT();
  const teacher = useBiz((state) => state.staff.find(({ id }) => id === staffId));
  const subjects = useBiz((state) => state.subjects);
  const timetable = useBiz((state) => state.timetable);
  if (!teacher) return <p className="small">{t("sr_teacher_missing")}</p>;
  return <IdCard name={teacher.name} sub="Teacher" lines={teacherLines(teacher, { subjects, timetable }, t)} />;
}

function IdCard({ name, sub, lines }: { name: string; sub?: string; lines: CardLine[] }) {
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex items-center gap-3">
        <Initials name={name} />
        <div className="min-w-0 wrap-anywhere">
          <h3 className="title">{name}</h3>
          <p className="small">{sub}</p>
        </div>
      </div>
      <Facts lines={lines} />
    </div>
  );
}
