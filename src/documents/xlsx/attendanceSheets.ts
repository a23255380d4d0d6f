import { byText, groupBy } from "@/base/lists";
import { paidDays } from "@/base/pay";
import type { Attendance, AttendanceStatus, Staff } from "@/store/records/staff";
import { hundredths } from "./figures";
import type { XlsxSheet } from "./worksheet";

export interface AttendanceExportInput {
  staff: readonly Staff[];
  attendance: readonly Attendance[];
  /** First and last day. */
  from: string;
  to: string;
}

const CODES: Record<AttendanceStatus, string> = { present: "P", absent: "A", half: "H", leave: "L" };

/** Who came on which day. Those who have left get no row, but still count in the totals of their days. */
export function attendanceSheets({ staff, attendance, from, to }: AttendanceExportInput): XlsxSheet[] {
  const marks = attendance.filter(({ date }) => date >= from && date <= to);
  const byPerson = groupBy(marks, (mark) => mark.staffId);
  const days = [...groupBy(marks, (mark) => mark.date)].sort(([a], [b]) => byText(a, b));
  const dates = days.map(([date]) => date);
  const team = staff
    .filter(({ status }) => status === "active")
    .map(({ id, name, post }) => ({ name, post, own: byPerson.get(id) ?? [] }));

  const byStaff = [
    ["Attendance summary", `${from} to ${to}`],
    [],
    ["Staff", "Role", "Present", "Half", "Leave", "Absent", "Days marked", "Paid days", "Attendance %"],
    ...team.map(({ name, post, own }) => {
      const paid = hundredths(paidDays(own.map((mark) => mark.status)));
      return [name, post, ...counts(own), own.length, paid, attended(own)];
    }),
    [],
  ];
  const byDay = [
    ["Day-wise totals"],
    ["Date", "Present", "Half", "Leave", "Absent", "Marked", "Attendance %"],
    ...days.map(([date, all]) => [date, ...counts(all), all.length, attended(all)]),
  ];
  const record = team.map(({ name, own }) => {
    const onDay = groupBy(own, (mark) => mark.date);
    return [name, ...dates.map((date) => (onDay.has(date) ? CODES[onDay.get(date)![0].status] : ""))];
  });
  return [
    { name: "Summary", headerRows: 3, boldRows: [byStaff.length], rows: [...byStaff, ...byDay] },
    { name: "Day-wise record", widths: [24], rows: [["Staff", ...dates], ...record] },
  ];
}

function counts(marks: readonly Attendance[]): number[] {
  return ["present", "half", "leave", "absent"].map((status) => marks.filter((mark) => mark.status === status).length);
}

/** In per cent. A day of leave is paid, but not attended. */
function attended(marks: readonly Attendance[]): number {
  const [present, half] = counts(marks);
  return marks.length > 0 ? hundredths(((present + half / 2) / marks.length) * 100) : 0;
}
