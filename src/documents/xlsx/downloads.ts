import { APP_NAME } from "@/base/config";
import { platform } from "@/store/useBiz";
import { type AttendanceExportInput, attendanceSheets } from "./attendanceSheets";
import { buildXlsx } from "./buildXlsx";
import { reportSheets } from "./reportSheets";
import type { ReportInput } from "./reportSummary";
import type { XlsxSheet } from "./worksheet";

/** Saves sheets as a workbook on the device. */
export function downloadXlsx(
  fileName: string,
  sheets: readonly XlsxSheet[],
  title = fileName.replace(/\.xlsx$/i, ""),
): void {
  platform.files.download(fileName.endsWith(".xlsx") ? fileName : `${fileName}.xlsx`, buildXlsx(sheets, title));
}

/** The profit and loss of a period, as a file to pass on. */
export function reportWorkbook(report: ReportInput): Blob {
  return buildXlsx(reportSheets(report), `${APP_NAME} report ${report.label}`);
}

/** Saves the profit and loss of a period. */
export function exportReport(report: ReportInput): void {
  platform.files.download(`ravelkit-report-${report.start}-to-${report.end}.xlsx`, reportWorkbook(report));
}

/** Saves the attendance of a period. */
export function exportAttendance(period: AttendanceExportInput): void {
  const { from, to } = period;
  downloadXlsx(`ravelkit-attendance-${from}-to-${to}.xlsx`, attendanceSheets(period), `${APP_NAME} attendance`);
}
