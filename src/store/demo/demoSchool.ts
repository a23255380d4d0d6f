/*
 * Builds a whole sample school from small tables, then joins it to the records of a business.
 * faculty derives subjects and teachers from the groups, and buildDemoSchool adds classes,
 * sections, pupils and a timetable. Up to there, ids come from list positions and pupils are known
 * only by their place, which makes the result repeatable. withDemoSchool then gives pupils and
 * their entries real ids and turns places into links, so the order of the pupils must not change
 * between the two steps.
 */
import { uid } from "@/base/ids";
import { idOf } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { SchoolClass, Section, Subject } from "../records/school";
import type { Staff } from "../records/staff";
import { generateTimetable } from "../school/generateTimetable";
import { DEFAULT_TIMING, MONDAY_TO_SATURDAY } from "../school/week";
import { demoAttendance, demoFees, demoMarks, demoPupils } from "./demoPupils";
import { HELPERS, SURNAMES, TEACHERS } from "./demoSchoolNames";
import { withoutLogin } from "./demoStaff";

const YEAR_BEGINS = "2026-04-01";

/** The subjects of each group of classes, with their periods a week. */
const GROUPS = {
  pre: { Rhymes: 5, Art: 5, Play: 6 },
  primary: { Maths: 6, English: 6, Hindi: 5, EVS: 4, Art: 3 },
  middle: { Maths: 6, Science: 5, English: 5, Hindi: 4, SST: 4 },
  secondary: { Maths: 6, Science: 6, English: 5, Hindi: 4, SST: 4 },
  commerce: { Accounts: 7, "Business Studies": 6, Economics: 6, English: 4 },
  science: { Physics: 7, Chemistry: 7, Maths: 6, English: 4 },
  humanities: { History: 6, "Pol. Science": 6, Geography: 5, English: 4 },
};

/**
 * The place of a row becomes its class id, so Class 2 is dcls_4, and a row put in between renames
 * all later classes and sections. The group decides the subjects and teachers. The stream tells
 * apart the three rows that share a name.
 */
const CLASSES: [name: string, sections: number, group: keyof typeof GROUPS, stream?: string][] = [
  ["Nursery", 2, "pre"],
  ["LKG", 2, "pre"],
  ["UKG", 2, "pre"],
  ["Class 1", 2, "primary"],
  ["Class 2", 2, "primary"],
  ["Class 3", 2, "primary"],
  ["Class 4", 2, "primary"],
  ["Class 5", 2, "primary"],
  ["Class 6", 3, "secondary"],
  ["Class 7", 3, "middle"],
  ["Class 8", 3, "middle"],
  ["Class 9", 3, "secondary"],
  ["Class 10", 3, "secondary"],
  ["Class 11", 1, "commerce", "Commerce"],
  ["Class 11", 1, "science", "Science"],
  ["Class 11", 1, "humanities", "Humanities"],
  ["Class 12", 1, "commerce", "Commerce"],
  ["Class 12", 1, "science", "Science"],
  ["Class 12", 1, "humanities", "Humanities"],
];

/**
 * Spreading copies only the references, so staff who do not override a list share the same array.
 * Replace such a list, never push to it.
 */
const EMPLOYED = {
  email: "",
  salaryType: "monthly",
  joiningDate: "2024-04-01",
  status: "active",
  subjectIds: [],
  classIds: [],
  sectionIds: [],
  responsibilities: [],
  availableDays: MONDAY_TO_SATURDAY,
  unavailableSlots: [],
} satisfies Partial<Staff>;

/** The teacher with a running number in the school, and a place among those of the same group. */
const teacher = (number: number, place: number, subjectIds: string[], classIds: string[]): Staff => ({
  ...EMPLOYED,
  id: `dtch_${number}`,
  name: `${TEACHERS[(7 * number + 13 * place) % 45]} ${SURNAMES[(11 * number + 5 * place) % 30]}`,
  phone: String(5_550_200_100 + number),
  post: "Teacher",
  gender: (number + 1) % 3 ? "male" : "female",
  avatar: "",
  photo: "",
  salary: 18_000 + ((977 * (number + 1)) % 22_000),
  kind: "teacher",
  subjectIds,
  classIds,
  responsibilities: place === 0 ? ["Subject Teacher", "Coordinator"] : ["Subject Teacher"],
});

/**
 * Pay rises by 1,299 with each place: 9,000 for the first helper, then 10,299. Helpers have no
 * subjects and are not handed to the timetable.
 */
const helpers = (): Staff[] =>
  HELPERS.map(([name, post], at) => ({
    ...EMPLOYED,
    id: `dhlp_${at}`,
    name,
    phone: "",
    post,
    role: post,
    gender: "male",
    salary: 9000 + ((1299 * at) % 16_000),
    kind: "helper",
  }));

/** The subjects of every group, and one teacher for each of its sections who takes two of them. */
function faculty() {
  // Grows across all groups, so its length is the next running number, while place starts again at
  // 0 in each group.
  const teachers: Staff[] = [];
  const subjectsOf: Record<string, Subject[]> = {};
  for (const [at, [group, periods]] of Object.entries(GROUPS).entries()) {
    const classIds = CLASSES.flatMap((row, index) => (row[2] === group ? [`dcls_${index}`] : []));
    // One teacher is made per section: the secondary group has Class 6, 9 and 10 with three
    // sections each, so nine.
    const sections = CLASSES.reduce((sum, row) => sum + (row[2] === group ? row[1] : 0), 0);
    const subjects = Object.entries(periods).map(([name, periodsPerWeek], index): Subject => ({
      id: `dsub_${at}_${index}`,
      name,
      periodsPerWeek,
      classIds,
      teacherIds: [],
    }));
    for (let place = 0; place < sections; place++) {
      // Takes the subject at this place and the next one, going round at the end: with five
      // primary subjects, place 4 gets Art and Maths. With fewer teachers than subjects, the last
      // ones can stay uncovered.
      const taught = [subjects[place % subjects.length], subjects[(place + 1) % subjects.length]];
      const member = teacher(teachers.length, place, taught.map(idOf), classIds);
      // The link is kept on both sides: the teacher lists the subjects, and each subject must list
      // the teacher.
      for (const subject of taught) subject.teacherIds.push(member.id);
      teachers.push(member);
    }
    subjectsOf[group] = subjects;
  }
  return { teachers, subjectsOf };
}

/** The sample school, the same every time. Pupils, their entries and the lessons have no ids yet. */
export function buildDemoSchool() {
  const { teachers, subjectsOf } = faculty();
  const subjects = Object.values(subjectsOf).flat();
  const schoolClasses = CLASSES.map(([name, , , stream], at): SchoolClass => ({
    id: `dcls_${at}`,
    name,
    ...(stream && { stream }),
    createdDate: YEAR_BEGINS,
  }));
  // Only the first section of a class gets a class teacher, the first one whose classes include
  // it; for Class 6 that is dtch_22. Rooms step by four for each class, enough for three sections
  // without overlap: Class 6 has 133 to 135, and Class 7 starts at 137.
  const sections = schoolClasses.flatMap(({ id: classId }, at) =>
    ["A", "B", "C"].slice(0, CLASSES[at][1]).map((name, index): Section => ({
      id: `dsec_${at}_${index}`,
      classId,
      name,
      room: String(101 + 4 * at + index),
      ...(index === 0 && { classTeacherId: teachers.find((member) => member.classIds?.includes(classId))?.id }),
    })),
  );
  // The pupils come from a seeded sequence drawn section by section, so a change in the number or
  // order of sections changes the pupils after it.
  const students = demoPupils(schoolClasses, sections);
  const pairs = sections.map(({ id, classId }) => ({ classId, sectionId: id }));
  const { entries } = generateTimetable({ sections: pairs, subjects, teachers, timing: DEFAULT_TIMING });
  // Teachers stand before helpers, so a teacher's place in staff equals the number in the id.
  // Lessons drop the ids from the generator, as withDemoSchool gives them new ones.
  return {
    schoolClasses,
    sections,
    staff: [...teachers, ...helpers()],
    subjects,
    students,
    fees: demoFees(students),
    marks: demoMarks(students, subjectsOf.middle),
    attendance: demoAttendance(students),
    timing: DEFAULT_TIMING,
    timetable: entries.map(({ id: _, ...lesson }) => ({ ...lesson, locked: false })),
  };
}

export type DemoSchool = ReturnType<typeof buildDemoSchool>;

/** The sample school as records with ids, in front of those that the business has. */
export function withDemoSchool(own: BusinessDocument, demo: DemoSchool): Partial<BusinessDocument> {
  // Must come first and keep the order, because every studentKey below is an index into this list.
  const students = demo.students.map((pupil) => ({ ...pupil, id: uid("stu"), createdDate: YEAR_BEGINS }));
  // Swaps the place for the pupil's new id and removes studentKey from the entry. A key outside
  // the list would throw here.
  const linked = <Entry extends { studentKey: number }>(entries: Entry[]) =>
    entries.map(({ studentKey, ...entry }) => ({ ...entry, studentId: students[studentKey].id }));
  const staff = demo.staff.map((member, at) => ({ ...member, ...withoutLogin(at) }));
  // Built from pupil and date, so a pupil has one fixed id for each day instead of a random one.
  const days = linked(demo.attendance).map((day) => ({ ...day, id: `sa_${day.studentId}_${day.date}` }));
  // The lists are joined into new arrays and own is left unchanged, but schoolTiming replaces the
  // timing the business had. Classes, sections and subjects keep their fixed ids, so own should
  // not hold the sample already: dcls_4 would then appear twice.
  return {
    schoolClasses: [...demo.schoolClasses, ...own.schoolClasses],
    sections: [...demo.sections, ...own.sections],
    staff: [...staff, ...own.staff],
    subjects: [...demo.subjects, ...own.subjects],
    students: [...students, ...own.students],
    fees: [...linked(demo.fees).map((fee) => ({ ...fee, id: uid("fee") })), ...own.fees],
    marks: [...linked(demo.marks).map((mark) => ({ ...mark, id: uid("mrk") })), ...own.marks],
    studentAttendance: [...days, ...own.studentAttendance],
    timetable: [...demo.timetable.map((lesson) => ({ ...lesson, id: uid("tte") })), ...own.timetable],
    schoolTiming: demo.timing,
  };
}
