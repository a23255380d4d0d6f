import { expect, it } from "vitest";
import { namedAnew, noVisitor, pickedFields } from "./tokenDraft";

it("does not register a new patient under the phone of the one who was chosen before", () => {
  const ravi = { id: "PT-26-1000", name: "Ravi", phone: "9800000001" };
  const chosen = { ...noVisitor(30), ...pickedFields(ravi), ...pickedFields(undefined) };
  expect({ ...chosen, ...pickedFields(undefined, true) }).toMatchObject({ patientId: "", name: "", phone: "" });
  expect(namedAnew(chosen, "Ravi Rao", [ravi])).toEqual({ name: "Ravi Rao" });
  expect(namedAnew(chosen, "L", [ravi])).toEqual({ name: "L", filledFrom: "", phone: "" });
  expect(namedAnew({ ...chosen, phone: "9811111111" }, "L", [ravi])).toEqual({ name: "L", filledFrom: "" });
});
