import { expect, it } from "vitest";
import { refusalOf } from "./newSecret";

it.each([
  ["12345", "54321", false, "PIN must be 6–12 digits."],
  ["77120455", "77120455", true, "Password must be 8–64 characters, with at least one letter or symbol."],
  ["482019", "482018", false, "New PIN and confirmation do not match."],
  ["482019", "482019", false, "New PIN must be different from your current PIN."],
  ["771204", "771204", false, ""],
  ["toor dal", "toor dal", true, ""],
])("%s, repeated as %s (a password: %s): %s", (next, repeated, isPassphrase, refusal) => {
  expect(refusalOf({ current: "482019", next, repeated, isPassphrase })).toBe(refusal);
});
