import { expect, it } from "vitest";
import { verifyGSTIN } from "./gstin";

it.each([
  ["27AAPFU0939F1ZV", "Format OK"],
  [" 27aapfu 0939f1zv ", "Format OK"],
  ["", "Enter your 15-digit GSTIN."],
  ["27AAPFU0939F1Z", "GSTIN must be exactly 15 characters."],
  ["27AAPFU0939F1XV", "Wrong format. Example: "],
  ["99AAPFU0939F1ZV", "State code 99 is not valid."],
  ["00AAPFU0939F1ZV", "State code 00 is not valid."],
  ["27AAPFU0939F1ZW", "Last character (checksum) is wrong — possible typo."],
])("says of %j: %s", (gstin, message) => {
  const answer = verifyGSTIN(gstin);
  expect(answer.message).toContain(message);
  expect(answer.valid).toBe(message === "Format OK");
});

it("gives an example that passes its own check", () => {
  const example = verifyGSTIN("x".repeat(15)).message.split("Example: ")[1];
  expect(verifyGSTIN(example).valid).toBe(true);
});
