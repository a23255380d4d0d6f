import { APP_NAME } from "@/base/config";
import { toCSV } from "@/base/csv";
import { fmtDate } from "@/base/dates";
import type { TableReport } from "@/documents/pdf/tableReport";
import type { XlsxSheet } from "@/documents/xlsx/worksheet";
import type { TextKey } from "@/language/texts";
import type { LeaveAnalysis } from "./leaveAnalysis";
import type { LeaveRow } from "./leaveRows";

/** What goes into a file: the figures of the whole window, and the rows as the table shows them. */
export interface LeaveExport {
  analysis: LeaveAnalysis;
  rows: readonly LeaveRow[];
  businessName: string | undefined;
  stamp: string;
  t: (key: TextKey) => string;
}

/** The window in words: "11 Jan 2026 - 20 Jan 2026". */
export const periodOf = ({ from, to }: LeaveAnalysis) => `${fmtDate(from)} - ${fmtDate(to)}`;

/** The name of every file, without its ending. */
export const baseName = ({ days, from, to }: LeaveAnalysis) => `ravelkit-leave-analytics-${days}d-${from}-to-${to}`;

/** The shown rows under a heading. */
export function leaveCsv(given: LeaveExport): string {
  return toCSV([...heading(given), ...requestTable(given)]);
}

/** The sheets of the workbook. */
export function leaveSheets(given: LeaveExport): XlsxSheet[] {
  const { analysis, t } = given;
  const { byDepartment, byEmployee, daily } = analysis;
  return [
    {
      name: "Summary",
      rows: [...heading(given), ...figures(given).map(({ label, value }) => [label, value])],
      widths: [28, 14],
      headerRows: 4,
    },
    { name: "Requests", rows: requestTable(given), widths: [20, 16, 14, 12, 12, 8, 12, 12, 16, 24] },
    { name: "By type", rows: [TYPE_HEAD.map(t), ...typeRows(given)] },
    {
      name: "By department",
      rows: [
        [t("la_col_department"), t("la_col_applications"), t("la_approved_days"), t("la_unique_employees")],
        ...byDepartment.map((each) => [each.department, each.applications, each.days, each.employees]),
      ],
    },
    {
      name: "By employee",
      rows: [
        [t("la_col_employee"), t("la_col_department"), t("la_approved_days"), t("la_col_applications")],
        ...byEmployee.map((each) => [each.name, each.department, each.days, each.applications]),
      ],
    },
    {
      name: "Daily",
      rows: [[t("la_col_date"), t("la_col_people_away")], ...daily.map(({ date, count }) => [date, count])],
    },
  ];
}

/** What the PDF shows. */
export function leaveReport(given: LeaveExport): TableReport {
  const { analysis, rows, businessName, t } = given;
  const [employee, department, days] = [t("la_col_employee"), t("la_col_department"), t("la_approved_days")];
  const twoFigures = { widths: [0.5, 0.25, 0.25], numeric: [1, 2] };
  return {
    filename: `${baseName(analysis)}.pdf`,
    title: t("la_title"),
    subtitle: `${t("la_period")}: ${periodOf(analysis)}`,
    businessName,
    meta: figures(given),
    sections: [
      { title: t("la_col_applications_by_type"), head: TYPE_HEAD.map(t), rows: typeRows(given), ...twoFigures },
      {
        title: t("la_col_by_department"),
        head: [department, employee, days],
        rows: analysis.byDepartment.map((each) => [each.department, each.employees, each.days]),
        ...twoFigures,
      },
      {
        title: t("la_col_by_employee"),
        head: [employee, department, days],
        rows: analysis.byEmployee.slice(0, 25).map((each) => [each.name, each.department, each.days]),
        widths: [0.5, 0.3, 0.2],
        numeric: [2],
      },
      {
        title: t("la_col_requests"),
        note: `${rows.length} ${t("la_records")}`,
        head: [
          employee,
          department,
          t("lv_type"),
          t("la_col_dates"),
          t("la_col_days"),
          t("la_col_status"),
          t("la_col_decided_by"),
        ],
        rows: rows.map((row) => [
          row.name,
          row.department,
          t(`lv_${row.type}`),
          `${row.startDate} -> ${row.endDate}`,
          row.daysInWindow,
          t(`lv_${row.status}`),
          row.decidedByName || "-",
        ]),
        widths: [0.19, 0.14, 0.12, 0.23, 0.08, 0.12, 0.12],
        numeric: [4],
      },
    ],
  };
}

const heading = ({ analysis, businessName, stamp, t }: LeaveExport) => [
  [t("la_title")],
  [businessName ?? APP_NAME],
  [`${t("la_period")}: ${periodOf(analysis)}`],
  [`${t("la_generated")}: ${stamp}`],
  [],
];

function figures({ analysis, t }: LeaveExport) {
  const pairs: [TextKey, string | number][] = [
    ["la_total_applications", analysis.applicationsSubmitted],
    ["la_approved", analysis.applicationsApproved],
    ["la_rejected", analysis.applicationsRejected],
    ["la_pending", analysis.applicationsPending],
    ["la_cancelled", analysis.applicationsCancelled],
    ["la_approved_days", analysis.approvedDays],
    ["la_pending_days", analysis.pendingDays],
    ["la_unique_employees", analysis.employeesOnApprovedLeave],
    ["la_avg_days", analysis.averageDaysPerEmployee],
    ["la_on_leave_today", analysis.onLeaveToday],
    ["la_most_common_type", analysis.mostCommonType ? t(`lv_${analysis.mostCommonType}`) : "-"],
  ];
  return pairs.map(([key, value]) => ({ label: t(key), value: String(value) }));
}

const TYPE_HEAD = ["lv_type", "la_col_applications", "la_approved_days"] as const;
const typeRows = ({ analysis, t }: LeaveExport) =>
  analysis.byType.map(({ type, applications, days }) => [t(`lv_${type}`), applications, days]);

const REQUEST_HEAD = [
  "la_col_employee",
  "la_col_department",
  "lv_type",
  "lv_from",
  "lv_to",
  "la_col_days",
  "lv_applied",
  "la_col_status",
  "la_col_decided_by",
  "lv_remark",
] as const;

const requestTable = ({ rows, t }: LeaveExport) => [
  REQUEST_HEAD.map(t),
  ...rows.map((row) => [
    row.name,
    row.department,
    t(`lv_${row.type}`),
    row.startDate,
    row.endDate,
    row.daysInWindow,
    row.appliedOn,
    t(`lv_${row.status}`),
    row.decidedByName || "-",
    row.remark || "-",
  ]),
];
