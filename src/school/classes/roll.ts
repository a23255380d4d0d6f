import { groupBy, idOf } from "@/base/lists";
import { searchFor } from "@/base/typed";
import type { SchoolClass, Section, Student } from "@/store/records/school";
import type { Performances } from "@/store/school/performance";

/** A performance is a whole percentage, or null without marks and attendance. */
interface SectionFigures {
  section: Section;
  students: number;
  performance: number | null;
}

export interface ClassFigures {
  schoolClass: SchoolClass;
  sections: SectionFigures[];
  students: number;
  /** Class teachers only; one who has two sections counts once. */
  teachers: number;
  performance: number | null;
}

/** Every class with its sections, and the figures of their cards. A pupil belongs to the class of their section. */
export function rollOf(
  classes: readonly SchoolClass[],
  sections: readonly Section[],
  students: readonly Student[],
  { ofGroup }: Performances,
): ClassFigures[] {
  const sectionsOf = groupBy(sections, (section) => section.classId);
  const pupilsOf = groupBy(students, (student) => student.sectionId);
  function figuresOf(group: Section[]) {
    const pupils = group.flatMap(({ id }) => pupilsOf.get(id) ?? []);
    return { students: pupils.length, performance: ofGroup(pupils.map(idOf)) };
  }
  return classes.map((schoolClass) => {
    const own = sectionsOf.get(schoolClass.id) ?? [];
    return {
      schoolClass,
      sections: own.map((section) => ({ section, ...figuresOf([section]) })),
      teachers: new Set(own.flatMap((section) => section.classTeacherId || [])).size,
      ...figuresOf(own),
    };
  });
}

/** Whether a search finds a class by its name and stream, or a section by its name and room. */
export const isFound = (query: string, name: string, detail = ""): boolean =>
  searchFor(query.trim())(`${name} ${detail}`);
