import { expect, it } from "vitest";
import { fmtDate } from "./dates";
import { dateFault, type DateRule, digitsUpTo } from "./typed";

const YEAR = "Type the year with four digits, 2000 or later.";
const APRIL = { min: "2026-04-01", max: "2026-04-30" };

it.each<[string, DateRule, string]>([
  ["2000-01-01", {}, ""],
  ["", {}, "Add a date to continue."],
  ["", { optional: true }, ""],
  ["0026-10-10", { optional: true }, YEAR],
  ["1999-12-31", { label: "Cheque date" }, `Cheque date: ${YEAR}`],
  ["20266-10-10", {}, YEAR],
  ["1900-01-01", { fromYear: 1900 }, ""],
  ["1899-12-31", { fromYear: 1900 }, "Type the year with four digits, 1900 or later."],
  ["2026-04-01", APRIL, ""],
  ["2026-04-30", APRIL, ""],
  ["2026-03-31", APRIL, `The date cannot be before ${fmtDate(APRIL.min)}.`],
  ["2026-05-01", APRIL, `The date cannot be after ${fmtDate(APRIL.max)}.`],
])("judges the date “%s” under %o", (date, rule, fault) => {
  expect(dateFault(date, rule)).toBe(fault);
});

it("reads the digits of every Indian script in a field that keeps digits only", () => {
  expect(digitsUpTo(6)("४११ ০০১7")).toBe("411001");
  expect(digitsUpTo(28)("०९০৯੦੯૦૯୦୯௦௯౦౯೦೯൦൯٠٩۰۹᱐᱙๐๙０９")).toBe("09".repeat(14));
});
