import type { KeyValues } from "@/platform/platform";
import type { Consent } from "./messages";

/** Where this device remembers whether the assistant may read a business. */
export const consentKey = (bizId: string | null) => `hatuvesk.ai.data.${bizId || "none"}`;

/** The owner's answer; nothing while they were not asked. */
export function readConsent(storage: KeyValues, bizId: string | null): Consent | undefined {
  const stored = storage.get(consentKey(bizId));
  return stored === "yes" || stored === "no" ? stored : undefined;
}

/** Remembers the answer. Where the device does not take it, the next visit asks again. */
export function writeConsent(storage: KeyValues, bizId: string | null, consent: Consent): void {
  // An earlier "yes" must not outlive a "no" for which there is no room.
  if (storage.set(consentKey(bizId), consent) !== "ok") storage.remove(consentKey(bizId));
}
