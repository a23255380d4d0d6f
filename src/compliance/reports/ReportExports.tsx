import { Download, Printer, Share2 } from "lucide-react";
import { useState } from "react";
import { waLink } from "@/base/links";
import { ShareSheet, type ShareSpec } from "@/documents/share/ShareSheet";
import { reportInput } from "@/documents/xlsx/reportInput";
import { WorkbookButton } from "@/documents/xlsx/WorkbookButton";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import type { ProfitReport } from "@/store/sales/profitReport";
import { platform, useBiz } from "@/store/useBiz";
import { reportCsv, reportFileName, reportText } from "./reportFiles";

const print = () => platform.print.page();

/** The ways in which the report leaves the program. */
export function ReportExports({ report }: { report: ProfitReport }) {
  const t = useT();
  const [isSharing, setSharing] = useState(false);
  const saveCsv = () => platform.files.download(reportFileName(report, "csv"), reportCsv(report, t));
  return (
    <div className="grid flex-1 grid-cols-4 gap-2 max-xs:*:gap-1 max-xs:*:px-0 sm:flex print:hidden">
      <Btn tone="ghost" onClick={print}>
        <Printer />
        {t("print")}
      </Btn>
      <Btn tone="ghost" onClick={saveCsv}>
        <Download />
        CSV
      </Btn>
      <WorkbookButton write={({ exportReport }) => exportReport(reportInput(report, useBiz.getState()))}>
        {t("as_export")}
      </WorkbookButton>
      <Btn onClick={() => setSharing(true)}>
        <Share2 />
        {t("share")}
      </Btn>
      {isSharing && <ShareSheet open onClose={() => setSharing(false)} spec={reportShare(report)} />}
    </div>
  );
}

function reportShare(report: ProfitReport): ShareSpec {
  const { label } = report.period;
  const text = reportText(report);
  const build = async () => {
    const { reportWorkbook } = await import("@/documents/xlsx/downloads");
    return reportWorkbook(reportInput(report, useBiz.getState()));
  };
  return {
    title: `Report ${label}`,
    text,
    textHref: waLink("", text),
    xlsx: { filename: reportFileName(report, "xlsx"), build },
    onPrint: print,
  };
}
