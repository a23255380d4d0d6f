import { expect, it } from "vitest";
import type { TimetableEntry } from "@/store/records/school";
import { aLesson, aSubject, aTeacher } from "@/test/builders";
import { dice, firstSeed } from "@/test/dice";
import { faultsOf, randomSchool } from "@/test/randomSchool";
import { lostPeriods, regenerate, type School } from "./regenerate";

const school = (timetable: TimetableEntry[]): School => ({
  sections: [
    { id: "7A", classId: "7", name: "A" },
    { id: "8A", classId: "8", name: "A" },
  ],
  subjects: [aSubject("Maths", 3, ["Asha"], ["7", "8"])],
  teachers: [aTeacher("Asha")],
  timing: { periodsPerDay: 5, days: [1], breaks: [{ afterPeriod: 4 }] },
  timetable,
});
const slots = (entries: TimetableEntry[]) =>
  entries.map(({ sectionId, day, period }) => `${sectionId} ${day}:${period}`);

it("counts a locked period towards its subject, unless the timing has no lesson there", () => {
  const idle = [{ period: 4 }, { period: 6 }, { day: 2 }].map((slot) => aLesson({ ...slot, locked: true }));
  const made = regenerate(school([aLesson({ period: 5 }), aLesson({ period: 2, locked: true }), ...idle]), "7");
  expect(slots(made.timetable)).toEqual(["7A 1:2", "7A 1:4", "7A 1:6", "7A 2:1", "7A 1:1", "7A 1:3"]);
  expect(made).toMatchObject({ placed: 2, unmet: [] });
});

it("generates one class around the periods in which another holds its teacher", () => {
  const others = [3, 1].map((period) => aLesson({ classId: "8", sectionId: "8A", period }));
  const made = regenerate(school([others[0], aLesson({ period: 2 }), others[1]]), "7");
  expect(slots(made.timetable)).toEqual(["8A 1:3", "8A 1:1", "7A 1:2", "7A 1:5"]);
  expect(made.unmet).toMatchObject([{ sectionId: "7A", missing: 1 }]);
});

it("loses the periods made by hand, but none to a week that it made itself", () => {
  const byHand = [aLesson({ period: 5 }), aLesson({ period: 2, locked: true })];
  const made = regenerate(school(byHand), "7").timetable;
  expect(lostPeriods(byHand, made)).toEqual([byHand[0]]);
  expect(lostPeriods(made, regenerate(school(made), "7").timetable)).toEqual([]);
});

it("makes sound weeks for random schools, also after periods are locked and the timing changes", () => {
  const first = firstSeed();
  for (let seed = first; seed < first + (process.env.SEED ? 1 : 150); seed++) {
    const chance = dice(seed);
    let before = randomSchool(chance);
    for (let round = 0; round < 4; round++) {
      const classId = round % 2 ? chance.pick(before.sections).classId : undefined;
      const made = regenerate(before, classId);
      expect(faultsOf(before, classId, made), `SEED=${seed}, round ${round}`).toEqual([]);
      const { timing, subjects } = chance.oneIn(2) ? before : randomSchool(chance);
      const timetable = made.timetable.map((entry) => (chance.oneIn(5) ? { ...entry, locked: true } : entry));
      before = { ...before, timing, subjects, timetable };
    }
  }
});
