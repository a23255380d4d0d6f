import type { SchoolClass, Subject } from "@/store/records/school";

const hasNamesake = (one: { name: string }, all: readonly { name: string }[]) =>
  all.some((other) => other !== one && other.name === one.name);

/** The classes as a list shows them: several of one name are told apart by their streams. */
export const classesToldApart = (classes: readonly SchoolClass[]): SchoolClass[] =>
  classes.map((one) => (one.stream && hasNamesake(one, classes) ? { ...one, name: `${one.name} ${one.stream}` } : one));

/** The subjects as one class chooses among them: another class's "Maths" would not count towards its own. */
export const subjectsToldApart = (subjects: readonly Subject[], classId: string): Subject[] =>
  subjects.map((one) =>
    !one.classIds.includes(classId) && hasNamesake(one, subjects)
      ? { ...one, name: `${one.name} (other classes)` }
      : one,
  );
