import { PASS_RULE, PASS_RULE_MSG, PIN_RULE, PIN_RULE_MSG } from "@/vault/shared/ownerSecret";

/** What the owner types to change his PIN. */
export interface NewSecret {
  current: string;
  next: string;
  repeated: string;
  /** The kind of the new one. */
  isPassphrase: boolean;
}

/** Why this cannot become the new PIN; empty when it can. */
export function refusalOf({ current, next, repeated, isPassphrase }: NewSecret): string {
  if (isPassphrase && !PASS_RULE.test(next)) return PASS_RULE_MSG;
  if (!isPassphrase && !PIN_RULE.test(next)) return PIN_RULE_MSG;
  if (next !== repeated) return "New PIN and confirmation do not match.";
  return next === current ? "New PIN must be different from your current PIN." : "";
}
