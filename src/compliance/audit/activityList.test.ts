import { expect, it } from "vitest";
import { anEntry } from "@/test/builders";
import { type ActivityFilter, filterEntries, NO_FILTER } from "./activityFilter";
import { activityCounts, fieldChanges, mergeLogs, readableEntries } from "./activityList";

const at = (id: string, time: string, fields = {}) =>
  anEntry({ id, timestamp: new Date(`2026-${time}+05:30`).toISOString(), ...fields });

it("lists an entry of both logs once, as the server has it, and keeps the device's order within one moment", () => {
  const device = [at("invoice", "07-17T10:00"), at("sale", "07-17T10:00"), at("old", "07-01T09:00")];
  const server = [at("sale", "07-17T10:00", { summary: "As sent" }), at("phone", "07-17T11:00")];
  const merged = mergeLogs(server, device);
  expect(merged.map(({ id }) => id)).toEqual(["phone", "invoice", "sale", "old"]);
  expect(merged[2]?.summary).toBe("As sent");
});

it("leaves out a server entry without an id or a time, and can show whatever else one lacks", () => {
  const timestamp = "2026-07-17T04:30:00Z";
  const odd = { id: "odd", timestamp, summary: { a: 1 }, actorName: null, diff: { gone: null, price: { new: 5 } } };
  const entries = readableEntries([null, "text", { timestamp }, { id: "a" }, { id: "b", timestamp: "soon" }, odd]);
  expect(entries).toMatchObject([{ id: "odd", summary: "", actorName: "" }]);
  expect(fieldChanges(entries[0]!)).toEqual([{ field: "price", before: "—", after: "5" }]);
});

it("writes a change's values in words", () => {
  const diff = { pack: { old: null, new: { size: 10 } }, stock: { old: 0, new: false }, pin: "[REDACTED]" as const };
  expect(fieldChanges(anEntry({ diff }))).toEqual([
    { field: "pack", before: "—", after: '{"size":10}' },
    { field: "stock", before: "0", after: "false" },
    { field: "pin", before: "[REDACTED]", after: "[REDACTED]" },
  ]);
});

const bablu = { actorType: "staff", actorId: "s1", actorName: "Bablu" };
const LOG = [
  at("a", "07-17T00:00", { ...bablu, module: "security", outcome: "denied", correlationId: "op_1" }),
  at("b", "07-16T23:59:59", { ...bablu, actorName: "Bablu Kumar", correlationId: "op_1" }),
  at("c", "07-16T00:00", { outcome: "failure", summary: "Sold Toor Dal" }),
  at("d", "07-10T15:00", { actorId: "", actorName: "Tara" }),
  at("e", "07-10T14:59:59", { actorId: "", actorName: "Ravi", entityId: "INV-7" }),
  at("f", "06-17T14:59:59"),
];

it("counts actors by their id, else by their name", () => {
  expect(activityCounts(LOG)).toEqual({ total: 6, actors: 4, security: 1, flagged: 2 });
});

it.each<[Partial<ActivityFilter>, string]>([
  [{ dateRange: "today" }, "a"],
  [{ dateRange: "yesterday" }, "bc"],
  [{ dateRange: "7days" }, "abcd"],
  [{ dateRange: "30days" }, "abcde"],
  [{ search: "  " }, "abcdef"],
  [{ search: " TOOR " }, "c"],
  [{ search: "inv-7" }, "e"],
  [{ trace: "op_1" }, "ab"],
  [{ actorType: "staff", module: "sales" }, "b"],
  [{ outcome: "failure" }, "c"],
])("at 3 pm on 17 July, %j keeps %s", (filter, ids) => {
  const found = filterEntries(LOG, { ...NO_FILTER, ...filter }, new Date("2026-07-17T15:00+05:30"));
  expect(found.map(({ id }) => id).join("")).toBe(ids);
});
