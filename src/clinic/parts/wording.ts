import { inOneLine } from "@/base/dotted";
import type { Patient } from "@/store/records/clinic";

/** The chip that narrows nothing. */
export const ALL = "ALL";

export const GENDERS = [
  { value: "", label: "—" },
  { value: "male", label: "Male" },
  { value: "female", label: "Female" },
  { value: "other", label: "Other" },
] as const;

/** In years. */
export const OLDEST = 130;

/** An age with its unit, "35y" or "35 yrs"; nothing for one that nobody took down. */
export const ageIn = (age: Patient["age"], unit: string): string => String(age ?? "") && `${age}${unit}`;

/** A registered patient, where somebody must tell whether it is the one that is meant. */
export const knownAs = ({ name, id, phone, age, allergies }: Patient): string =>
  inOneLine(`${name} (${id})`, phone, ageIn(age, "y"), allergies && `Allergy: ${allergies}`);
