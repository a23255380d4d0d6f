import { expect, it } from "vitest";
import { demographics, rosterOf } from "./roster";

const PATIENTS = [
  { id: "PT-26-1001", name: "Lata", bloodGroup: "B+", phone: "98765 43210", age: 0, gender: "female" },
  { id: "PT-26-B2002", name: "Imran", bloodGroup: "AB+", gender: "male" },
];

it.each([
  ["b+", "ALL", ["Lata", "Imran"]],
  ["", "B+", ["Lata"]],
  ["imran", "B+", []],
  [" pt-26-b2 ", "ALL", ["Imran"]],
  ["876", "ALL", ["Lata"]],
  ["9876543210", "ALL", ["Lata"]],
  ["+91 98765-43210", "ALL", ["Lata"]],
  ["०९८७६५४३२१०", "ALL", ["Lata"]],
])("finds %j under the chip %s", (search, group, names) =>
  expect(rosterOf(PATIENTS, search, group).map(({ name }) => name)).toEqual(names),
);

it("tells a baby's age from none", () => expect(PATIENTS.map(demographics)).toEqual(["0 yrs · Female", "— · Male"]));
