import { ArrowLeft, Eye, Printer } from "lucide-react";
import { useState } from "react";
import { openPrint } from "@/documents/page/openPrint";
import { Btn } from "@/kit/Btn";
import { Segmented } from "@/kit/Segmented";
import { useIsWide } from "@/kit/useIsWide";
import { useT } from "@/language/useT";
import { ControlPanel } from "./ControlPanel";
import { HeaderBar, SaveButton } from "./HeaderBar";
import { LivePreview } from "./LivePreview";
import { billPage } from "./pages";
import { Panes } from "./Panes";
import { TabBar } from "./TabBar";
import { type Designer, useDesigner } from "./useDesigner";
import { useUndoKeys } from "./useUndoKeys";
import "./designer.css";

const VIEWS = [
  { value: "controls", label: "Customize" },
  { value: "preview", label: "Live Preview" },
] as const;

/** The pages /receipt and /invoices/designer: how the business's bills look on paper. */
export function InvoiceDesigner() {
  const designer = useDesigner();
  const isWide = useIsWide();
  const [view, setView] = useState<"controls" | "preview">("controls");
  useUndoKeys(designer.undo, designer.redo);

  const controls = <ControlPanel designer={designer} />;
  const preview = <LivePreview proof={designer.proof} />;
  const showsBars = isWide || view === "controls";
  return (
    <div className="designer">
      {showsBars && <HeaderBar designer={designer} isWide={isWide} />}
      {showsBars && <TabBar designer={designer} />}
      {isWide ? (
        <Panes controls={controls} preview={preview} />
      ) : (
        <>
          <div className="designer-bar">
            <Segmented className="seg-wide seg-light" label="View" options={VIEWS} value={view} onChange={setView} />
          </div>
          {view === "controls" ? controls : <PreviewBar designer={designer} onBack={() => setView("controls")} />}
          {view === "controls" ? <BottomBar designer={designer} onPreview={() => setView("preview")} /> : preview}
        </>
      )}
    </div>
  );
}

function BottomBar({ designer, onPreview }: { designer: Designer; onPreview: () => void }) {
  return (
    <footer className="designer-bar designer-foot">
      <Btn tone="ghost" onClick={onPreview}>
        <Eye />
        Preview Document
      </Btn>
      <SaveButton designer={designer} label="Save Design" />
    </footer>
  );
}

function PreviewBar({ designer, onBack }: { designer: Designer; onBack: () => void }) {
  const t = useT();
  return (
    <div className="designer-bar gap-1">
      <Btn tone="quiet" className="-ms-2" onClick={onBack}>
        <ArrowLeft />
        Back to Edit
      </Btn>
      <h1 className="small grow truncate text-center">
        {designer.design.paper.toUpperCase()} {t("inv_preview")}
      </h1>
      <Btn tone="quiet" title="Print test document" onClick={() => openPrint(billPage(designer.proof), true)}>
        <Printer />
        {t("print")}
      </Btn>
      <SaveButton designer={designer} label={t("save")} />
    </div>
  );
}
