import { expect, it } from "vitest";
import { aParty, aSale } from "@/test/builders";
import { ageing, collectionOf } from "./collections";

it("sorts what is owed by the age of the bills", () => {
  const owing = (date: string, amount: number) => aSale({ mode: "credit", date, amount });
  const sales = [
    owing("2026-08-01", 1),
    owing("2026-06-30", 10),
    owing("2026-06-29", 100),
    owing("2026-05-31", 1000),
    owing("2026-05-30", 10_000),
  ];
  expect(ageing(sales, "2026-07-30", 5, "2026-01-01")).toEqual({ d0_30: 11, d31_60: 1100, d61_90: 10_000, d90p: 5 });
});

it.each([
  ["2026-03-08", {}],
  ["2026-03-09", { dueWeek: 1000 }],
  ["2026-03-16", { dueToday: 1000 }],
  ["2026-03-17", { overdue: 1000, lateDays: 1 }],
])("on %s, a bill of 1 March with 15 days of credit counts right", (today, expected) => {
  const sales = [aSale({ mode: "credit", date: "2026-03-01" })];
  expect(collectionOf(aParty({ creditDays: 15 }), sales, today)).toEqual({
    due: 1000,
    overdue: 0,
    dueToday: 0,
    dueWeek: 0,
    lateDays: 0,
    nextDue: "2026-03-16",
    ...expected,
  });
});

it("dates an opening balance of unknown age today, whatever the days of credit", () => {
  const party = aParty({ openingBalance: 80, createdDate: undefined, creditDays: 30 });
  expect(collectionOf(party, [], "2026-03-08")).toMatchObject({ due: 80, dueToday: 80, overdue: 0 });
});
