import { inOneLine, joined } from "@/base/dotted";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Chip, ChipStrip } from "@/kit/Chip";
import { FormGrid } from "@/kit/Form";
import { SwitchRow } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { COMMON_CHIEF_COMPLAINTS, COMMON_LAB_TESTS } from "@/store/clinic/tables";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { NotesField } from "@/kit/fields";
import { ageAndGender } from "../papers/paperFields";
import { AllergyBadge } from "../parts/AllergyBadge";
import { EditPatient } from "../parts/EditPatient";
import { PatientPicker } from "../parts/PatientPicker";
import { ageIn } from "../parts/wording";
import { MedicineBox } from "./MedicineBox";
import { RxPreview } from "./RxPaper";
import type { Signing } from "../papers/useSigner";
import type { Pad } from "./usePad";

const describe = ({ name, id, age, gender }: Patient) => inOneLine(`${name} (${id})`, ageIn(age, "y"), gender);

/** The form of a prescription, and beside it the paper that it will make. */
export function WritePad({ desk, dispenses, setDispenses, busy, finalize, signer, doctors, signAs }: Pad & Signing) {
  const { draft, change, field, patient, picker } = desk;
  const hasStock = useBiz((state) => state.clinicInventory.length > 0);
  const tick = (test: string, { labTests } = draft) =>
    change({ labTests: labTests.includes(test) ? labTests.filter((other) => other !== test) : [...labTests, test] });

  return (
    <div className="grid grid-cols-1 items-start gap-4 min-[1280px]:grid-cols-[minmax(0,2fr)_minmax(0,1fr)]">
      <div className="grid grid-cols-1 gap-4">
        <Card className="grid grid-cols-1 gap-3">
          <FormGrid onPhone={1}>
            <PatientPicker
              label="Select Patient *"
              nobody="-- Choose Registered Patient --"
              describe={describe}
              desk={desk}
            />
            <TextField
              label="Provisional Diagnosis *"
              placeholder="e.g. Acute Pharyngitis / Hypertension"
              {...field("diagnosis")}
            />
          </FormGrid>
          {patient && (
            <p className="flex flex-wrap items-center gap-x-2 gap-y-1 wrap-anywhere">
              <b>{patient.name}</b>
              <span className="muted">{joined(" ", ageAndGender(patient.age, patient.gender), patient.phone)}</span>
              <AllergyBadge patient={patient} />
              <EditPatient patient={patient} />
            </p>
          )}
          <TextField
            label="Chief Complaints & Clinical Presentation"
            placeholder="e.g. Fever for 3 days, throat pain, dry cough"
            {...field("complaints")}
          />
          <ChipStrip className="sm:flex-wrap">
            {COMMON_CHIEF_COMPLAINTS.map((complaint) => (
              <Chip key={complaint} onClick={() => change({ complaints: joined(", ", draft.complaints, complaint) })}>
                + {complaint}
              </Chip>
            ))}
          </ChipStrip>
        </Card>
        <MedicineBox draft={draft} change={change} field={field} patient={patient} />
        <Card className="grid grid-cols-1 gap-3">
          <SectionHead title="Diagnostic Lab Investigations (Optional)" />
          <div className="flex flex-wrap gap-2">
            {COMMON_LAB_TESTS.map((test) => (
              <Chip key={test} active={draft.labTests.includes(test)} onClick={() => tick(test)}>
                {test}
              </Chip>
            ))}
          </div>
          <NotesField
            label="Clinical Advice & Lifestyle Diet"
            placeholder="e.g. Plenty of oral fluids, rest, avoid oily foods."
            {...field("advice")}
          />
          <TextField label="Next Follow-up Review" placeholder="e.g. After 7 days / SOS" {...field("followUp")} />
          <div>
            <SwitchRow
              label="Auto-schedule clinical recall follow-up task"
              on={draft.recalls}
              onChange={(recalls) => change({ recalls })}
            />
            {hasStock && (
              <SwitchRow
                label="Auto-dispense matching medicines from Dispensary batch stock"
                on={dispenses}
                onChange={setDispenses}
              />
            )}
          </div>
          {doctors}
          {/* The desk may note one while the doctor writes, and the other badges are far above by then. */}
          <AllergyBadge patient={patient} />
          <Btn
            className="btn-big"
            disabled={!picker.value || draft.medicines.length === 0}
            busy={busy}
            onClick={finalize}
          >
            {signAs("Finalize Prescription & Sign")}
          </Btn>
        </Card>
      </div>
      <section className="grid grid-cols-1 gap-2 sticky top-4">
        <SectionHead title="Live Letterhead Pad Preview" sub="Real-time rendering" />
        <RxPreview draft={draft} patient={patient} signer={signer} />
      </section>
    </div>
  );
}
