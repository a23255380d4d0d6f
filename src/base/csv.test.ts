import { expect, it } from "vitest";
import { cellText, toCSV } from "./csv";

it("quotes every cell", () => {
  expect(
    toCSV([
      ["Item", "Qty"],
      ['Pipe 2" long', 3],
      [undefined, 0],
    ]),
  ).toBe('"Item","Qty"\n"Pipe 2"" long","3"\n"","0"');
});

it("lets no text run as a formula", () => {
  const typed = ["=1+1", "@SUM(A1)", "-2+cmd|' /C calc'!A0", "+91 98765-43210", "-₹1,200.50", "-", "a=b", -5];
  expect(typed.map(cellText)).toEqual([
    "'=1+1",
    "'@SUM(A1)",
    "'-2+cmd|' /C calc'!A0",
    "+91 98765-43210",
    "-₹1,200.50",
    "-",
    "a=b",
    "-5",
  ]);
});
