import { FileDown, FileSpreadsheet, FileText } from "lucide-react";
import { useState } from "react";
import { timeStamp } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import { afterPaint } from "@/platform/afterPaint";
import { platform, useBiz } from "@/store/useBiz";
import { baseName, leaveCsv, type LeaveExport, leaveReport, leaveSheets, periodOf } from "./leaveFiles";

const FORMATS = [
  {
    name: "CSV",
    Icon: FileDown,
    save: async (given: LeaveExport) =>
      platform.files.download(`${baseName(given.analysis)}.csv`, leaveCsv(given), "text/csv"),
  },
  {
    name: "Excel",
    Icon: FileSpreadsheet,
    async save(given: LeaveExport) {
      const { downloadXlsx } = await import("@/documents/xlsx/downloads");
      downloadXlsx(baseName(given.analysis), leaveSheets(given), `${given.t("la_title")} ${periodOf(given.analysis)}`);
    },
  },
  {
    name: "PDF",
    Icon: FileText,
    async save(given: LeaveExport) {
      const { writeTableReport } = await import("@/documents/pdf/writeTableReport");
      await writeTableReport(leaveReport(given));
    },
  },
];

/** Saves the analysis as a file, one at a time. */
export function ExportButtons({ analysis, rows }: Pick<LeaveExport, "analysis" | "rows">) {
  const t = useT();
  const businessName = useBiz((state) => state.business.name);
  const [running, setRunning] = useState("");

  const run = async ({ name, save }: (typeof FORMATS)[number]) => {
    setRunning(name);
    try {
      await afterPaint();
      await save({ analysis, rows, businessName, stamp: timeStamp(), t });
      toast(t("la_exported"));
    } catch (error) {
      console.error(`${name} export failed`, error);
      toast(t("la_export_failed"), "err");
    }
    setRunning("");
  };

  return FORMATS.map((format) => (
    <Btn key={format.name} tone="ghost" disabled={running !== ""} onClick={() => void run(format)}>
      <format.Icon />
      {running === format.name ? t("la_working") : format.name}
    </Btn>
  ));
}
