import { uid } from "@/base/ids";
import { COMMON_INSTRUCTIONS } from "@/store/clinic/tables";
import type { ClinicStockItem, RxMedicine } from "@/store/records/clinic";
import type { ForPatient } from "../papers/nextPatient";

export const ONE_TABLET = "1 Tab";

/** The medicine that is being typed, before it becomes a line. */
export type MedicineEntry = Required<Omit<RxMedicine, "id">>;

export interface PadDraft extends ForPatient, MedicineEntry {
  complaints: string;
  diagnosis: string;
  medicines: RxMedicine[];
  labTests: string[];
  advice: string;
  followUp: string;
  recalls: boolean;
  dispenses: boolean;
}

/** What signing empties. */
export const AFTER_SIGNING = { complaints: "", diagnosis: "", medicines: [], labTests: [] };

/** What stays for a second prescription of the same patient, but not for the next patient. */
export const FOR_NEXT_PATIENT = { advice: "", followUp: "After 7 days" };

export const EMPTY_PAD: PadDraft = {
  ...AFTER_SIGNING,
  ...FOR_NEXT_PATIENT,
  patientId: "",
  savedFor: "",
  name: "",
  dosage: ONE_TABLET,
  form: "tablet",
  frequency: "1-0-1",
  duration: "5 days",
  instruction: COMMON_INSTRUCTIONS[0],
  recalls: true,
  dispenses: false,
};

/** What another dosage form changes: a syrup is not taken by the tablet. */
export const withForm = ({ dosage }: MedicineEntry, form: string) => ({
  form,
  dosage: form !== "tablet" && dosage.trim() === ONE_TABLET ? "" : dosage,
});

const FORMS_IN_STOCK = ["tablet", "capsule", "syrup", "injection", "ointment"];

/** The dispensary's form files every batch under "tablet", so that only its unit tells a syrup from a tablet. */
const FORM_BY_UNIT = new Map([
  ["capsules", "capsule"],
  ["bottles", "syrup"],
  ["tubes", "ointment"],
  ["vials", "injection"],
]);

/** What a batch of the dispensary fills in. */
export function fromBatch(entry: MedicineEntry, { name, category = "", unit = "" }: ClinicStockItem) {
  const form = (category === "tablet" && FORM_BY_UNIT.get(unit)) || category;
  return { name, ...(FORMS_IN_STOCK.includes(form) && withForm(entry, form)) };
}

/** The typed medicine as a line of the prescription. */
export const lineOf = ({ name, dosage, form, frequency, duration, instruction }: MedicineEntry): RxMedicine => ({
  id: uid("med"),
  name: name.trim(),
  dosage: dosage.trim() || (form === "tablet" ? ONE_TABLET : ""),
  form,
  frequency,
  duration: duration.trim() || "5 days",
  instruction,
});
