import { type ComponentType, useState } from "react";
import { todayISO } from "@/base/dates";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { type Drafting, useDraft } from "@/kit/useDraft";
import { onFirstClick } from "@/kit/onFirstClick";
import { specialtyLabel } from "@/store/clinic/specialties";
import type { ClinicDocument, Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { choosing } from "../papers/nextPatient";
import { onPaper, signedDocument } from "../papers/paperFields";
import { usePatient } from "../papers/usePatient";
import { ClinicAccessGuard } from "../parts/ClinicAccessGuard";
import { PatientPicker } from "../parts/PatientPicker";
import { ageIn } from "../parts/wording";
import { usePractice } from "../parts/usePractice";
import { DentalDesk } from "./DentalDesk";
import { type DeskDraft, EMPTY_DESKS, FOR_NEXT_PATIENT } from "./deskDraft";
import { EyeDesk } from "./EyeDesk";
import { eyeReport } from "./eyes";
import { AntenatalDesk, PhysioDesk, SkinDesk } from "./noteDesks";
import { dentalPlan } from "./teeth";

interface Saving {
  button: string;
  done: string;
  /** What the desk shows but the paper would leave out. */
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
      paper: ({ eyes }) => eyeReport(eyes),
    },
  },
  { key: "dermatology", Desk: SkinDesk },
  { key: "physiotherapy", Desk: PhysioDesk },
  { key: "gynaecology", Desk: AntenatalDesk },
];

const TABS = SPECIALTY_DESKS.map(({ key }) => ({ value: key, label: specialtyLabel(key) }));
const describe = ({ name, id, age }: Patient) => `${name} (${id}) · ${ageIn(age, "y")}`;

/** The page /specialty: five desks for one patient. */
export function SpecialtyPage() {
  return (
    <ClinicAccessGuard why="The Specialty Desks app is isolated to healthcare businesses.">
      <Desks />
    </ClinicAccessGuard>
  );
}

function Desks() {
  const practice = onPaper(usePractice(), "Speciality Clinic");
  const [tab, setTab] = useState<string>(practice.config?.clinicType ?? "general_practice");
  const form = useDraft(EMPTY_DESKS);
  const { draft, change } = form;
  // The other fields are calculators.
  const { savedFor, findings, tooth, eyes } = draft;
  const patient = usePatient(draft.patientId);
  const { book, busy } = useBooking();
  const { Desk, saving } = SPECIALTY_DESKS.find(({ key }) => key === tab) ?? {};

  function save({ paper, done, unfinished }: Saving) {
    if (!patient) return toast("Please select a patient first.", "err");
    const fault = unfinished?.(draft);
    if (fault) return toast(fault, "err");
    book({
      write() {
        change({ savedFor: patient.id });
        return useBiz
          .getState()
          .saveClinicDocument({ ...signedDocument(patient, practice, todayISO()), ...paper(draft) });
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
          value={draft.patientId}
          onChange={(chosen) => change(choosing(draft, chosen?.id ?? "", FOR_NEXT_PATIENT))}
        />
        {patient && <Badge tone="green">Patient Linked: {patient.name}</Badge>}
      </Card>
      <Unsaved key={savedFor} draft={{ findings, tooth, eyes }} busy={busy} question="Discard this examination?" />
      {Desk && (
        <Card className="grid grid-cols-1 gap-4">
          <Desk {...form} />
          {saving && (
            <Btn
              className="btn-big sm:justify-self-end"
              disabled={!draft.patientId}
              busy={busy}
              // The desk stays filled, and a save can be over before the second half of a double click.
              onClick={onFirstClick(() => save(saving))}
            >
              {saving.button}
            </Btn>
          )}
        </Card>
      )}
    </>
  );
}
