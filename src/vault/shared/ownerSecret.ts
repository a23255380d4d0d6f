import { digitsUpTo } from "@/base/typed";
import type { KeyValues } from "@/platform/platform";

/** A new PIN, of the owner or of staff. */
export const PIN_RULE = /^\d{6,12}$/;
export const PIN_RULE_MSG = "PIN must be 6–12 digits.";

/** A passphrase: not digits alone, which would be a PIN. */
export const PASS_RULE = /^(?=.*\D)[^\r\n\u2028\u2029]{8,64}$/u;
export const PASS_RULE_MSG = "Password must be 8–64 characters, with at least one letter or symbol.";

/** Why no secret of the owner's opens anything here. */
export const STAFF_ALONE_MSG =
  "Only staff log in on this device: choose Staff. The owner's PIN works on the owner's own devices.";

/** What screens accept as an existing secret; older ones may be shorter. */
export const PIN_OPEN = /^(\d{4,12}|[^\r\n\u2028\u2029]{8,64})$/u;

/** Whether this may become the owner's PIN or passphrase. */
export const isNewSecret = (secret: string): boolean => PIN_RULE.test(secret) || PASS_RULE.test(secret);

/** What a field for the secret keeps of the text typed into it. */
export const cleanPin = (text: string, passphrase: boolean): string =>
  passphrase ? text.slice(0, 64) : digitsUpTo(12)(text);

/** Where a device keeps which of the two its owner types. */
export const PASS_KEY = "ravelkit.pass";

/** Whether the owner of this device types a passphrase instead of a PIN. */
export const usesPass = (storage: KeyValues): boolean => storage.get(PASS_KEY) === "1";

export function setUsesPass(storage: KeyValues, passphrase: boolean): void {
  if (passphrase) storage.set(PASS_KEY, "1");
  else storage.remove(PASS_KEY);
}
