import { numberOrNone, type Typed } from "@/base/figures";
import type { ClinicDocument } from "@/store/records/clinic";
import type { ForPatient } from "../papers/nextPatient";

/** The kinds of document: their name in the form, the title they start with, their chip in the archive. */
export const CLINIC_DOCUMENT_TYPES: readonly { value: string; label: string; title: string; chip?: string }[] = [
  {
    value: "consultation_summary",
    label: "Consultation Summary",
    title: "Clinical Consultation Summary",
    chip: "Consultation Summary",
  },
  {
    value: "medical_certificate",
    label: "Medical Fitness / Sickness Certificate",
    title: "Medical Sickness & Fitness Certificate",
    chip: "Medical Certificate",
  },
  {
    value: "referral_letter",
    label: "Specialist Referral Letter",
    title: "Specialist Medical Referral Letter",
    chip: "Referral Letter",
  },
  { value: "treatment_plan", label: "Treatment Plan", title: "Clinical Treatment Plan", chip: "Treatment Plan" },
  {
    value: "procedure_note",
    label: "Procedure / Minor OT Note",
    title: "Minor OT / Procedure Note",
    chip: "Procedure Note",
  },
  { value: "lab_requisition", label: "Diagnostic Lab Requisition", title: "Clinical Consultation Summary" },
];

/** A kind as a paper names it: "MEDICAL CERTIFICATE". */
export const typeText = (type: string): string => type.replace("_", " ").toUpperCase();

const USUAL_REST = 7;

/** What saving empties. */
export const AFTER_SAVING = { diagnosis: "", findings: "", content: "", recommendations: "" };

/** What stays for a second document of the same patient, but not for the next patient. */
export const FOR_NEXT_PATIENT = { daysOfRest: USUAL_REST as Typed, referredTo: "", referralReason: "" };

export type DocumentDraft = ForPatient &
  typeof AFTER_SAVING &
  typeof FOR_NEXT_PATIENT & { type: string; title: string };

/** A kind of document with its title, which replaces a typed one. */
export const ofType = (type: string) => ({
  type,
  title: CLINIC_DOCUMENT_TYPES.find(({ value }) => value === type)?.title ?? "",
});

export const EMPTY_DOCUMENT: DocumentDraft = {
  ...AFTER_SAVING,
  ...FOR_NEXT_PATIENT,
  ...ofType("consultation_summary"),
  patientId: "",
  savedFor: "",
};

/** What the form says, as a document keeps it. Rest and referral count only for their own kind. */
export function documentFields(draft: DocumentDraft) {
  const { type } = draft;
  const certificateDaysRest = numberOrNone(draft.daysOfRest) ?? USUAL_REST;
  return {
    type,
    title: draft.title.trim(),
    diagnosis: draft.diagnosis.trim() || undefined,
    clinicalFindings: draft.findings.trim() || undefined,
    content: draft.content.trim(),
    recommendations: draft.recommendations.trim() || undefined,
    ...(type === "medical_certificate" && certificateDaysRest > 0 && { certificateDaysRest }),
    ...(type === "referral_letter" && {
      referralToDoctorOrHospital: draft.referredTo.trim(),
      referralReason: draft.referralReason.trim(),
    }),
  } satisfies Partial<ClinicDocument>;
}
