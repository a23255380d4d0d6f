import { expect, it } from "vitest";
import { DEFAULT_TIMING } from "@/store/school/week";
import { aSubject, aTeacher } from "@/test/builders";
import { subjectDraft, subjectOf, teacherDraft, teacherOf, timingDraft, timingOf } from "./drafts";

const pause = (afterPeriod: number, minutes: number) => ({ afterPeriod, minutes });

it.each([
  [{}, {}],
  [{ breaks: "0:10, x, ,5" }, { breaks: [pause(4, 10), pause(4, 30), pause(5, 30)] }],
  [{ breaks: "३ : १५" }, { breaks: [pause(3, 15)] }],
  [{ breaks: "" }, { breaks: [] }],
  [
    { periodsPerDay: 15, periodMinutes: 200 },
    { periodsPerDay: 12, periodMinutes: 200 },
  ],
  [{ periodsPerDay: 0, periodMinutes: undefined, days: [] }, {}],
  [{ days: [3, 1, 0] }, { days: [0, 1, 3] }],
])("saves the timing %j", (typed, saved) => {
  expect(timingOf({ ...timingDraft(DEFAULT_TIMING), ...typed })).toEqual({ ...DEFAULT_TIMING, ...saved });
});

it("offers a new subject to every class, and keeps the order of an old one's teachers who are still there", () => {
  const school = { classes: [{ id: "7" }, { id: "8" }], teachers: [{ id: "Asha" }, { id: "Ravi" }] };
  expect(subjectDraft(undefined, school)).toEqual({
    name: "",
    periodsPerWeek: 5,
    teacherIds: [],
    classIds: ["7", "8"],
  });
  const old = subjectDraft(aSubject(" Maths ", 6, ["Ravi", "Gone", "Asha"], ["9", "8"]), school);
  expect(subjectOf({ ...old, periodsPerWeek: undefined })).toEqual({
    name: "Maths",
    periodsPerWeek: 0,
    teacherIds: ["Ravi", "Asha"],
    classIds: ["8"],
  });
});

it.each([
  ["1:1, 5:*, 12:3, x:y, 12:*", ["1:1", "5:*", "12:3"]],
  ["5:, 02:03, २:१, 0:0", ["5:*", "2:3", "2:1", "0:0"]],
])("stores the time off %j as the generator looks for it", (unavailableSlots, stored) => {
  const draft = teacherDraft(aTeacher("Asha"), { subjects: [], classes: [], sections: [] });
  expect(teacherOf({ ...draft, availableDays: [], unavailableSlots })).toMatchObject({
    availableDays: [1, 2, 3, 4, 5, 6],
    unavailableSlots: stored,
  });
});
