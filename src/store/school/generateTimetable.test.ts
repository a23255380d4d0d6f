/*
 * Checks the timetable generator by the slots it fills, the teachers it picks, the load it counts
 * and the reasons it gives for what did not fit. `generate` supplies one section, two active
 * teachers and an inactive one, and each case replaces only what it is about. Slots are written as
 * day:period.
 */
import { expect, it } from "vitest";
import { aLesson, aSubject, aTeacher } from "@/test/builders";
import { generateTimetable, type TimetableRequest } from "./generateTimetable";
import { DEFAULT_TIMING } from "./week";

const pair = (sectionId: string) => ({ classId: "7", sectionId });
const generate = (request: Partial<TimetableRequest>) =>
  generateTimetable({
    sections: [pair("7A")],
    subjects: [],
    teachers: [aTeacher("Asha"), aTeacher("Ravi"), aTeacher("Old", { status: "inactive" })],
    timing: DEFAULT_TIMING,
    ...request,
  });
const maths = (periods: number, teachers = ["Asha"]) => [aSubject("Maths", periods, teachers)];

// Period 4 is the break of the default timing, hence the jump from 1:3 to 1:5. 2.5 periods a week
// become 3. A locked lesson comes first in the result and is not taken off the count: 2 a week
// still adds 1:1 and 1:3.
it.each<[string, Partial<TimetableRequest>, string]>([
  ["the earliest slots around the break", { subjects: maths(6) }, "1:1 1:2 1:3 1:5 1:6 1:7"],
  ["a whole period for a half", { subjects: maths(2.5) }, "1:1 1:2 1:3"],
  ["nothing for 0 a week, or for another class", { subjects: [...maths(0), aSubject("Art", 2, ["Asha"], ["8"])] }, ""],
  [
    "Sunday first, for a teacher who comes then",
    {
      subjects: maths(2),
      teachers: [aTeacher("Asha", { availableDays: [0, 2] })],
      timing: { periodsPerDay: 1, days: [2, 1, 0], breaks: [] },
    },
    "0:1 2:1",
  ],
  [
    "no blocked day or period",
    { subjects: maths(2), teachers: [aTeacher("Asha", { unavailableSlots: ["1:*", "2:2"] })] },
    "2:1 2:3",
  ],
  ["the full count on top of a locked period", { subjects: maths(2), locked: [aLesson({ period: 2 })] }, "1:2 1:1 1:3"],
])("places %s", (_, request, slots) => {
  const { entries, unmet } = generate(request);
  expect(entries.map(({ day, period }) => `${day}:${period}`).join(" ")).toBe(slots);
  expect(unmet).toEqual([]);
});

// Art names three teachers, but only Ravi is active, so it ranks with Maths ahead of English, and
// Maths goes first with 2 periods against 1. In 7A English goes to Ravi, who has 1 period by then
// against Asha's 2. In 7B Asha is busy in periods 1 and 2, so Maths starts at 3.
it("serves the subject with the fewest teachers first, then the longer one, and takes the least loaded teacher", () => {
  const { entries, load } = generate({
    sections: [pair("7A"), pair("7B")],
    subjects: [
      aSubject("English", 2, ["Ravi", "Asha"]),
      aSubject("Art", 1, ["Old", "Gone", "Ravi"]),
      aSubject("Maths", 2, ["Asha"]),
    ],
  });
  expect(entries.map((one) => `${one.sectionId} P${one.period} ${one.subjectId} ${one.teacherId}`)).toEqual([
    "7A P1 Maths Asha",
    "7A P2 Maths Asha",
    "7A P3 Art Ravi",
    "7A P5 English Ravi",
    "7A P6 English Ravi",
    "7B P3 Maths Asha",
    "7B P5 Maths Asha",
    "7B P1 Art Ravi",
    "7B P2 English Ravi",
    "7B P6 English Asha",
  ]);
  expect(load).toEqual({ Asha: { 1: 5 }, Ravi: { 1: 5 } });
});

it("keeps locked entries first: each takes its slot, and holds its teacher unless it is a break", () => {
  const locked = [
    aLesson({ teacherId: "Old", locked: true }),
    aLesson({ id: undefined, period: 2, isBreak: true }),
    aLesson({ id: "tte_3", sectionId: "7B", period: 3 }),
  ];
  // For 7A, periods 1 and 2 are locked, Asha teaches 7B in period 3, and 4 is the break, which
  // leaves 5. The locked break gets an id but adds nothing to her load.
  const { entries, load } = generate({ subjects: maths(1), locked });
  const id = expect.stringMatching(/^tte_/);
  expect(entries).toEqual([locked[0], { ...locked[1], id }, locked[2], aLesson({ id, period: 5 })]);
  expect(load).toEqual({ Old: { 1: 1 }, Asha: { 1: 2 } });
});

const FULL = "fully booked or unavailable in the remaining slots. Free a slot or add availability.";
// One day holds 7 of the 9 periods, so 2 are missing; with no days, or no active teacher, it is
// the full 9. Old is inactive and is not named in the reason.
it.each([
  [["Old", "Gone"], [1], 9, "Maths has no active teacher assigned. Assign a teacher first."],
  [["Asha", "Old"], [1], 2, `Maths needs 2 more period(s) for this section, but Asha is ${FULL}`],
  [["Ravi", "Asha"], [], 9, `Maths needs 9 more period(s) for this section, but Ravi, Asha are ${FULL}`],
])("says what is short with the teachers %j on the days %j", (teachers, days, missing, reason) => {
  const { unmet } = generate({ subjects: maths(9, teachers), timing: { ...DEFAULT_TIMING, days } });
  expect(unmet).toEqual([{ ...pair("7A"), subjectId: "Maths", subjectName: "Maths", missing, reason }]);
});
