import { addDays } from "@/base/dates";
import type { BizState } from "@/store/bizState";
import type { Patient, Prescription } from "@/store/records/clinic";
import { patientFields, type Signer } from "../papers/paperFields";
import { dispenseAll } from "./dispensing";
import type { PadDraft } from "./padDraft";

/** Stands in a prescription for which no complaints were written. */
export const NO_COMPLAINTS = "Clinical Consultation";

/** A saved prescription, with a sentence for each line that the dispensary did not give in full. */
export interface Signed {
  rx: Prescription;
  shortfalls: string[];
}

type Books = Pick<BizState, "clinicInventory" | "savePrescription" | "dispenseMedicine" | "addClinicalTask">;

/** What is signed. With `dispenses`, the dispensary hands out what it has. */
type Written = PadDraft & { dispenses: boolean };

/** Signs the pad: the prescription, then the medicines out of stock, then the recall. `books` gives them as they are now. */
export function sign(books: () => Books, draft: Written, patient: Patient, signer: Signer, today: string): Signed {
  const fields = {
    ...patientFields(patient),
    patientPhone: patient.phone ?? "",
    date: today,
    doctorId: "DOC-01",
    doctorName: signer.doctor,
    doctorDegree: signer.degrees,
    doctorRegNo: signer.regNumber,
    chiefComplaints: draft.complaints.trim() || NO_COMPLAINTS,
    diagnosis: draft.diagnosis.trim() || undefined,
    medicines: draft.medicines,
    labTests: draft.labTests,
    generalAdvice: draft.advice.trim() || undefined,
    followUpDate: draft.followUp.trim() || undefined,
  };
  const { savePrescription, dispenseMedicine, addClinicalTask } = books();
  const id = savePrescription(fields);
  const take = (batchId: string, quantity: number) =>
    dispenseMedicine(batchId, quantity, patient.name, `Prescription ${id}`).ok;
  const stock = () => books().clinicInventory;
  const shortfalls = draft.dispenses && stock().length > 0 ? dispenseAll(draft.medicines, stock, take) : [];
  if (draft.recalls && fields.followUpDate) addClinicalTask(recallOf(draft, patient, signer, today));
  return { rx: { ...fields, id }, shortfalls };
}

const recallOf = (draft: PadDraft, patient: Patient, { specialty }: Signer, today: string) => ({
  title: `Follow-up: ${draft.diagnosis || "Review"} for ${patient.name}`,
  taskType: "patient_recall",
  patientId: patient.id,
  patientName: patient.name,
  phone: patient.phone,
  recallReason: `Follow-up: ${draft.diagnosis || "Clinical review"} (${draft.followUp.trim()})`,
  specialty,
  // The follow-up is free text, which is quoted and not read.
  dueDate: addDays(today, 7),
  priority: "Follow-up",
  status: "Pending",
  notes: `Prescribed medication review. Complaints: ${draft.complaints || "General"}. Advice: ${draft.advice || "Routine follow-up"}.`,
});
