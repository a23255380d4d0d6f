import { expect, it } from "vitest";
import { parseRows } from "../rows/parseRows";
import { columnQuestions } from "./columnQuestions";
import type { ImportKind } from "./fields";
import { detectHeader } from "./matchColumns";
import { pickSheet } from "./pickSheet";

function read(kind: ImportKind, list: string) {
  const cells = list.split("\n").map((line) => line.trim().split("|"));
  const { grid } = pickSheet({ grid: cells }, kind);
  const { headerRow, map } = detectHeader(grid, kind);
  const { recs, remarks } = parseRows(grid, headerRow, map, kind, "2026-12-30");
  const questions = columnQuestions(grid, headerRow, map, kind);
  return {
    owed: recs.map((one) =>
      "party" in one ? one.amount : "stock" in one ? one.stock : "balance" in one && one.balance,
    ),
    remarks,
    asked: questions.map(({ answers }) => answers.map(({ label }) => label)),
  };
}

it.each<[string, ImportKind, string, number[]]>([
  [
    "bills, whatever they once came to",
    "bills",
    `Party|Bill No|Bill Amount|0-30|31-60|Above 60|Salesman
     Sri|1|1,200|700|||Ravi
     Om|2|400||400||Ravi
     Jai|3|500|||100|Dev
     Total||2,100|700|400|100|`,
    [700, 400, 100],
  ],
  [
    "suppliers, one of whom has an advance",
    "suppliers",
    `Vendor|0-30 days|31-60 days|Over 60 days
     Sri|1,200.50 Cr|300 Cr|
     Om||-|500 Dr`,
    [1500.5, -500],
  ],
  ["customers", "parties", "Name|Below 1 month|1-3 months|3+ months|Pending months\nSri|500|200||2", [700]],
  [
    "customers, whose total then counts",
    "parties",
    "Name|At Date|1-30|31-60|Older|Total\nSri|200|300|||500\nOm|-40||||-40",
    [500, -40],
  ],
  ["rupees", "parties", "Name|0-30 Days (Rs.)|31-60 Days (Rs.)|Dues >60\nSri|500||20", [520]],
])("adds up the dues by age unless the file does: %s", (_, kind, list, owed) => {
  expect(read(kind, list)).toEqual({ owed, remarks: [], asked: [] });
});

it("asks whether the amounts of several months are dues", () => {
  const { asked } = read("parties", "Student|Apr|May|Jun\nAsha|500|500|\nBalu||500|500");
  expect(asked).toEqual([["“Jun”", "“Total of Apr to Jun”", "None of these"]]);
  // One age alone may be a part of them.
  expect(read("parties", "Name|Due 30 days\nSri|500").asked).toEqual([["“Due 30 days”", "None of these"]]);
});

it("takes what was delivered on each day of a month for no dues", () => {
  const { owed, asked } = read("parties", "Name|28|29|30|Total\nAsha|20|20|10|50");
  expect({ owed, asked }).toEqual({ owed: [undefined], asked: [["“Total”", "None of these"]] });
});

it.each([
  ["Item|Shop Stock|Godown Stock|Sale Price", "Lux|20|100|30", "Dal|1.5||90", [120, 1.5]],
  ["Item|Dukan|Godown|MRP", "Lux|20|100|30", "Dal|15|4|90", [120, 19]],
  ["Item|MRP|Dukan|Godown", "Lux|30|20|100", "Dal|90|15|4", [120, 19]],
  ["Item|Shop|Godown|Closing Stock|MRP", "Lux|20|100|118|30", "Dal|15|4|19|90", [118, 19]],
  ["Item|Shop Price|Godown Price|MRP", "Lux|28|27|30", "Dal|85|80|90", [0, 0]],
  ["Item|S|M|L", "Corn|100|180|250", "Paneer|120|200|280", [0, 0]],
])("adds up the stock of several places where the file does not: %s", (heading, first, second, stocks) => {
  expect(read("items", [heading, first, second].join("\n")).owed).toEqual(stocks);
});
