import { Trash2 } from "lucide-react";
import { useState } from "react";
import { applyDesignPatch, normalizeInvoiceDesign } from "@/documents/design/model";
import { type IndustryTemplate, INV_INDUSTRY_TEMPLATES } from "@/documents/design/templates";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { useBiz } from "@/store/useBiz";
import type { PanelProps } from "./controls";
import { TemplateThumb } from "./TemplateThumb";

/** The ready-made templates, and the designs that the business has kept under a name. */
export function TemplatesPanel({ designer }: PanelProps) {
  const [waiting, setWaiting] = useState<IndustryTemplate>();
  const apply = ({ patch }: IndustryTemplate) => {
    designer.change(applyDesignPatch(designer.design, patch));
    setWaiting(undefined);
  };

  return (
    <>
      <div>
        <h3 className="cap">Industry Preset Templates</h3>
        <p className="small">Curated, compliance-certified design presets for diverse Indian businesses.</p>
      </div>
      <ul className="designer-templates">
        {INV_INDUSTRY_TEMPLATES.map((template) => (
          <Card as="li" pad="sm" key={template.id}>
            <TemplateThumb {...template.patch} />
            <div className="grid content-start justify-items-start gap-1">
              <h4 className="font-bold">{template.name}</h4>
              <Badge>{template.badge}</Badge>
              <p className="small line-clamp-2" title={template.desc}>
                {template.desc}
              </p>
            </div>
            <Btn
              tone="ghost"
              className="col-span-2"
              onClick={() => (designer.isUnsaved ? setWaiting : apply)(template)}
            >
              Apply Template
            </Btn>
          </Card>
        ))}
      </ul>
      <SavedPresets designer={designer} />
      {waiting && (
        <ConfirmDialog
          open
          title={`Switch to ${waiting.name}?`}
          body="You have unsaved changes on the current canvas. Applying this preset will overwrite layout, font, and table settings."
          confirmLabel="Apply & Overwrite"
          onConfirm={() => apply(waiting)}
          onClose={() => setWaiting(undefined)}
        />
      )}
    </>
  );
}

function SavedPresets({ designer: { change, makeDefault } }: PanelProps) {
  const presets = useBiz((state) => state.invoiceTemplates);
  const remove = useBiz((state) => state.deleteInvoiceTemplate);
  if (presets.length === 0) return null;

  return (
    <div className="border-t pt-4">
      <h3 className="cap">Your Saved Custom Templates</h3>
      <ul className="divide-y">
        {presets.map((preset) => (
          <li key={preset.id} className="flex items-center gap-1 py-2">
            <div className="min-w-0 flex-1">
              <h4 className="truncate font-semibold">{preset.name}</h4>
              <p className="small">Saved on {preset.updatedAt.slice(0, 10)}</p>
            </div>
            <Btn tone="quiet" onClick={() => change(normalizeInvoiceDesign(preset.design))}>
              Load
            </Btn>
            <Btn tone="quiet" title="Set this template as default" onClick={() => makeDefault(preset)}>
              Default
            </Btn>
            <Btn tone="icon" title="Delete template" aria-label="Delete template" onClick={() => remove(preset.id)}>
              <Trash2 />
            </Btn>
          </li>
        ))}
      </ul>
    </div>
  );
}
