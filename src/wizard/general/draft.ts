import type { KeyValues } from "@/platform/platform";
import { DRAFT_KEPT_MS } from "../parts/handOver";
import { clinicFields } from "./clinic/practice";
import { newState, type OnboardingState, type Patch } from "./state";

export type Phase = 1 | 2 | 3;

const DRAFT_KEY = "ravelkit.onboarding.draft";

/** The texts that can only be one of a few. */
const CHOICES: Readonly<Record<string, readonly unknown[]>> = {
  staffCount: ["individual", "small", "team"],
  gstStatus: ["registered", "unregistered", "composition", "unsure"],
};

/** The entries of an earlier visit, unless they are more than a week old. A field of the wrong kind is left out. */
export function loadOnboardingDraft(storage: KeyValues): { phase: Phase; state: Patch } | null {
  try {
    const { at, phase, state } = JSON.parse(storage.get(DRAFT_KEY) ?? "{}") as Record<string, unknown>;
    if (typeof at !== "number" || Date.now() - at > DRAFT_KEPT_MS || !state) return null;
    const model: Record<string, unknown> = { ...newState(), ...clinicFields(newState()) };
    const sound = Object.entries(state).filter(([field, value]) =>
      Object.hasOwn(CHOICES, field) ? CHOICES[field]!.includes(value) : isLike(value, model[field]),
    );
    return { phase: phase === 2 || phase === 3 ? phase : 1, state: Object.fromEntries(sound) };
  } catch {
    return null;
  }
}

/** Keeps the entries for another week. A device that refuses only loses this comfort. */
export function saveOnboardingDraft(storage: KeyValues, phase: Phase, state: OnboardingState): void {
  storage.set(DRAFT_KEY, JSON.stringify({ at: Date.now(), phase, state }));
}

/** Forgets the entries, so that the next business starts afresh. */
export function removeOnboardingDraft(storage: KeyValues): void {
  storage.remove(DRAFT_KEY);
}

/** Whether a value is of the model's kind, down to each field of each entry of a list. */
function isLike(value: unknown, model: unknown): boolean {
  if (Array.isArray(model)) return Array.isArray(value) && value.every((entry) => isLike(entry, model[0]));
  if (value === null || typeof value !== typeof model) return false;
  if (typeof model !== "object" || model === null) return true;
  return Object.entries(model).every(([field, part]) => isLike((value as Record<string, unknown>)[field], part));
}
