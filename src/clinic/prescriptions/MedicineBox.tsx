import { Plus } from "lucide-react";
import { useMemo, useRef } from "react";
import { asOptions } from "@/kit/asOptions";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Chip } from "@/kit/Chip";
import { Form, FormGrid } from "@/kit/Form";
import { Ledger } from "@/kit/Ledger";
import { RemoveButton } from "@/kit/RemoveButton";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { COMMON_INSTRUCTIONS, FREQUENCY_OPTIONS, MEDICINE_FORMS } from "@/store/clinic/tables";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { ListField } from "@/kit/fields";
import { AllergyBadge } from "../parts/AllergyBadge";
import { medicinesNamed } from "./dispensing";
import { lineOf, NO_MEDICINE, type PadDraft } from "./padDraft";

const NOT_CHOSEN = { value: "", label: "—" };
const FORMS = [NOT_CHOSEN, ...MEDICINE_FORMS.map(({ id, label }) => ({ value: id, label: `${label} (${id})` }))];
const FREQUENCIES = [NOT_CHOSEN, ...FREQUENCY_OPTIONS.map(({ key, label }) => ({ value: key, label }))];
const INSTRUCTIONS = [NOT_CHOSEN, ...asOptions(COMMON_INSTRUCTIONS)];
const COLUMNS = ["Medicine", "Form", "Dose", "Frequency", "Duration", "Instruction", "Remove"].map((label) => ({
  label,
}));

/** Where the medicines are written, one after the other. Enter adds the line. */
export function MedicineBox({ draft, change, field, patient }: Drafting<PadDraft> & { patient: Patient | undefined }) {
  const stock = useBiz((state) => state.clinicInventory);
  const offered = useMemo(() => medicinesNamed(stock, draft.name).slice(0, 4), [stock, draft.name]);
  const name = useRef<HTMLInputElement>(null);
  const isNamed = draft.name.trim() !== "";

  function add() {
    if (!isNamed) return;
    change({ medicines: [...draft.medicines, lineOf(draft)], ...NO_MEDICINE });
    name.current?.focus();
  }

  return (
    <Card as="section" className="grid grid-cols-1 gap-3">
      <SectionHead title="Prescribe Medication" sub={stock.length > 0 && "Connected to In-House Dispensary"} />
      {/* On a phone, the patient's own line is a screen above. */}
      <AllergyBadge patient={patient} />
      <Form onSave={add}>
        <TextField ref={name} label="Medicine Brand / Salt" placeholder="e.g. Augmentin 625 Duo" {...field("name")} />
        {stock.length > 0 && (
          <div className="flex flex-wrap items-center gap-2">
            <span className="small">From dispensary:</span>
            {offered.map((medicine) => (
              <Chip
                key={medicine.name}
                className="max-w-full"
                onClick={() => change({ ...NO_MEDICINE, name: medicine.name })}
              >
                <span className="cut">{`${medicine.name} (${medicine.left})`}</span>
              </Chip>
            ))}
            {offered.length === 0 && <span className="small">nothing of this name</span>}
          </div>
        )}
        <FormGrid columns={3}>
          <ListField label="Dosage Form" options={FORMS} {...field("form")} />
          <TextField label="Dose" placeholder="e.g. 1 Tab" {...field("dosage")} />
          <ListField label="Frequency" className="span-long" options={FREQUENCIES} {...field("frequency")} />
          <TextField label="Duration" className="span-long" placeholder="e.g. 5 days" {...field("duration")} />
          <ListField
            label="Food / Timing Instruction"
            className="span-most"
            options={INSTRUCTIONS}
            {...field("instruction")}
          />
        </FormGrid>
        <Btn type="submit" tone="ghost" disabled={!isNamed}>
          <Plus />
          Add Medicine to Rx
        </Btn>
      </Form>
      {draft.medicines.length > 0 && (
        <Ledger className="[&_td]:align-middle" label="Medicines" columns={COLUMNS}>
          {draft.medicines.map((line) => (
            <tr key={line.id}>
              <td className="min-w-32 font-semibold whitespace-normal">{line.name}</td>
              <td className="capitalize">{line.form}</td>
              <td>{line.dosage}</td>
              <td>{line.frequency}</td>
              <td>{line.duration}</td>
              <td className="min-w-28 whitespace-normal">{line.instruction}</td>
              <td>
                <RemoveButton
                  tone="icon"
                  label={`Remove ${line.name}`}
                  onRemove={() => change({ medicines: draft.medicines.filter((other) => other !== line) })}
                />
              </td>
            </tr>
          ))}
        </Ledger>
      )}
    </Card>
  );
}
