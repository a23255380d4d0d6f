import { FileSpreadsheet, RefreshCw } from "lucide-react";
import { useState } from "react";
import { Btn, type BtnProps } from "@/kit/Btn";
import { afterPaint } from "@/platform/afterPaint";
import { sayFileFailed } from "../share/shareFile";
import type * as Downloads from "./downloads";

interface WorkbookButtonProps extends Omit<BtnProps, "onClick" | "busy"> {
  /** Is handed the ways to save a workbook: `({ exportReport }) => exportReport(report)`. */
  write: (downloads: typeof Downloads) => void;
}

/** Saves a workbook. The writer is loaded at the first press. */
export function WorkbookButton({ write, tone = "ghost", children, ...rest }: WorkbookButtonProps) {
  const [working, setWorking] = useState(false);

  const run = async () => {
    if (working) return;
    setWorking(true);
    try {
      // A large workbook holds the page up while it is written: the sign of work must be on the screen before.
      const [downloads] = await Promise.all([import("./downloads"), afterPaint()]);
      write(downloads);
    } catch (error) {
      console.error("Workbook failed:", error);
      sayFileFailed();
    }
    setWorking(false);
  };

  return (
    <Btn {...rest} tone={tone} busy={working} onClick={() => void run()}>
      {working ? <RefreshCw className="spin" /> : <FileSpreadsheet />}
      {children}
    </Btn>
  );
}
