import { expect, it } from "vitest";
import type { Patient } from "@/store/records/clinic";
import { isStillNamed, meantPatients } from "./findPatients";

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
  ["ram", ["Ram", "Ram", "Ramesh", "Ram Kale"], false],
  ["ram ", ["Ram", "Ram", "Ramesh", "Ram Kale"], false],
  ["ram k", ["Ram Kale"], true],
  ["RAMESH", ["Ramesh"], true],
  ["asha", ["Asha", "Asha Rane"], true],
  ["ash", ["Asha Rane", "Asha"], false],
  ["98111 11111", ["Ramesh", "Ram Kale"], false],
  ["+91 98222 22222", ["Asha"], true],
  ["०९८२२२२२२२२", ["Asha"], true],
  ["98222", ["Asha Rane", "Asha"], false],
  ["pt-26-100", ["Ram", "Ramesh", "Ram Kale", "Ram", "Asha Rane", "Asha"], true],
  ["nobody", [], false],
])("%j may mean %j, and the first for sure: %s", (typed, names, isSure) => {
  const patients = [
    { id: "PT-26-1005", name: "Ramesh", phone: "98111 11111" },
    { id: "PT-26-1004", name: "Ram Kale", phone: "+919811111111" },
    { id: "PT-26-1003", name: "Ram" },
    { id: "PT-26-1002", name: "Asha Rane", phone: "9822233333" },
    { id: "PT-26-1001", name: "Asha", phone: "098222 22222" },
    { id: "PT-26-100", name: "Ram", phone: "" },
  ];
  const meant = meantPatients(patients, typed);
  expect({ ...meant, found: meant.found.map(({ name }) => name) }).toEqual({ found: names, isSure });
});

it.each<[how: string, typed: string, one: Partial<Patient>, other: Partial<Patient>]>([
  ["two blanks", "Ravi Kumar", { name: "Ravi Kumar" }, { name: "Ravi  Kumar" }],
  ["a hard blank", "Ravi Kumar", { name: "Ravi Kumar" }, { name: "Ravi\u00A0Kumar" }],
  ["a Hindi letter in two parts", "\u095Bहीर", { name: "\u095Bहीर" }, { name: "\u091C\u093Cहीर" }],
  ["a second phone", "98222 22222", { phone: "9822222222" }, { phone: "9822222222 / 9833333333" }],
])("with %s, one is still as likely meant as the other", (_, typed, one, other) => {
  const patients = [one, other].map((each, at) => ({ name: "Asha", ...each, id: `PT-26-100${at}` }));
  expect(meantPatients(patients, typed)).toEqual({ found: patients, isSure: false });
});
