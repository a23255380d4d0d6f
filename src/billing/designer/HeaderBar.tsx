import { ArrowLeft, BookmarkPlus, Check, Printer, Redo2, RotateCcw, Undo2 } from "lucide-react";
import { useState } from "react";
import { Link } from "react-router";
import { openPrint } from "@/documents/page/openPrint";
import { Badge } from "@/kit/Badge";
import { Btn, type BtnProps } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Menu, MenuItem } from "@/kit/Menu";
import { useT } from "@/language/useT";
import { billPage, slipPage } from "./pages";
import { PresetDialog } from "./PresetDialog";
import { MODE_TITLES } from "./sections";
import type { Designer } from "./useDesigner";

/** The top of the designer: where we are, whether it is saved, and what acts on the whole design. */
export function HeaderBar({ designer, isWide }: { designer: Designer; isWide: boolean }) {
  const t = useT();
  const [asking, setAsking] = useState<"reset" | "name">();
  const close = () => setAsking(undefined);

  return (
    <header className="designer-bar designer-head">
      <div>
        <Link className="btn btn-quiet -ms-2" to="/invoices">
          <ArrowLeft />
          <span className="max-xs:sr-only">{t("invoices")}</span>
        </Link>
        <h1 className="title whitespace-nowrap">{MODE_TITLES[designer.mode]}</h1>
        <Badge tone={designer.isUnsaved ? "amber" : "green"}>
          {designer.isUnsaved ? <i className="designer-dot" /> : <Check />}
          {designer.isUnsaved ? "Unsaved" : t("as_saved")}
        </Badge>
      </div>
      <output className="small pos line-clamp-2 min-w-0 flex-1 text-end wrap-anywhere max-sm:sr-only">
        {designer.status}
      </output>
      <div className="ms-auto">
        <Btn
          tone="icon"
          title="Undo (Ctrl+Z)"
          aria-label={t("und_btn")}
          disabled={!designer.canUndo}
          onClick={designer.undo}
        >
          <Undo2 />
        </Btn>
        <Btn tone="icon" title="Redo (Ctrl+Y)" aria-label="Redo" disabled={!designer.canRedo} onClick={designer.redo}>
          <Redo2 />
        </Btn>
        <Btn tone="quiet" title="Reset to default design" onClick={() => setAsking("reset")}>
          <RotateCcw />
          <span className="designer-word">Reset</span>
        </Btn>
        <Btn tone="quiet" title="Save as named template preset" onClick={() => setAsking("name")}>
          <BookmarkPlus />
          <span className="designer-word">{t("imp_template")}</span>
        </Btn>
        <Menu
          tone="quiet"
          title="Print test document"
          items={
            <>
              <MenuItem onClick={() => openPrint(billPage(designer.proof), true)}>GST Invoice (A4 / A5)</MenuItem>
              <MenuItem onClick={() => openPrint(slipPage(designer.proof))}>Thermal Slip (58 / 80mm)</MenuItem>
            </>
          }
        >
          <Printer />
          <span className="designer-word">Print Test</span>
        </Menu>
        <SaveButton designer={designer} label="Save Changes" tone={isWide ? "primary" : "ghost"} />
      </div>

      <ConfirmDialog
        open={asking === "reset"}
        title="Reset Design?"
        body="This will restore the standard legal GST invoice defaults. All unsaved customizations will be reset."
        confirmLabel="Reset Defaults"
        onClose={close}
        onConfirm={() => {
          designer.reset();
          close();
        }}
      />
      {asking === "name" && <PresetDialog onSave={designer.savePreset} onClose={close} />}
    </header>
  );
}

/** Saves the design; off, and reading "Saved", while there is nothing to save. */
export function SaveButton({ designer, label, tone }: { designer: Designer; label: string; tone?: BtnProps["tone"] }) {
  const t = useT();
  return (
    <Btn tone={tone} disabled={!designer.isUnsaved} onClick={designer.save}>
      {designer.isUnsaved ? label : t("as_saved")}
    </Btn>
  );
}
