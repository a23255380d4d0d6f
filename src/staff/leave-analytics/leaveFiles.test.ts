import { expect, it } from "vitest";
import { en } from "@/language/en/en";
import { lookUp } from "@/language/lookUp";
import { analyseLeave } from "./leaveAnalysis";
import { leaveCsv, type LeaveExport, leaveReport, leaveSheets } from "./leaveFiles";
import { filterRows } from "./leaveRows";
import { TEN_DAYS } from "./sampleLeave";

const analysis = analyseLeave(TEN_DAYS);
const given: LeaveExport = {
  analysis,
  rows: filterRows(analysis.rows, { staffId: "asha", type: "sick" }),
  businessName: "Sri Traders",
  stamp: "20 Jan 2026, 9:00 am",
  t: (key) => lookUp({ en }, "en", key),
};

it("writes the shown rows as CSV", () => {
  expect(leaveCsv(given).replaceAll('"', "")).toBe(`Leave analytics
Sri Traders
Period: 11 Jan 2026 - 20 Jan 2026
Generated: 20 Jan 2026, 9:00 am

Employee,Department,Type,From,To,Days,Applied,Status,Decided by,Remark
Asha,Godown,Sick,2026-01-15,2026-01-17,3,2026-01-12,Pending,-,-
Asha,Godown,Sick,2026-01-17,2026-01-19,2,2026-01-12,Rejected,Staff,Stock-taking`);
});

it("describes the whole window in the other sheets of the workbook", () => {
  const [summary, ...sheets] = leaveSheets(given);
  expect(summary.rows.slice(5).map(([, value]) => value)).toEqual("7 3 2 2 0 5 2 3 1.67 1 Sick".split(" "));
  expect(sheets.map(({ name, rows }) => [name, rows.length, rows[2].slice(0, 4)])).toEqual([
    ["Requests", 3, ["Asha", "Godown", "Sick", "2026-01-17"]],
    ["By type", 6, ["Sick", 4, 3]],
    ["By department", 4, ["Godown", 3, 3, 1]],
    ["By employee", 5, ["Bala", "Driver", 3, 2]],
    ["Daily", 11, ["2026-01-12", 1]],
  ]);
});

it("does the same in the PDF", () => {
  const { filename, sections } = leaveReport(given);
  expect(filename).toBe("ravelkit-leave-analytics-10d-2026-01-11-to-2026-01-20.pdf");
  expect(sections.map(({ rows }) => [rows.length, rows[0]])).toEqual([
    [5, ["Casual", 2, 3]],
    [3, ["Driver", 2, 3]],
    [4, ["Asha", "Godown", 3]],
    [2, ["Asha", "Godown", "Sick", "2026-01-15 -> 2026-01-17", 3, "Pending", "-"]],
  ]);
});
