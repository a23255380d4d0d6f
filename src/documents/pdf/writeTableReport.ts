import { browserLettering } from "@/platform/lettering";
import { platform } from "@/store/useBiz";
import { buildTableReport, type TableReport } from "./tableReport";

/** Saves a report of tables as a PDF on the device. */
export async function writeTableReport(report: TableReport): Promise<void> {
  const characters = [...new Set(JSON.stringify(report))].join("");
  platform.files.download(report.filename, buildTableReport(report, await browserLettering(characters)));
}
