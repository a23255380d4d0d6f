import { expect, it } from "vitest";
import { BLANK_LEAD, leadOf, newLeadField } from "./leads";

const fields = (...keys: string[]) => keys.map((key) => ({ key, label: key }));

it.each([
  [" Budget (₹) ", [], "budget"],
  ["budget", ["budget"], undefined],
  ["  ", [], undefined],
  ["Who decides on what is bought there", [], "who_decides_on_what_is_b"],
  ["शहर", ["budget"], "field_2"],
  ["शहर", ["field_3", "field_4"], "field_5"],
])("gives the property '%s' beside %j the key %s", (label, taken, key) => {
  expect(newLeadField(label, fields(...taken))?.key).toBe(key);
});

it("stores a lead without what was left empty", () => {
  const draft = { ...BLANK_LEAD, name: " Meena ", custom: { city: " Pune ", budget: "  ", removed: "x" } };
  expect(leadOf(draft, fields("budget", "city", "constructor"), "2026-07-17")).toStrictEqual({
    name: "Meena",
    phone: "",
    email: "",
    website: "",
    source: "Direct",
    status: "new",
    note: "",
    createdDate: "2026-07-17",
    custom: { city: "Pune" },
  });
});
