import { GraduationCap } from "lucide-react";
import { Empty } from "@/kit/Empty";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { Counts } from "./Island";
import { useActiveTeachers } from "./useActiveTeachers";

/** How large the school is, and where to begin. */
export function SchoolDashboard() {
  const t = useT();
  const students = useBiz((state) => state.students.length);
  const stats = [
    { label: t("cl_title"), value: useBiz((state) => state.schoolClasses.length) },
    { label: "Sections", value: useBiz((state) => state.sections.length) },
    { label: t("st_filter_teachers"), value: useActiveTeachers().length },
  ];
  return (
    <>
      <Counts stats={stats} />
      <Empty
        icon={<GraduationCap />}
        title={t("sc_dash_soon")}
        sub={
          <>
            {t("sc_start_from")} <b>{t("cl_title")}</b> — add a class, sections, students & teachers.
          </>
        }
      />
      {students > 0 && <p className="small text-center">{students} students on record</p>}
    </>
  );
}
