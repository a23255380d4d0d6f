import { expect, it } from "vitest";
import type { Staff } from "@/store/records/staff";
import { advancesDue, filterTeam, type TeamFilter } from "./teamList";

const STAFF: Staff[] = [
  { id: "ravi", name: "Ravi", status: "active", post: "Delivery Boy", phone: "9830012345" },
  { id: "titli", name: "Titli", status: "active", kind: "teacher", email: "Titli@School.in" },
  { id: "mohan", name: "Mohan", status: "inactive", kind: "helper" },
  { id: "zainab", name: "\u095bैनब", status: "inactive", kind: "teacher" },
];

it.each<[Partial<TeamFilter>, string[]]>([
  [{ status: "active" }, ["ravi", "titli"]],
  [{ kind: "helper" }, ["ravi", "mohan"]],
  [{ search: " DELIVERY " }, ["ravi"]],
  [{ search: "98300" }, ["ravi"]],
  [{ search: "@school" }, ["titli"]],
  [{ search: "mohan", status: "active" }, []],
  // Another keyboard writes the dot as a letter of its own.
  [{ search: "ज\u093cैनब" }, ["zainab"]],
])("finds the members for %j", (filter, ids) => {
  expect(filterTeam(STAFF, { search: "", status: "all", kind: "all", ...filter }).map(({ id }) => id)).toEqual(ids);
});

it("adds up each member's open advances to the paisa", () => {
  const given = [
    ["ravi", 500.1, false],
    ["ravi", 1000.2, false],
    ["ravi", 700, true],
    ["titli", 300, true],
  ] as const;
  const advances = given.map(([staffId, amount, adjusted], at) => ({
    id: `a${at}`,
    date: "2026-07-01",
    note: "",
    staffId,
    amount,
    adjusted,
    due: adjusted ? 0 : amount,
  }));
  expect([...advancesDue(advances)]).toEqual([
    ["ravi", 1500.3],
    ["titli", 0],
  ]);
});
