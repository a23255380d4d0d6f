import { expect, it } from "vitest";
import { columnQuestions } from "../columns/columnQuestions";
import { detectHeader } from "../columns/matchColumns";
import { parseRows } from "./parseRows";

const MERGED = ["Party|Bill No|Date|Balance", "Sagar|212|5-1-26|8500", "|230|19-1-26|6000", "Cafe 99|251|2-2-26|200"];
const TITLED = [
  "Date|Ref. No.|Pending Amount",
  "Bansal",
  "5-1-26|455|4000",
  "9-2-26|560|8500.50",
  "||12500.50",
  "Deepak",
];

it.each<[string, string[], string[]]>([
  ["the first of its rows", MERGED, ["Sagar 8500", "Sagar 6000", "Cafe 99 200"]],
  ["ditto marks", ["Party|Bill No|Balance", "Sagar|1|85", '"|2|60', "-do-|3|20"], ["Sagar 85", "Sagar 60", "Sagar 20"]],
  ["a row above them", ["Party|Bill No|Balance", "Sagar", "|212|8500", "|230|6000"], ["Sagar 8500", "Sagar 6000"]],
  [
    "their sum above them",
    ["Party|Bill No|Balance", "Sagar||14500", "|212|8500", "|230|6000"],
    ["Sagar 8500", "Sagar 6000"],
  ],
  [
    "another figure above them, whose they may not be",
    ["Party|Bill No|Balance", "Sagar||900", "|212|8500"],
    ["Sagar 900"],
  ],
  ["the rows above a sum", [...MERGED, "|Total||14700", "|252|3-2-26|70"], ["Sagar 8500", "Sagar 6000", "Cafe 99 200"]],
  [
    "each of their own rows, and nobody in the others",
    ["Party|Bill No|Balance", "Sagar|1|85", "|2|60", "Om|3|20", "Sagar|4|10"],
    ["Sagar 85", "Om 20", "Sagar 10"],
  ],
  [
    "a title in another column",
    [...TITLED, "1-3-26|601|780", "||780", "Grand Total||13280.50"],
    ["Bansal 4000", "Bansal 8500.5", "Deepak 780"],
  ],
  [
    "a title that says so",
    ["Date|Ref. No.|Pending Amount", "Account : Bansal", "5-1-26|455|4000", "||4000", "Party A/c: Om", "9-2-26|9|8"],
    ["Bansal 4000", "Om 8"],
  ],
  [
    "a title below a heading of two rows",
    [
      "Date|Ref. No.|Opening|Pending|Overdue",
      "||Amount|Amount|by days",
      "Bansal",
      "5-1-26|455|9000 Dr|4000 Dr|90",
      "||9000 Dr|4000 Dr",
    ],
    ["Bansal 4000"],
  ],
  [
    "a title above a balance that goes on from bill to bill",
    [
      "Ref. No.|Amount (Dr)|Amount (Cr)|Balance",
      "Bansal",
      "7|400||400.00 Dr",
      "8|250||650.00 Dr",
      "9|50||700.00 Dr",
      "Party Total|||700.00 Dr",
      "Deepak",
      "10|90||90.00 Dr",
      "Party Total|||90.00 Dr",
      "GRAND TOTAL|||790.00 Dr",
    ],
    ["Bansal 400", "Bansal 250", "Bansal 50", "Deepak 90"],
  ],
  [
    "a title above what they owed before, or paid ahead",
    [
      "Ref. No.|Date|Pending Amount",
      "Bansal",
      "Prev. Bal||3000",
      "455|5-1-26|4000",
      "||7000",
      "Deepak",
      "Advance||50",
      "601|1-3-26|780",
    ],
    ["Bansal 3000", "Bansal 4000", "Deepak 780"],
  ],
  [
    "a title below a total that stands in another column",
    ["Date|Ref. No.|Pending|Balance", "Bansal", "5-1-26|455|40|40", "Total|||40", "Deepak", "1-3-26|601|78|78"],
    ["Bansal 40", "Deepak 78"],
  ],
  [
    "a title above the heading",
    ["Om Traders", "Party: Bansal", "Date|Ref. No.|Pending Amount", "5-1-26|455|4000", "9-2-26|9|8", "Total||4008"],
    ["Bansal 4000", "Bansal 8"],
  ],
  ["a title that means all", ["Account: Sundry Debtors", "Date|Ref. No.|Pending Amount", "5-1-26|455|4000"], []],
  ["titles among which one may be a remark", [...TITLED.toSpliced(3, 0, "Cheque returned"), "1-3-26|601|780"], []],
])("reads bills whose party is named only in %s", (_, lines, bills) => {
  const grid = lines.map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, "bills");
  const parsed = parseRows(grid, headerRow, map, "bills", "2026-12-26");
  expect(parsed.kind === "bills" && parsed.recs.map(({ party, amount }) => `${party} ${amount}`)).toEqual(bills);
  expect(parsed.errors).toEqual([]);
});

it("knows whose a bill is from the hidden row above it", () => {
  const rows = ["Party|Bill No|Balance", "Om|7|500", "", "|10|80"].map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(rows, "bills");
  const hidden = new Map([[2, ["Sri", "9", "300"]]]);
  const parsed = parseRows(rows, headerRow, map, "bills", "2026-12-26", { hiddenRows: hidden });
  expect(parsed.recs).toMatchObject([
    { party: "Om", amount: 500 },
    { party: "Sri", amount: 80 },
  ]);
});

it("names what a party has paid in rows of its own, and asks for no names below its title", () => {
  const lines = ["Party: Sri", "Date|Details|Amount|Received", "5-1-26|Maal|500|", "9-1-26|Cash||200"];
  const grid = lines.map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, "bills");
  expect(columnQuestions(grid, headerRow, map, "bills")).toEqual([]);
  const { recs, errors } = parseRows(grid, headerRow, map, "bills", "2026-12-26");
  expect(recs).toMatchObject([{ party: "Sri", amount: 500 }]);
  expect(errors).toEqual([{ row: 4, msg: "Advance / credit balance left out", lost: 200, name: "Sri" }]);
});

it("asks for no names where titles have them", () => {
  const grid = [...TITLED, "1-3-26|601|780", "||780"].map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, "bills");
  expect(columnQuestions(grid, headerRow, map, "bills")).toEqual([]);
});

it("says whose it takes bills to be that name nobody, in a list by date", () => {
  const remarksOn = (...days: number[]) => {
    const bills = days.map((day, at) => [at % 2 ? "" : `Shop ${at}`, `${at + 1}`, `${day}-1-26`, "500"]);
    const grid = [["Party", "Bill No", "Date", "Balance"], ...bills];
    const { headerRow, map } = detectHeader(grid, "bills");
    return parseRows(grid, headerRow, map, "bills", "2026-12-26").remarks;
  };
  expect(remarksOn(3, 9, 4, 6)).toEqual([]);
  expect(remarksOn(3, 4, 6, 9)).toEqual([
    "Bills without a name are taken for those of the name above them: “Shop 0”, “Shop 2”.",
  ]);
});

it("gives each bill the phone that stands once beside its party, also where the first one is paid", () => {
  const rows = ["Party|Phone|Bill No|Balance", "Sagar|9810098100|88|0", "||97|12500", "Om", "||98|700"];
  const grid = rows.map((row) => row.split("|"));
  const { headerRow, map } = detectHeader(grid, "bills");
  const { recs } = parseRows(grid, headerRow, map, "bills", "2026-12-26");
  expect(recs).toMatchObject([
    { party: "Sagar", phone: "9810098100", amount: 12500 },
    { party: "Om", phone: undefined, amount: 700 },
  ]);
});

it("takes the phone in the title of a party for that of its bills", () => {
  const lines = [
    "Bill No|Date|Balance",
    "Om Medicals, Agra  Ph: 98000 00147",
    "7|5-4-26|400",
    "Total||400",
    "Sri||Mobile: 0512-2364411",
    "8|6-4-26|90",
  ];
  const read = (rows: string[]) => {
    const grid = rows.map((line) => line.split("|"));
    const { headerRow, map } = detectHeader(grid, "bills");
    return parseRows(grid, headerRow, map, "bills", "2026-12-26").recs;
  };
  expect(read(lines)).toMatchObject([
    { party: "Om Medicals, Agra", phone: "9800000147", amount: 400 },
    { party: "Sri", phone: "05122364411", amount: 90 },
  ]);
  // Below a name of its own, it is no party.
  expect(read(lines.toSpliced(1, 1, "Om Medicals", "Ph: 98000 00147"))).toEqual([]);
});
