import { expect, it } from "vitest";
import { phoneWithCode } from "./address";

it.each([
  ["+91", "919876543210", "+91 9876543210"],
  ["+91", "9198765432", "+91 9198765432"],
  ["+49", "919876543210", "+49 919876543210"],
  [undefined, "9876543210", "9876543210"],
  ["+91", "", ""],
])("writes the code %s once before the phone “%s”", (dialCode, phone, written) => {
  expect(phoneWithCode({ dialCode, phone })).toBe(written);
});
