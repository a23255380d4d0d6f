import { expect, it } from "vitest";
import { fyLabelOf, quarterOf, tdsDueDate } from "./taxYear";

it.each([
  ["2026-03-31", "2025-26", "Q4", "2026-04-30"],
  ["2026-04-01", "2026-27", "Q1", "2026-05-07"],
  ["2025-12-31", "2025-26", "Q3", "2026-01-07"],
  ["2099-07-01", "2099-00", "Q2", "2099-08-07"],
])("%s lies in %s, %s, and its TDS is due on %s", (date, ...expected) => {
  expect([fyLabelOf(date), quarterOf(date), tdsDueDate(date)]).toEqual(expected);
});
