import { expect, it } from "vitest";
import { analyseLeave } from "./leaveAnalysis";
import { filterRows, type LeaveFilters, type LeaveRow, sortRows } from "./leaveRows";
import { TEN_DAYS } from "./sampleLeave";

const analysis = analyseLeave(TEN_DAYS);
const ids = (rows: LeaveRow[]) => rows.map((row) => row.request.id.slice(3)).join(" ");

it("counts applications by the day they were made, and each working day of a person once, approved leave first", () => {
  expect(analysis).toMatchObject({
    from: "2026-01-11",
    to: "2026-01-20",
    applicationsSubmitted: 7,
    applicationsApproved: 3,
    applicationsRejected: 2,
    applicationsPending: 2,
    applicationsCancelled: 0,
    approvedDays: 5,
    pendingDays: 2,
    rejectedDays: 1,
    cancelledDays: 1,
    employeesOnApprovedLeave: 3,
    averageDaysPerEmployee: 1.67,
    onLeaveToday: 1,
  });
  expect(analysis.trend.map((day) => day.applications)).toEqual([1, 2, 2, 0, 0, 0, 0, 1, 1, 0]);
  expect(analysis.daily.map((day) => day.count)).toEqual([0, 1, 1, 0, 1, 0, 0, 0, 1, 1]);
});

it("counts a day under every approved request in the breakdowns", () => {
  expect(analysis.byType.map(Object.values)).toEqual([
    ["casual", 2, 3],
    ["sick", 4, 3],
    ["earned", 0, 0],
    ["emergency", 0, 0],
    ["unpaid", 1, 0],
  ]);
  expect(analysis.mostCommonType).toBe("sick");
  expect(analysis.byStatus.map(({ count }) => count)).toEqual([4, 1, 1, 1]);
  expect(analysis.byDepartment).toEqual([
    { department: "Driver", applications: 3, days: 3, employees: 2 },
    { department: "Godown", applications: 3, days: 3, employees: 1 },
    { department: "Unassigned", applications: 1, days: 0, employees: 0 },
  ]);
  expect(analysis.byEmployee.map(({ name, days, applications }) => `${name} ${days} ${applications}`)).toEqual([
    "Asha 3 3",
    "Bala 3 2",
    "Chitra 0 1",
    "Unknown 0 1",
  ]);
});

it("gives each request in the window a row, the latest application first, with who decided", () => {
  expect(analysis.rows.map((row) => [row.request.id, row.daysInWindow, row.decidedByName])).toEqual([
    ["lv-now", 2, "Asha"],
    ["lv-sunday", 0, "Owner"],
    ["lv-over", 3, ""],
    ["lv-again", 2, "Staff"],
    ["lv-twice", 1, "Owner"],
    ["lv-left", 1, "Owner"],
    ["lv-long", 3, "Owner"],
  ]);
});

it("has nobody on leave on a rest day, and counts only the members in scope", () => {
  expect(analyseLeave({ ...TEN_DAYS, today: "2026-01-18" }).onLeaveToday).toBe(0);
  expect(ids(analyseLeave({ ...TEN_DAYS, scopeStaffIds: ["bala"] }).rows)).toBe("now twice");
  expect(analyseLeave({ ...TEN_DAYS, scopeStaffIds: [] })).toMatchObject({
    applicationsSubmitted: 0,
    averageDaysPerEmployee: 0,
    mostCommonType: null,
    rows: [],
  });
});

it.each<[LeaveFilters, string]>([
  [{ search: "  ", type: "" }, "now sunday over again twice left long"],
  [{ department: "Driver", type: "sick" }, "now twice"],
  [{ staffId: "asha", status: "pending" }, "over"],
  [{ search: " STOCK" }, "again"],
  [{ search: "v-lo" }, "long"],
  [{ search: "2026-01-12" }, "over again left long"],
  [{ search: "2026-01-1" }, ""],
])("filters by %o", (filters, found) => {
  expect(ids(filterRows(analysis.rows, filters))).toBe(found);
});

it("sorts by a column either way, and equal rows by name upwards", () => {
  expect(ids(sortRows(analysis.rows, "days", "desc"))).toBe("over long again now twice left sunday");
  expect(ids(sortRows(analysis.rows, "status", "asc"))).toBe("long now twice sunday left over again");
});
