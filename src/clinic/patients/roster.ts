import { numberOrNone, type Typed } from "@/base/figures";
import type { New } from "@/store/recordList";
import type { Patient } from "@/store/records/clinic";
import { patientFinder } from "../parts/findPatients";
import { ageIn, ALL } from "../parts/wording";

/** The patients that a search and the chip of a blood group leave. */
export function rosterOf(patients: readonly Patient[], search: string, group: string): Patient[] {
  const text = search.trim().toLowerCase();
  const isFound = patientFinder(text);
  return patients.filter(
    (patient) =>
      (group === ALL || patient.bloodGroup === group) &&
      (!text || isFound(patient) || patient.bloodGroup?.toLowerCase().includes(text)),
  );
}

/** How many of these records each patient has. */
export function countByPatient(records: readonly { patientId?: string }[]): Map<string | undefined, number> {
  const counts = new Map<string | undefined, number>();
  for (const { patientId } of records) counts.set(patientId, (counts.get(patientId) ?? 0) + 1);
  return counts;
}

/** Any text counts, whatever it says. */
export const hasAllergies = ({ allergies }: Patient): boolean => Boolean(allergies?.trim());

/** "54 yrs · Male". */
export const demographics = ({ age, gender }: Patient): string =>
  `${ageIn(age, " yrs") || "—"} · ${gender ? gender[0].toUpperCase() + gender.slice(1) : "—"}`;

export const NO_PATIENT = {
  name: "",
  phone: "",
  age: undefined as Typed,
  gender: "",
  bloodGroup: "",
  email: "",
  address: "",
  allergies: "",
  medicalHistory: "",
};

/** The record that the register form makes. */
export function registered(draft: typeof NO_PATIENT): New<Patient> {
  const given = (text: string) => text.trim() || undefined;
  return {
    name: draft.name.trim(),
    phone: draft.phone.trim(),
    age: numberOrNone(draft.age),
    gender: draft.gender || undefined,
    bloodGroup: given(draft.bloodGroup),
    email: given(draft.email),
    address: given(draft.address),
    allergies: given(draft.allergies),
    medicalHistory: given(draft.medicalHistory),
  };
}
