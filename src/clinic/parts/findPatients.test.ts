import { expect, it } from "vitest";
import { isStillNamed } from "./findPatients";

it.each([
  ["", true],
  ["ra", true],
  [" RAM ", true],
  ["Ram Kale", true],
  ["Ramesh", false],
  ["Noor", false],
])("%j typed over Ram is still he: %s", (typed, isSame) =>
  expect(isStillNamed({ id: "PT-26-1000", name: "Ram" }, typed)).toBe(isSame),
);
