import { expect, it } from "vitest";
import type { Staff } from "@/store/records/staff";
import { peopleOf } from "./people";

const STAFF: Staff[] = [
  { id: "ravi", name: "Ravi Kale", post: "Cashier", role: "Helper", avatar: "m3", status: "active" },
  { id: "noor", name: "Noor", role: "Helper", status: "inactive" },
  { id: "lata", name: "Lata", status: "active" },
];

it.each([
  [undefined, undefined, "Unassigned", "", "none"],
  ["unassigned", "Somebody", "Somebody", "", "none"],
  ["owner", "Old Name", "Asha", "Business Owner", "owner"],
  ["ravi", "Old Name", "Ravi Kale", "Cashier", "active"],
  ["noor", undefined, "Noor", "Helper", "inactive"],
  ["lata", undefined, "Lata", "Staff", "active"],
  ["gone", "Mohan", "Mohan", "Inactive", "inactive"],
  ["gone", "", "(Former Staff)", "Inactive", "inactive"],
])("knows %s, stored as %s, as %s", (id, stored, name, post, status) => {
  expect(peopleOf("Asha", STAFF, null).memberInfo(id, stored)).toMatchObject({ name, post, status });
});

it("takes whoever is not in a staff session for the owner", () => {
  expect(peopleOf("", STAFF, null)).toMatchObject({ isOwner: true, own: { id: "owner", name: "Owner" } });
  expect(peopleOf("Asha", STAFF, { kind: "staff", staffId: "ravi", name: "Ravi", perms: [] })).toMatchObject({
    isOwner: false,
    own: { id: "ravi", name: "Ravi" },
  });
});
