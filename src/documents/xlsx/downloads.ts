import { APP_NAME } from "@/base/config";
import { platform } from "@/store/useBiz";
import { type AttendanceExportInput, attendanceSheets } from "./attendanceSheets";
import { buildXlsx } from "./buildXlsx";
import type { ReportInput } from "./reportInput";
import { reportSheets } from "./reportSheets";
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
export function reportWorkbook(input: ReportInput): Blob {
  return buildXlsx(reportSheets(input), `${APP_NAME} report ${input.report.period.label}`);
}

/** Saves the profit and loss of a period. */
export function exportReport(input: ReportInput): void {
  platform.files.download(`ravelkit-report-${input.start}-to-${input.end}.xlsx`, reportWorkbook(input));
}

/** Saves the attendance of a period. */
export function exportAttendance(period: AttendanceExportInput): void {
  const { from, to } = period;
  downloadXlsx(`ravelkit-attendance-${from}-to-${to}.xlsx`, attendanceSheets(period), `${APP_NAME} attendance`);
}
