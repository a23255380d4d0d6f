import { toCSV } from "@/base/csv";
import { monthLabel } from "@/base/dates";
import { joined } from "@/base/dotted";
import type { Staff } from "@/store/records/staff";
import { LEAVE_LABELS } from "@/store/staff/leave";
import { NO_MARKS, sumOfTallies, type Tallies, type MarkTotals } from "@/store/staff/markIndex";
import type { PayRow } from "@/store/staff/payroll";
import type { LeaveRow } from "../leave-analytics/leaveRows";

/** A report as a file. */
export interface CsvFile {
  name: string;
  content: string;
}

interface Rated extends MarkTotals {
  total: number;
  /** In per cent. A day of leave counts among the days, but is not attended. */
  rate: number;
}

export type AttendanceRow = Rated & { member: Staff };

function rated(tally: MarkTotals): Rated {
  const { present, half, leave, absent } = tally;
  const total = present + half + leave + absent;
  return { ...tally, total, rate: total && Math.round(((present + half / 2) * 100) / total) };
}

/** How often each active member came, the best first, and all of them together. */
export function attendanceReport(staff: readonly Staff[], marks: Tallies): { rows: AttendanceRow[]; overall: Rated } {
  const rows = staff
    .filter(({ status }) => status === "active")
    .map((member) => ({ ...rated(marks.get(member.id) ?? NO_MARKS), member }))
    .sort((one, other) => other.rate - one.rate);
  return { rows, overall: rated(sumOfTallies(rows)) };
}

type Columns<Row> = Record<string, (row: Row) => string | number | undefined>;

const csvOf = <Row>(rows: readonly Row[], columns: Columns<Row>) =>
  toCSV([Object.keys(columns), ...rows.map((row) => Object.values(columns).map((cell) => cell(row)))]);

const whoAndWhen = (month: string): Columns<{ member: Staff }> => ({
  "Employee Name": ({ member }) => member.name,
  "Role / Post": ({ member }) => member.post || "Staff",
  Month: () => monthLabel(month),
});

/** A month's attendance for a spreadsheet. */
export const attendanceFile = (rows: readonly AttendanceRow[], month: string): CsvFile => ({
  name: `attendance-report-${month}.csv`,
  content: csvOf(rows, {
    ...whoAndWhen(month),
    "Present Days": (row) => row.present,
    "Half Days": (row) => row.half,
    "Leave Days": (row) => row.leave,
    "Absent Days": (row) => row.absent,
    "Total Marked": (row) => row.total,
    "Attendance %": (row) => `${row.rate}%`,
  }),
});

/** The leave of the last days for a spreadsheet. */
export const leaveFile = (rows: readonly LeaveRow[], days: number, today: string): CsvFile => ({
  name: `leave-analytics-${days}days-${today}.csv`,
  content: csvOf(rows, {
    "Employee Name": (row) => row.name,
    "Department / Role": (row) => row.department,
    "Leave Type": (row) => LEAVE_LABELS[row.type] ?? row.type,
    "Start Date": (row) => row.startDate,
    "End Date": (row) => row.endDate,
    "Days in Window": (row) => row.daysInWindow,
    Status: (row) => row.status,
    "Applied On": (row) => row.appliedOn,
    "Decided By": (row) => row.decidedByName || "Pending",
    Remark: (row) => row.remark,
  }),
});

/** A month's salaries for a spreadsheet. */
export const payrollFile = (rows: readonly PayRow[], month: string): CsvFile => ({
  name: `payroll-report-${month}.csv`,
  content: csvOf(rows, {
    ...whoAndWhen(month),
    "Days Counted": (row) => row.days,
    "Gross Salary": (row) => row.gross,
    "Advance Deducted": (row) => row.advance,
    "Net Payout": (row) => row.net,
    "Payment Status": (row) => (row.paid ? "Paid" : "Pending"),
    "Payment Mode": ({ payments }) =>
      payments.map(({ paidMode, net }) => joined(" ", paidMode, payments.length > 1 && net)).join(", ") || "N/A",
    "Payment Date": ({ payments }) => payments.map(({ paidDate }) => paidDate).join(", ") || "N/A",
  }),
});
