/*
 * Checks the warnings for one period against three stored ones and two teachers. Each case changes
 * some fields of the standard lesson, which is itself stored, and lists the expected warnings in
 * their order.
 */
import { expect, it } from "vitest";
import { aLesson, aTeacher } from "@/test/builders";
import type { TimetableEntry } from "../records/school";
import { checkTimetableEntry } from "./clashes";

/**
 * "1:2" blocks period 2 of day 1, and "5:*" blocks the whole of day 5. As Ravi comes on day 1
 * only, day 5 speaks against him twice.
 */
const teachers = [aTeacher("Asha"), aTeacher("Ravi", { availableDays: [1], unavailableSlots: ["1:2", "5:*"] })];
const stored = [
  aLesson(),
  aLesson({ id: "b", period: 2, isBreak: true }),
  aLesson({ id: "c", day: 2, teacherId: "x" }),
];
const teaches = (who: string) => `${who} already teaches another class in Period 1. Pick another teacher or period.`;
const STACKED = "This section already has a class in Period 1. Swap instead of stacking.";

// Without its id the stored lesson clashes with itself, by teacher and by section.
it.each<[string, Partial<TimetableEntry>, string[]]>([
  ["its own stored self", {}, []],
  ["the same without its id", { id: undefined }, [teaches("Asha"), STACKED]],
  ["a teacher who is not found", { sectionId: "7B", day: 2, teacherId: "x" }, [teaches("Teacher")]],
  ["an empty period", { id: "new", subjectId: undefined, teacherId: undefined }, []],
  ["a break", { id: "new", isBreak: true }, []],
  ["the slot of a stored break", { period: 2 }, []],
  ["a Sunday", { day: 0 }, ["Asha is marked unavailable on this day."]],
  ["a blocked period", { period: 2, teacherId: "Ravi" }, ["Ravi is unavailable in Period 2."]],
  [
    "a day off twice over",
    { day: 5, teacherId: "Ravi" },
    ["Ravi is marked unavailable on this day.", "Ravi is unavailable in Period 1."],
  ],
])("checks %s", (_, fields, warnings) => {
  expect(checkTimetableEntry(aLesson(fields), stored, teachers)).toEqual(warnings);
});
