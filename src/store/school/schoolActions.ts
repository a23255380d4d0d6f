import { todayISO } from "@/base/dates";
import { changeWhere, dropById, dropWhere, idOf, patchById } from "@/base/lists";
import type { BizState } from "../bizState";
import { recordList, type New } from "../recordList";
import type { SchoolClass, Section, Subject } from "../records/school";
import type { Slice } from "../slice";

/** Classes with their sections and subjects. Adding returns the new id. */
export interface SchoolActions {
  addSchoolClass(schoolClass: New<SchoolClass, "createdDate">): string;
  /** Changes a class. A new name goes onto the cards of its pupils too. */
  updateSchoolClass(id: string, patch: Partial<SchoolClass>): void;
  /** Removes a class with its sections and its lessons. */
  deleteSchoolClass(id: string): void;
  addSection(section: New<Section>): string;
  updateSection(id: string, patch: Partial<Section>): void;
  /** Removes a section with its lessons. */
  deleteSection(id: string): void;
  addSubject(subject: New<Subject>): string;
  updateSubject(id: string, patch: Partial<Subject>): void;
  deleteSubject(id: string): void;
}

export const schoolActions = (slice: Slice): SchoolActions => {
  const { set, scheduleSave } = slice;
  const classes = recordList(slice, "schoolClasses", "cls");
  const sections = recordList(slice, "sections", "sec");
  const subjects = recordList(slice, "subjects", "sub");

  return {
    addSchoolClass: (schoolClass) => classes.add({ ...schoolClass, createdDate: todayISO() }),
    updateSchoolClass(id, patch) {
      set((state) => ({
        schoolClasses: patchById(state.schoolClasses, id, patch),
        ...(patch.name && { students: withClassName(state, id, patch.name) }),
      }));
      scheduleSave();
    },
    deleteSchoolClass(id) {
      set((state) => ({
        schoolClasses: dropById(state.schoolClasses, id),
        sections: dropWhere(state.sections, (section) => section.classId === id),
        timetable: dropWhere(state.timetable, (lesson) => lesson.classId === id),
      }));
      scheduleSave();
    },
    addSection: sections.add,
    updateSection: sections.update,
    deleteSection(id) {
      set((state) => ({
        sections: dropById(state.sections, id),
        timetable: dropWhere(state.timetable, (lesson) => lesson.sectionId === id),
      }));
      scheduleSave();
    },
    addSubject: subjects.add,
    updateSubject: subjects.update,
    deleteSubject: subjects.remove,
  };
};

/** The pupils after a class got another name, which those who were admitted to it hold. */
function withClassName({ schoolClasses, sections, students }: BizState, classId: string, className: string) {
  const before = schoolClasses.find(({ id }) => id === classId)?.name;
  const own = new Set(sections.filter((section) => section.classId === classId).map(idOf));
  return changeWhere(
    students,
    (pupil) => pupil.className === before && own.has(pupil.sectionId ?? ""),
    (pupil) => ({ ...pupil, className }),
  );
}
