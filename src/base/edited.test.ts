import { expect, it } from "vitest";
import { editedFields } from "./edited";

it("gives what was changed or emptied, and nothing that only was rebuilt alike", () => {
  const first: object = { name: "Rice", price: 50, prices: { wholesale: 45 }, hsn: "1006", mrp: undefined };
  const now = { ...first, name: "Rice Gold", prices: { wholesale: 45 }, hsn: undefined };
  expect(editedFields(first, now)).toStrictEqual({ name: "Rice Gold", hsn: undefined });
});
