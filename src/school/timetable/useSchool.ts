import { useMemo } from "react";
import { teachersOf } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";
import { classesToldApart } from "./namesakes";

/** What a timetable is made of, and the names by which its tabs call classes and sections. */
export function useSchool() {
  const stored = useBiz((state) => state.schoolClasses);
  const classes = useMemo(() => classesToldApart(stored), [stored]);
  const sections = useBiz((state) => state.sections);
  const subjects = useBiz((state) => state.subjects);
  const staff = useBiz((state) => state.staff);
  const teachers = useMemo(() => teachersOf(staff), [staff]);

  const className = (classId: string) => classes.find(({ id }) => id === classId)?.name ?? "";
  /** "Class 7 A" */
  const sectionName = (classId: string, sectionId: string) =>
    `${className(classId)} ${sections.find(({ id }) => id === sectionId)?.name ?? ""}`.trim();

  return { classes, sections, subjects, teachers, className, sectionName };
}
