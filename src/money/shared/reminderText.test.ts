import { expect, it } from "vitest";
import { reminderText } from "./reminderText";

const NOTHING = { overdue: 0, dueToday: 0, dueWeek: 0, lateDays: 0 };
const UPI = "Pay by UPI: shree@example";

it.each([
  [{ overdue: 5000, lateDays: 12, dueToday: 9 }, "shree@example", ["₹5,000 of it is 12 days past due.", "", UPI]],
  [{ overdue: 1250.5, lateDays: 1 }, "", ["₹1,250.50 of it is 1 day past due."]],
  [{ dueToday: 2000, dueWeek: 9 }, "", ["₹2,000 is due today."]],
  [{ dueWeek: 700, nextDue: "2026-07-22" }, "", ["₹700 falls due on 22 Jul 2026."]],
  [{}, "shree@example", ["", "", UPI]],
  [{}, "", []],
])("says the most pressing part of %o, with the UPI id '%s'", (collection, upiId, middle) => {
  const text = reminderText(
    "Ramesh",
    12_500,
    { ...NOTHING, ...collection },
    { name: "Shree Traders", upiId },
    "2026-07-17",
  );
  expect(text.split("\n")).toEqual([
    "Namaste Ramesh ji,",
    "Payment reminder from *Shree Traders*.",
    "",
    "Balance due: *₹12,500*",
    ...middle,
    "",
    "Please ignore if already paid. Thank you.",
  ]);
});

it.each([
  ["Sharma Ji", "Namaste Sharma Ji,"],
  ["Giriji", "Namaste Giriji ji,"],
])("greets %s with one ji, also from a business without a name", (name, greeting) => {
  const lines = reminderText(name, 1, NOTHING, { name: "", upiId: "" }, "2026-07-17").split("\n");
  expect(lines.slice(0, 2)).toEqual([greeting, "Payment reminder from *us*."]);
});
