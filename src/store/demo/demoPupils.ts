import type { ExamMark, FeeEntry, SchoolClass, Section, Student, StudentAttendance, Subject } from "../records/school";
import { BOYS, GIRLS, LOCALITIES, PARENTS, SURNAMES, TOWN } from "./demoSchoolNames";

export type DemoPupil = Omit<Student, "id">;

/** An entry that names its pupil by the place in the list of pupils, who have no ids yet. */
type OfPupil<Entry> = Omit<Entry, "id" | "studentId"> & { studentKey: number };

const SEED = 20_260_924;
const FEE = 2400;
const MONTHS = ["Jan", "Mar", "May", "Jul", "Sep", "Nov"];
const SCHOOL_DAYS = ["2026-09-21", "2026-09-22", "2026-09-23"];

/** Mulberry32: fractions from 0 up to 1 that come again with the same seed. */
function fractions(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** 28 to 32 pupils for each section. Another order of the draws would give another school. */
export function demoPupils(classes: SchoolClass[], sections: Section[]): DemoPupil[] {
  const draw = fractions(SEED);
  const pick = (names: string[]) => names[Math.floor(draw() * names.length)];
  const pupils: DemoPupil[] = [];
  for (const [place, section] of sections.entries()) {
    const { name, stream } = classes.find(({ id }) => id === section.classId)!;
    const age = name.startsWith("Class ") ? Number(name.slice("Class ".length)) + 5 : 4 + (place % 3);
    const seats = 28 + Math.floor(draw() * 5);
    for (let seat = 0; seat < seats; seat++) {
      const key = pupils.length;
      const isGirl = draw() < 0.48;
      const [first, surname, parent, locality] = [isGirl ? GIRLS : BOYS, SURNAMES, PARENTS, LOCALITIES].map(pick);
      pupils.push({
        name: `${first} ${surname}`,
        age: String(age + (seat % 2)),
        className: stream ? `${name} ${stream}` : name,
        school: "",
        batchId: "",
        parent: `${parent} ${surname}`,
        // As in every sample: nobody in India has a number that begins with 5, so no reminder reaches a stranger.
        parentPhone: String(5_550_210_000 + key),
        feeTotal: FEE,
        sectionId: section.id,
        rollNo: String(seat + 1).padStart(2, "0"),
        gender: isGirl ? "Girl" : "Boy",
        dob: `${1 + (key % 27)} ${MONTHS[key % 6]} ${2010 + (key % 8)}`,
        address: `${1 + (key % 90)}, ${locality}, ${TOWN}`,
      });
    }
  }
  return pupils;
}

/** Three pupils of every four have paid. */
export const demoFees = (pupils: DemoPupil[]): OfPupil<FeeEntry>[] =>
  [...pupils.keys()]
    .filter((key) => key % 4 !== 0)
    .map((key) => ({ studentKey: key, amount: FEE, date: "2026-09-05", mode: key % 2 ? "UPI" : "Cash", note: "Sept" }));

/** Three school days of every pupil. */
export const demoAttendance = (pupils: DemoPupil[]): OfPupil<StudentAttendance>[] =>
  pupils.flatMap((_, key) =>
    SCHOOL_DAYS.map((date, day) => ({ studentKey: key, date, status: (key + day) % 23 ? "present" : "absent" })),
  );

/** The half-yearly exam, which only Class 2 has sat. */
export const demoMarks = (pupils: DemoPupil[], subjects: Subject[]): OfPupil<ExamMark>[] =>
  pupils.flatMap(({ className }, key) =>
    (className === "Class 2" ? subjects : []).map(({ id }, paper) => ({
      studentKey: key,
      subjectId: id,
      exam: "Half-Yearly",
      marks: 55 + ((13 * key + 7 * paper) % 43),
      maxMarks: 100,
      date: "2026-10-06",
    })),
  );
