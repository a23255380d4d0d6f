import { uid } from "@/base/ids";
import { MEDICINE_FORMS } from "@/store/clinic/tables";
import type { ClinicStockItem, RxMedicine } from "@/store/records/clinic";

/** The medicine that is being typed, before it becomes a line. */
type MedicineEntry = Required<Omit<RxMedicine, "id">>;

export interface PadDraft extends MedicineEntry {
  complaints: string;
  diagnosis: string;
  medicines: RxMedicine[];
  labTests: string[];
  advice: string;
  followUp: string;
  recalls: boolean;
}

/** What signing empties. The rest stays for a second prescription of the same patient. */
export const AFTER_SIGNING = { complaints: "", diagnosis: "", medicines: [], labTests: [] };

/** Nothing is proposed: a dose that nobody chose would be signed. */
export const EMPTY_PAD: PadDraft = {
  ...AFTER_SIGNING,
  advice: "",
  followUp: "",
  name: "",
  dosage: "",
  form: "",
  frequency: "",
  duration: "",
  instruction: "",
  recalls: true,
};

/** What another dosage form changes: a syrup is not taken by the tablet, nor drops by the spoon. */
export function withForm({ dosage, form: former }: MedicineEntry, form: string) {
  const names = (label: string) => RegExp(`\\b${label}`, "i").test(dosage);
  const isOfAnother = former ? former !== form : MEDICINE_FORMS.some(({ id, label }) => id !== form && names(label));
  return { form, dosage: isOfAnother ? "" : dosage };
}

const FORMS_IN_STOCK = ["tablet", "capsule", "syrup", "injection", "ointment"];

/** The dispensary's form files every batch under "tablet", so that only its unit tells a syrup from a tablet. */
const FORM_BY_UNIT = new Map([
  ["capsules", "capsule"],
  ["bottles", "syrup"],
  ["tubes", "ointment"],
  ["vials", "injection"],
]);

/** The dosage form of a batch; empty for gauze. */
export function formInStock({ category = "", unit = "" }: ClinicStockItem): string {
  const form = (category === "tablet" && FORM_BY_UNIT.get(unit)) || category;
  return FORMS_IN_STOCK.includes(form) ? form : "";
}

/** What a batch of the dispensary fills in. */
export function fromBatch(entry: MedicineEntry, batch: ClinicStockItem) {
  const form = formInStock(batch);
  return { name: batch.name, ...(form && withForm(entry, form)) };
}

/** The typed medicine as a line of the prescription. */
export const lineOf = ({ name, dosage, form, frequency, duration, instruction }: MedicineEntry): RxMedicine => ({
  id: uid("med"),
  name: name.trim(),
  dosage: dosage.trim(),
  form,
  frequency,
  duration: duration.trim(),
  instruction,
});
