import { cn } from "@/base/classNames";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Form, FormGrid } from "@/kit/Form";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { DENTAL_TEETH_32 } from "@/store/clinic/tables";
import { ListField } from "@/kit/fields";
import type { DeskDraft } from "./deskDraft";
import { TOOTH_CONDITIONS, withFinding } from "./teeth";

const ARCHES = [
  { arch: "Maxillary Upper Arch", teeth: DENTAL_TEETH_32.slice(0, 16) },
  { arch: "Mandibular Lower Arch", teeth: DENTAL_TEETH_32.slice(16) },
];

/** The 32 teeth; a press on one opens its finding. */
export function DentalDesk({ draft: { findings, tooth }, change }: Drafting<DeskDraft>) {
  return (
    <>
      <SectionHead
        title="Adult 32-Tooth FDI Odontogram Grid"
        sub="Click any tooth to examine, tag condition, and record clinical notes"
        action={findings.length > 0 && <Badge tone="red">{findings.length} Teeth Tagged</Badge>}
      />
      {ARCHES.map(({ arch, teeth }) => (
        <section key={arch} className="grid gap-2">
          <h3 className="cap">{arch}</h3>
          <div className="grid grid-cols-4 gap-1 sm:grid-cols-8 lg:grid-cols-16">
            {teeth.map(({ num, name }) => {
              const finding = findings.find(({ toothNumber }) => toothNumber === num);
              const isOpen = tooth?.toothNumber === num;
              return (
                <Btn
                  key={num}
                  tone={isOpen ? "primary" : "ghost"}
                  className={cn(
                    "h-auto flex-col gap-0 px-0 py-1.5",
                    finding && !isOpen && "border-neg bg-neg-soft text-neg",
                  )}
                  title={finding ? `${name}: ${finding.condition.replaceAll("_", " ")}` : name}
                  aria-pressed={isOpen}
                  onClick={() => change({ tooth: finding ?? { toothNumber: num, condition: "caries", notes: "" } })}
                >
                  #{num} <span className="text-xs font-normal">{name.split(" ")[0]}</span>
                </Btn>
              );
            })}
          </div>
        </section>
      ))}
      {tooth && (
        <Card ref={bringIntoView} key={tooth.toothNumber} className="scroll-mb-24">
          <Form onSave={() => change({ findings: withFinding(findings, tooth), tooth: undefined })}>
            <h3 className="font-bold">
              Selected Tooth #{tooth.toothNumber} ({DENTAL_TEETH_32.find(({ num }) => num === tooth.toothNumber)?.name})
            </h3>
            <FormGrid onPhone={1}>
              <ListField
                label="Clinical Condition"
                options={TOOTH_CONDITIONS}
                value={tooth.condition}
                onChange={(condition) => change({ tooth: { ...tooth, condition } })}
              />
              <TextField
                label="Clinical Notes & Surface Affected"
                placeholder="e.g. Mesial decay, tenderness on percussion"
                value={tooth.notes}
                onChange={(notes) => change({ tooth: { ...tooth, notes } })}
              />
            </FormGrid>
            <div className="flex items-center gap-2">
              <Btn type="submit" tone="ghost">
                Update Tooth #{tooth.toothNumber}
              </Btn>
              <Btn tone="quiet" onClick={() => change({ tooth: undefined })}>
                Cancel
              </Btn>
            </div>
          </Form>
        </Card>
      )}
    </>
  );
}

/** On a phone the editor opens a screen below the tooth. */
function bringIntoView(editor: HTMLElement | null) {
  editor?.scrollIntoView({ block: "nearest" });
}
