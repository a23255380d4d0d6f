import { type ComponentType, useState } from "react";
import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import type { Drafting } from "@/kit/useDraft";
import { onFirstClick } from "@/kit/onFirstClick";
import { specialtyLabel } from "@/store/clinic/specialties";
import type { ClinicDocument, Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { signedDocument } from "../papers/paperFields";
import { useSigner } from "../papers/useSigner";
import { ClinicAccessGuard } from "../parts/ClinicAccessGuard";
import { AllergyBadge } from "../parts/AllergyBadge";
import { PatientPicker } from "../parts/PatientPicker";
import { usePatientDesk } from "../parts/usePatientDesk";
import { usePractice } from "../parts/usePractice";
import { ageIn } from "../parts/wording";
import { DentalDesk } from "./DentalDesk";
import { type DeskDraft, EMPTY_DESKS } from "./deskDraft";
import { EyeDesk } from "./EyeDesk";
import { eyeFindings, eyeReport } from "./eyes";
import { AntenatalDesk, PhysioDesk, SkinDesk } from "./noteDesks";
import { dentalPlan } from "./teeth";

interface Saving {
  button: string;
  done: string;
  /** The part of the draft that goes onto the paper. */
  saves: keyof DeskDraft;
  /** What must be done first, or the paper would be incomplete or empty. */
  unfinished?: (draft: DeskDraft) => string | undefined;
  paper: (draft: DeskDraft) => Pick<ClinicDocument, "type" | "title">;
}

const SPECIALTY_DESKS: { key: string; Desk: ComponentType<Drafting<DeskDraft>>; saving?: Saving }[] = [
  {
    key: "dental",
    Desk: DentalDesk,
    saving: {
      button: "Save Odontogram to Patient EHR",
      done: "Dental examination treatment plan saved successfully!",
      saves: "findings",
      unfinished: ({ tooth }) => tooth && `Update or cancel tooth #${tooth.toothNumber} first.`,
      paper: ({ findings }) => dentalPlan(findings),
    },
  },
  {
    key: "ophthalmology",
    Desk: EyeDesk,
    saving: {
      button: "Save Refraction Report to EHR",
      done: "Ophthalmic refraction report saved successfully!",
      saves: "eyes",
      unfinished: ({ eyes }) => (eyeFindings(eyes) ? undefined : "Enter what was measured first."),
      paper: ({ eyes }) => eyeReport(eyes),
    },
  },
  { key: "dermatology", Desk: SkinDesk },
  { key: "physiotherapy", Desk: PhysioDesk },
  { key: "gynaecology", Desk: AntenatalDesk },
];

const TABS = SPECIALTY_DESKS.map(({ key }) => ({ value: key, label: specialtyLabel(key) }));
const describe = ({ name, id, age }: Patient) => inOneLine(`${name} (${id})`, ageIn(age, "y"));

/** The page /specialty: five desks for one patient. */
export function SpecialtyPage() {
  return (
    <ClinicAccessGuard why="The Specialty Desks app is isolated to healthcare businesses.">
      <Desks />
    </ClinicAccessGuard>
  );
}

function Desks() {
  const { signer, doctors, signAs, askWho } = useSigner("Speciality Clinic");
  const { config } = usePractice();
  const [tab, setTab] = useState<string>(config?.clinicType ?? "general_practice");
  const desk = usePatientDesk(EMPTY_DESKS, { question: "Discard this examination?" });
  const { draft, change, field, patient, picker, settle } = desk;
  const { book, busy } = useBooking();
  const { Desk, saving } = SPECIALTY_DESKS.find(({ key }) => key === tab) ?? {};

  function save({ paper, done, saves, unfinished }: Saving) {
    if (!patient) return toast("Please select a patient first.", "err");
    const fault = unfinished?.(draft);
    if (fault) return toast(fault, "err");
    if (!signer.doctor) return askWho();
    book({
      write() {
        settle({ [saves]: draft[saves] });
        return useBiz
          .getState()
          .saveClinicDocument({ ...signedDocument(patient, signer, todayISO()), ...paper(draft) });
      },
      stored: () => toast(done),
    });
  }

  return (
    <>
      <PageHead
        title="Specialty Clinical Workspaces"
        sub="Tailored clinical templates: Dental Odontogram, Eye Refraction, Dermatology, Physio & ANC Calculator"
      />
      <ListTools>
        <Segmented label="Desks" value={tab} onChange={setTab} options={TABS} />
      </ListTools>
      <Card className="flex flex-wrap items-center gap-3">
        <PatientPicker
          label="Active Patient:"
          className="w-full max-w-md"
          nobody="-- Select Patient to Record Findings --"
          describe={describe}
          desk={desk}
        />
        {patient && <Badge tone="green">Patient Linked: {patient.name}</Badge>}
        <AllergyBadge patient={patient} />
      </Card>
      {desk.guard}
      {Desk && (
        <Card className="grid grid-cols-1 gap-4">
          <Desk key={desk.patientId} draft={draft} change={change} field={field} />
          {saving && (
            <div className="grid gap-3 sm:flex sm:items-end sm:justify-end">
              {doctors}
              <Btn
                className="btn-big"
                disabled={!picker.value}
                busy={busy}
                // The desk stays filled, and a save can be over before the second half of a double click.
                onClick={onFirstClick(() => save(saving))}
              >
                {signAs(saving.button)}
              </Btn>
            </div>
          )}
        </Card>
      )}
    </>
  );
}
