import type { KeyValues } from "@/platform/platform";
import { DRAFT_KEPT_MS } from "../parts/handOver";
import { type DistributorForm, EMPTY_FORM, LAST_STEP } from "./form";

/** Entries that wait on the device for the owner to go on with them. */
interface DistributorDraft {
  /** When it was written, in milliseconds. */
  at: number;
  step: number;
  form: DistributorForm;
}

const DRAFT_KEY = "hatuvesk.onboarding.draft";

/** The entries of an earlier visit, unless they are more than a week old. */
export function loadDistributorDraft(storage: KeyValues, now = Date.now()): Omit<DistributorDraft, "at"> | null {
  try {
    const draft = JSON.parse(storage.get(DRAFT_KEY) ?? "null") as Partial<DistributorDraft> | null;
    if (!draft?.form || !(now - Number(draft.at) <= DRAFT_KEPT_MS)) return null;
    const step = Math.trunc(Number(draft.step)) || 0;
    return { step: Math.min(Math.max(step, 0), LAST_STEP), form: wholeForm({ ...draft.form }) };
  } catch {
    return null;
  }
}

/** Keeps the entries for another week. A device that refuses only loses this comfort. */
export function saveDistributorDraft(storage: KeyValues, step: number, form: DistributorForm): void {
  const draft: DistributorDraft = { at: Date.now(), step, form };
  storage.set(DRAFT_KEY, JSON.stringify(draft));
}

export function removeDistributorDraft(storage: KeyValues): void {
  storage.remove(DRAFT_KEY);
}

/** A draft of another version may lack a field, on which every later opening would fail. */
function wholeForm(form: Partial<Record<string, unknown>>): DistributorForm {
  const fields = Object.entries(EMPTY_FORM).map(([field, empty]) => {
    const text = form[field];
    return [field, typeof text === "string" ? text : empty];
  });
  return Object.fromEntries(fields) as unknown as DistributorForm;
}
