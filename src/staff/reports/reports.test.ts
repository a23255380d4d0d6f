import { expect, it } from "vitest";
import type { Staff } from "@/store/records/staff";
import { NO_MARKS } from "@/store/staff/markIndex";
import { attendanceFile, attendanceReport } from "./reports";

it("ranks the active members by the share of days that they came, in which leave is no day", () => {
  const staff: Staff[] = [
    { id: "new", name: "New", status: "active" },
    { id: "ill", name: "Ill", status: "active" },
    { id: "ravi", name: "Ravi", post: "Driver", status: "active" },
    { id: "gone", name: "Gone", status: "inactive" },
  ];
  const marks = new Map([
    ["ravi", { present: 20, half: 4, leave: 2, absent: 0 }],
    ["ill", { ...NO_MARKS, leave: 4 }],
    ["gone", { ...NO_MARKS, absent: 9 }],
  ]);
  const { rows, overall } = attendanceReport(staff, marks);
  expect(overall).toEqual({ present: 20, half: 4, leave: 6, absent: 0, total: 30, rate: 73 });
  expect(attendanceFile(rows, "2026-07").content.replaceAll('"', "").split("\n")).toEqual([
    "Employee Name,Role / Post,Month,Present Days,Half Days,Leave Days,Absent Days,Total Marked,Attendance %",
    "Ravi,Driver,July 2026,20,4,2,0,26,85%",
    "New,Staff,July 2026,0,0,0,0,0,0%",
    "Ill,Staff,July 2026,0,0,4,0,4,0%",
  ]);
});
