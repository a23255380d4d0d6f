import { uid } from "@/base/ids";
import type { RxMedicine } from "@/store/records/clinic";

/** What signing empties. The rest stays for a second prescription of the same patient. */
export const AFTER_SIGNING = {
  complaints: "",
  diagnosis: "",
  medicines: [] as RxMedicine[],
  labTests: [] as string[],
};

/**
 * The medicine that is being typed, before it becomes a line. Nothing is proposed or left from the one before, but for how
 * long it is taken: a dose that nobody chose would be signed.
 */
export const NO_MEDICINE = { name: "", dosage: "", form: "", frequency: "", instruction: "" };

export const EMPTY_PAD = { ...AFTER_SIGNING, ...NO_MEDICINE, duration: "", advice: "", followUp: "", recalls: true };

export type PadDraft = typeof EMPTY_PAD;

/** The typed medicine as a line of the prescription. */
export const lineOf = ({ name, dosage, form, frequency, duration, instruction }: PadDraft): RxMedicine => ({
  id: uid("med"),
  name: name.trim(),
  dosage: dosage.trim(),
  form,
  frequency,
  duration: duration.trim(),
  instruction,
});
