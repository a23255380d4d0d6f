import { todayISO } from "@/base/dates";
import { numberOf, numberOrNone, type Typed } from "@/base/figures";
import { roundPaise } from "@/base/money";
import type { New } from "@/store/recordList";
import type { OpdToken, Patient } from "@/store/records/clinic";
import { isStillNamed } from "../parts/findPatients";

/** What the desk measures, and the most that anybody can have: more is a slip of the fingers. */
export const MOST = { pulse: 350, temp: 115, spo2: 100, rbs: 3000, weight: 700 };
export type Measure = keyof typeof MOST;

/** What the desk asks about one patient. None of it may stay for the next. */
export interface Visitor extends Record<Measure, Typed> {
  patientId: string;
  /** Who filled in the fields, also when another one comes after all. */
  filledFrom: string;
  name: string;
  phone: string;
  age: Typed;
  gender: string;
  bloodGroup: string;
  bp: string;
}

export interface TokenDraft extends Visitor {
  department: string;
  fee: Typed;
  feePaid: boolean;
}

/** The desk before somebody steps up. */
export const noVisitor = (age: number): Visitor => ({
  patientId: "",
  filledFrom: "",
  name: "",
  phone: "",
  age,
  gender: "male",
  bloodGroup: "",
  bp: "",
  pulse: undefined,
  temp: undefined,
  spo2: undefined,
  rbs: undefined,
  weight: undefined,
});

/** What choosing a registered patient fills in. Typed over, he leaves neither name nor phone to whoever is looked for. */
export function pickedFields(patient: Patient | undefined, isTyped = false): Partial<Visitor> {
  if (!patient) return { patientId: "", ...(isTyped && { name: "", phone: "" }) };
  const { id, name, phone = "", age, gender = "male" } = patient;
  const years = parseFloat(String(age));
  return { patientId: id, filledFrom: id, name, phone, age: Number.isNaN(years) ? undefined : years, gender };
}

/** The change by a typed name. Over that of a patient chosen before it is another one, who must not get his phone. */
export function namedAnew(draft: Visitor, name: string, patients: readonly Patient[]): Partial<Visitor> {
  const former = patients.find(({ id }) => id === draft.filledFrom);
  if (!former || isStillNamed(former, name)) return { name };
  return { name, filledFrom: "", ...(draft.phone === former.phone && { phone: "" }) };
}

/** The record of somebody who comes for the first time. */
export const walkIn = ({ name, phone, age, gender, bloodGroup }: Visitor): New<Patient> => ({
  name: name.trim(),
  phone: phone.trim(),
  age: numberOrNone(age),
  gender,
  bloodGroup: bloodGroup || undefined,
  medicalHistory: "Registered at walk-in OPD token desk",
});

/** The token for a patient, issued now. */
export function tokenFor(
  patient: Patient,
  draft: TokenDraft,
  practice: { doctor: string; fee: number },
): New<OpdToken, "tokenNo"> {
  const now = new Date();
  return {
    patientId: patient.id,
    patientName: patient.name,
    patientPhone: patient.phone ?? "",
    patientAge: patient.age,
    patientGender: patient.gender,
    date: todayISO(now),
    time: now.toLocaleTimeString("en-IN", { hour: "2-digit", minute: "2-digit", hour12: true }),
    department: draft.department,
    doctorName: practice.doctor,
    status: "waiting",
    vitals: {
      recordedAt: now.toISOString(),
      bp: draft.bp.trim() || undefined,
      pulse: numberOrNone(draft.pulse),
      temp: numberOrNone(draft.temp),
      spo2: numberOrNone(draft.spo2),
      rbs: numberOrNone(draft.rbs),
      weight: numberOrNone(draft.weight),
    },
    fee: roundPaise(numberOf(draft.fee)) || practice.fee,
    feePaid: draft.feePaid,
  };
}
