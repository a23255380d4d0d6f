import { urlText } from "@/base/links";
import { phoneFinder } from "@/base/phones";
import { latinDigits } from "@/base/typed";
import { nameKey, phoneKey } from "@/store/parties/matching";
import type { Patient } from "@/store/records/clinic";

/** A name as a reader compares it: two that look alike are one, however their blanks and Hindi letters were typed. */
const seenName = (name: string | undefined) => nameKey(name).normalize("NFKC").replace(/\s\s+/g, " ");

/** Tells of each patient whether the name, phone or id holds what was typed. */
export function patientFinder(typed: string): (patient: Patient) => boolean {
  const text = seenName(typed);
  const hasPhone = phoneFinder(typed);
  return ({ name, phone, id }) => seenName(name).includes(text) || nameKey(id).includes(text) || hasPhone(phone);
}

/**
 * The patients whom a typed text may mean, first those of that very name, phone or id. It means the first for sure if he is
 * the only one of these, or nobody else fits at all.
 */
export function meantPatients(patients: readonly Patient[], typed: string): { found: Patient[]; isSure: boolean } {
  const found = patients.filter(patientFinder(typed));
  const [text, digits] = [seenName(typed), phoneKey(latinDigits(typed))];
  // An old record may hold two phones, of which each is the patient's.
  const hasPhone =
    digits.length === 10 ? phoneFinder(typed) : (phone?: string) => digits !== "" && phoneKey(phone) === digits;
  const isVery = ({ name, phone, id }: Patient) => seenName(name) === text || nameKey(id) === text || hasPhone(phone);
  const very = found.filter(isVery);
  return { found: [...new Set([...very, ...found])], isSure: very.length === 1 || found.length === 1 };
}

/** Any text counts, whatever it says. */
export const hasAllergies = ({ allergies }: Patient): boolean => Boolean(allergies?.trim());

/** Who is registered by this name and this phone, which a whole family may share. With several, somebody must say who it is. */
export function knownPatients(patients: readonly Patient[], name: string, phone: string): Patient[] {
  const [wantedName, wantedPhone] = [seenName(name), phoneKey(phone)];
  if (!wantedName || !wantedPhone) return [];
  return patients.filter((each) => phoneKey(each.phone) === wantedPhone && seenName(each.name) === wantedName);
}

/** The first few patients of this very name. Each may come with a new phone, or give none. */
export function namesakes(patients: readonly Patient[], name: string): Patient[] {
  const wanted = seenName(name);
  return wanted ? patients.filter((each) => seenName(each.name) === wanted).slice(0, 5) : [];
}

/** The prescription pad, opened for one patient. Not by name: the browser's history outlives a lock. */
export const padLink = (patientId = ""): string => `/prescriptions?patientId=${urlText(patientId)}`;

/** Whether a typed name can be that of a patient, part of it typed or a word added. Ramesh is not Ram. */
export function isStillNamed(patient: Patient, typed: string): boolean {
  const [name, text] = [seenName(patient.name), seenName(typed)];
  return name.startsWith(text) || text.startsWith(`${name} `);
}
