import { numberOrNone, type Typed } from "@/base/figures";
import type { ClinicDocument } from "@/store/records/clinic";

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

/** What saving empties. The rest stays for a second document of the same patient. */
export const AFTER_SAVING = { diagnosis: "", findings: "", content: "", recommendations: "" };

/** A kind of document with its title, which replaces a typed one. */
export const ofType = (type: string) => ({
  type,
  title: CLINIC_DOCUMENT_TYPES.find(({ value }) => value === type)?.title ?? "",
});

export const EMPTY_DOCUMENT = {
  ...AFTER_SAVING,
  ...ofType("consultation_summary"),
  daysOfRest: undefined as Typed,
  referredTo: "",
  referralReason: "",
};

/** What the form says, as a document keeps it. Rest and referral count only for their own kind. */
export function documentFields(draft: typeof EMPTY_DOCUMENT) {
  const { type } = draft;
  const certificateDaysRest = numberOrNone(draft.daysOfRest);
  return {
    type,
    title: draft.title.trim(),
    diagnosis: draft.diagnosis.trim() || undefined,
    clinicalFindings: draft.findings.trim() || undefined,
    content: draft.content.trim(),
    recommendations: draft.recommendations.trim() || undefined,
    ...(type === "medical_certificate" && certificateDaysRest && { certificateDaysRest }),
    ...(type === "referral_letter" && {
      referralToDoctorOrHospital: draft.referredTo.trim(),
      referralReason: draft.referralReason.trim(),
    }),
  } satisfies Partial<ClinicDocument>;
}
