import { expect, it, onTestFinished, vi } from "vitest";
import { todayISO } from "@/base/dates";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import type { Attendance, AttendanceStatus, LeaveRequest } from "../records/staff";
import { createMarkIndex, NO_MARKS } from "./markIndex";

const mark = (staffId: string, date: string, status: AttendanceStatus): Attendance => ({
  id: `${staffId} ${date}`,
  staffId,
  date,
  status,
});

it("counts no mark of a day that there is not", () => {
  const dates = ["2026-06-30", "2026-06-31", "2026-06-7", "2026-06-07 ", "2026-06-x", "2026-06"];
  const marks = dates.map((date) => mark("ravi", date, "present"));
  const { inMonth, between } = createMarkIndex();
  for (const tallies of [inMonth(marks, "2026-06"), between(marks, "2026-06-01", "2026-06-30")])
    expect(tallies.get("ravi")?.present).toBe(1);
});

it("follows marks that are added, changed, taken away or exchanged for those of another business", () => {
  const index = createMarkIndex();
  const first = [
    mark("ravi", "2026-06-30", "present"),
    mark("ravi", "2026-07-01", "half"),
    mark("meena", "2026-06-30", "leave"),
    mark("meena", "2026-07-01", "absent"),
  ];
  const lists = [
    first,
    [...first, mark("ravi", "2026-07-02", "present")],
    first.with(0, mark("ravi", "2026-06-30", "absent")),
    [...first.toSpliced(1, 1), mark("ravi", "2026-07-01", "present")],
    first.slice(0, 2),
    [mark("arun", "2026-07-01", "leave")],
    [],
    first,
  ];
  for (const marks of lists) {
    for (const date of ["2026-06-30", "2026-07-01"]) {
      const month = date.slice(0, 7);
      expect(index.on(marks, date)).toEqual(marks.filter((one) => one.date === date));
      expect(index.inMonth(marks, month)).toEqual(createMarkIndex().inMonth(marks, month));
    }
  }
  expect(Object.fromEntries(index.inMonth(first, "2026-07"))).toEqual({
    ravi: { ...NO_MARKS, half: 1 },
    meena: { ...NO_MARKS, absent: 1 },
  });
  expect(index.between(first, "2026-06-30", "2026-07-01").get("ravi")).toEqual({ ...NO_MARKS, present: 1, half: 1 });
  expect(index.between(first, "2026-07-01", "2026-06-30").size).toBe(0);
});

it("marks the rest of the active members, each with an entry in the log", () => {
  const biz = createBiz(createTestPlatform());
  const get = biz.getState;
  const staff = ["Ravi", "Meena", "Arun", "Gone"].map((name) => ({
    id: name,
    name,
    status: name === "Gone" ? ("inactive" as const) : ("active" as const),
  }));
  const attendance = [mark("Meena", "2026-07-01", "half"), mark("Ravi", "2026-06-30", "present")];
  biz.setState({ staff, attendance, session: { kind: "staff", staffId: "Ravi", name: "Ravi", perms: [] } });
  expect(get().markRemaining("2026-07-01", "absent")).toBe(0);

  biz.setState({ session: { kind: "owner" } });
  expect(get().markRemaining("2026-07-01", "absent")).toBe(2);
  expect(get().attendance).toMatchObject([
    ...attendance,
    { staffId: "Ravi", date: "2026-07-01", status: "absent" },
    { staffId: "Arun", date: "2026-07-01", status: "absent" },
  ]);
  expect(get().auditLogs.map(({ summary }) => summary)).toEqual([
    'Marked attendance for "Arun" as absent on 2026-07-01',
    'Marked attendance for "Ravi" as absent on 2026-07-01',
  ]);
  expect(get().markRemaining("2026-07-01", "present")).toBe(0);
});

it("marks approved leave as such, and everybody for the days before the first member was typed in", () => {
  vi.useFakeTimers({ now: new Date("2026-07-13T10:00") });
  onTestFinished(() => void vi.useRealTimers());
  const biz = createBiz(createTestPlatform());
  const get = biz.getState;
  biz.setState({ session: { kind: "owner" } });
  const enter = (name: string, joiningDate = todayISO()) => get().addStaff({ name, joiningDate });
  for (const name of ["Ravi", "Meena", "Arun"]) enter(name);
  const [ravi, meena, arun] = get().staff.map(({ id }) => id);
  enter("Joined on the 10th", "2026-07-10");
  vi.setSystemTime("2026-07-20T10:00");
  enter("Hired a week later");
  const leave = (staffId: string, type: "sick" | "unpaid"): LeaveRequest => ({
    id: staffId,
    staffId,
    type,
    startDate: "2026-07-06",
    endDate: "2026-07-07",
    reason: "",
    status: "approved",
    appliedOn: "",
  });
  biz.setState({ leaveRequests: [leave(meena, "sick"), leave(arun, "unpaid")] });

  const marksOn = (date: string) => {
    get().markRemaining(date, "present");
    return get()
      .attendance.filter((mark) => mark.date === date)
      .map(({ staffId, status }) => [staffId, status]);
  };
  expect(marksOn("2026-07-06").slice(0, 3)).toEqual([
    [ravi, "present"],
    [meena, "leave"],
    [arun, "absent"],
  ]);
  expect([marksOn("2026-07-09"), marksOn("2026-07-12"), marksOn("2026-07-14")].map((marks) => marks.length)).toEqual([
    4, 5, 4,
  ]);
});
