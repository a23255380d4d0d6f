import { todayISO } from "@/base/dates";
import { numberOrNone, type Typed } from "@/base/figures";
import { roundPaise } from "@/base/money";
import { soleDoctor } from "@/store/clinic/config";
import type { New } from "@/store/recordList";
import type { OpdToken, Patient } from "@/store/records/clinic";
import type { ClinicConfig } from "@/store/records/clinicConfig";
import { patientFields } from "../papers/paperFields";

/** What the desk measures, and the most that anybody can have: more is a slip of the fingers. */
export const MOST = { pulse: 350, temp: 115, spo2: 100, rbs: 3000, weight: 700 };
export type Measure = keyof typeof MOST;

/** What the desk asks about one patient and the visit, before somebody steps up. */
export const NO_VISITOR = {
  // Of who comes for the first time; a registered patient is chosen.
  patientName: "",
  /** The typed name of which somebody said that it is none of its registered namesakes. */
  newcomer: "",
  phone: "",
  age: undefined as Typed,
  gender: "",
  bloodGroup: "",
  bp: "",
  pulse: undefined as Typed,
  temp: undefined as Typed,
  spo2: undefined as Typed,
  rbs: undefined as Typed,
  weight: undefined as Typed,
};

/** What the desk itself keeps from one patient to the next, as it opens in the morning. */
export const habitsOf = ({ specialty, fee }: { specialty: string; fee: number }) => ({
  department: specialty || "General Medicine",
  fee: fee as Typed,
  feePaid: true,
});

/** The record of somebody who comes for the first time. */
export const walkIn = ({ patientName, phone, age, gender, bloodGroup }: typeof NO_VISITOR): New<Patient> => ({
  name: patientName.trim(),
  phone: phone.trim(),
  age: numberOrNone(age),
  gender: gender || undefined,
  bloodGroup: bloodGroup || undefined,
  medicalHistory: "Registered at walk-in OPD token desk",
});

/** The token for a patient, issued now. */
export function tokenFor(
  patient: Patient,
  draft: typeof NO_VISITOR & ReturnType<typeof habitsOf>,
  practice: { config?: ClinicConfig; fee: number },
): New<OpdToken, "tokenNo"> {
  const now = new Date();
  return {
    ...patientFields(patient),
    patientPhone: patient.phone ?? "",
    date: todayISO(now),
    time: now.toLocaleTimeString("en-IN", { hour: "2-digit", minute: "2-digit", hour12: true }),
    department: draft.department,
    doctorName: soleDoctor(practice.config),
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
    // A visit may be free: only an empty field means the usual fee.
    fee: roundPaise(numberOrNone(draft.fee) ?? practice.fee),
    feePaid: draft.feePaid,
  };
}
