import { ageText } from "@/store/clinic/patients";
import type { Patient } from "@/store/records/clinic";

/** The chip that narrows nothing. */
export const ALL = "ALL";

export const GENDERS = [
  { value: "male", label: "Male" },
  { value: "female", label: "Female" },
  { value: "other", label: "Other" },
] as const;

/** In years. */
export const OLDEST = 130;

/** An age with its unit, "35y" or "35 yrs"; the dash for an unknown one has none. */
export const ageIn = (age: Patient["age"], unit: string): string =>
  String(age ?? "") ? `${age}${unit}` : ageText(age);
