import { expect, it } from "vitest";
import { isStillNamed, knownPatient } from "./findPatients";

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

it.each([
  ["98111 22333, 97000 11222", "+91 9811122333", true],
  ["98111 22333, 97000 11222", "9700011222", true],
  ["9700011222", "98111 22333 / 97000 11222", true],
  ["98111 22333 / 4", "97000 11222 / 4", false],
  ["", "", false],
])("knows a patient with the phone %j by %j: %s", (phone, typed, isKnown) =>
  expect(Boolean(knownPatient([{ id: "PT-26-1000", name: "Sunita", phone }], "sunita ", typed))).toBe(isKnown),
);
