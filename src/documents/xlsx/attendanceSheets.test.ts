import { expect, it } from "vitest";
import type { Attendance, AttendanceStatus, Staff } from "@/store/records/staff";
import { attendanceSheets } from "./attendanceSheets";

const mark = (staffId: string, day: string, status: AttendanceStatus): Attendance => ({
  id: staffId + day,
  staffId,
  date: `2026-07-${day}`,
  status,
});
const staff: Staff[] = [
  { id: "ravi", name: "Ravi", post: "Driver", status: "active" },
  { id: "left", name: "Mohan", status: "inactive" },
  { id: "new", name: "Asha", post: "Clerk", status: "active" },
];

it("counts the marks of a period by person and by day", () => {
  const attendance = [
    mark("ravi", "04", "leave"),
    mark("ravi", "02", "present"),
    mark("ravi", "03", "half"),
    mark("left", "03", "absent"),
    mark("ravi", "01", "absent"),
    mark("ravi", "05", "absent"),
  ];
  const [summary, record] = attendanceSheets({ staff, attendance, from: "2026-07-02", to: "2026-07-04" });
  expect(summary).toEqual({
    name: "Summary",
    headerRows: 3,
    boldRows: [6],
    rows: [
      ["Attendance summary", "2026-07-02 to 2026-07-04"],
      [],
      ["Staff", "Role", "Present", "Half", "Leave", "Absent", "Days marked", "Paid days", "Attendance %"],
      ["Ravi", "Driver", 1, 1, 1, 0, 3, 2.5, 50],
      ["Asha", "Clerk", 0, 0, 0, 0, 0, 0, 0],
      [],
      ["Day-wise totals"],
      ["Date", "Present", "Half", "Leave", "Absent", "Marked", "Attendance %"],
      ["2026-07-02", 1, 0, 0, 0, 1, 100],
      ["2026-07-03", 0, 1, 0, 1, 2, 25],
      ["2026-07-04", 0, 0, 1, 0, 1, 0],
    ],
  });
  expect(record.rows).toEqual([
    ["Staff", "2026-07-02", "2026-07-03", "2026-07-04"],
    ["Ravi", "P", "H", "L"],
    ["Asha", "", "", ""],
  ]);
});

it("shows the first of two marks on one day", () => {
  const attendance = [mark("ravi", "02", "absent"), mark("ravi", "02", "present")];
  expect(attendanceSheets({ staff, attendance, from: "2026-07-01", to: "2026-07-31" })[1].rows[1]).toEqual([
    "Ravi",
    "A",
  ]);
});
