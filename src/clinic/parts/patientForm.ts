import { joined, mergedPieces } from "@/base/dotted";
import { editedFields } from "@/base/edited";
import { numberOrNone, readNumber, type Typed } from "@/base/figures";
import { phoneFinder } from "@/base/phones";
import type { New } from "@/store/recordList";
import type { Patient } from "@/store/records/clinic";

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

/** The record that the form makes. */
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

/** The form as it opens for a patient who is registered. */
export const draftOf = (patient: Patient): typeof NO_PATIENT => ({
  name: patient.name,
  phone: patient.phone ?? "",
  age: numberOrNone(readNumber(String(patient.age ?? ""), { label: "Age" })),
  gender: patient.gender ?? "",
  bloodGroup: patient.bloodGroup ?? "",
  email: patient.email ?? "",
  address: patient.address ?? "",
  allergies: patient.allergies ?? "",
  medicalHistory: patient.medicalHistory ?? "",
});

/** The form with what was typed anew for the same patient. An allergy is added, and replaces none. */
export function withTyped(known: typeof NO_PATIENT, typed: typeof NO_PATIENT): typeof NO_PATIENT {
  const both = (before: string, now: string) => (before === now ? before : joined(", ", before, now));
  return {
    ...known,
    // An old record may hold two phones, of which each is the patient's.
    phone: typed.phone && !phoneFinder(typed.phone)(known.phone) ? typed.phone : known.phone,
    age: typed.age ?? known.age,
    gender: typed.gender || known.gender,
    bloodGroup: typed.bloodGroup || known.bloodGroup,
    email: typed.email || known.email,
    address: typed.address || known.address,
    allergies: both(known.allergies, typed.allergies),
    medicalHistory: both(known.medicalHistory, typed.medicalHistory),
  };
}

/** What was changed since the form opened, and no more: another device may have added an allergy to the record meanwhile. */
export function edits(first: typeof NO_PATIENT, draft: typeof NO_PATIENT, record?: Patient): Partial<Patient> {
  const patch = editedFields<Partial<Patient>>(registered(first), registered(draft));
  if ("allergies" in patch) patch.allergies = mergedPieces(first.allergies, patch.allergies, record?.allergies);
  return patch;
}
