import { expect, it } from "vitest";
import { readGrid } from "@/documents/sheets/readGrid";
import { buildXlsx } from "@/documents/xlsx/buildXlsx";
import type { ImportKind } from "./fields";
import { pickSheet } from "./pickSheet";

it.each<[ImportKind, string, string[]]>([
  ["items", "Stock & more", ["Dues"]],
  ["parties", "Dues", ["Stock & more"]],
])("reads the sheet of a workbook that holds %s, and names the other lists", async (kind, sheetName, leftOut) => {
  const workbook = buildXlsx([
    { name: "Read me", rows: [["Fill in"], ["your"], ["lists"], ["here"]] },
    {
      name: "Dues",
      rows: [
        ["Party Name", "Balance"],
        ["Sri", 500],
      ],
    },
    {
      name: "Stock & more",
      rows: [
        ["Item", "Qty"],
        ["Lux", 20],
        ["Dove", 5],
      ],
    },
  ]);
  const file = readGrid(new Uint8Array(await workbook.arrayBuffer()), "lists.xlsx");
  expect(pickSheet(file, kind)).toMatchObject({ sheetName, leftOut });
  expect(pickSheet(file, kind, "Read me")).toMatchObject({ sheetName: "Read me" });
});

const sheetOf = (name: string, ...rows: string[]) => ({ name, grid: rows.map((row) => row.split("|")) });

it("reads the sheet that is named after the kind, where others look alike", () => {
  const sheets = [
    sheetOf("Customers", "Name|Balance", "Sri|500", "Om|300"),
    sheetOf("Suppliers", "Name|Balance", "VRL|900"),
  ];
  const pick = (kind: ImportKind) => pickSheet({ grid: sheets[0].grid, sheets }, kind).sheetName;
  expect([pick("parties"), pick("suppliers")]).toEqual(["Customers", "Suppliers"]);
});

it.each<[ImportKind, string, ImportKind[]]>([
  ["items", "Name|Mobile|Balance", ["parties", "suppliers"]],
  ["items", "Customer|Balance", ["parties"]],
  ["items", "Party|Bill No|Date|Amount", ["bills"]],
  ["items", "Name|Code|Amount", []],
  ["items", "Item|Qty", []],
  ["parties", "Name|Mobile|Balance|Date", []],
  ["parties", "Party|Bill No|Date|Amount", ["bills"]],
  ["suppliers", "Name|Mobile|Email|Balance|Credit Limit", []],
  ["suppliers", "Item|HSN|Rate", ["items"]],
])("on the page for %s, takes a list with %s for one of %j", (kind, headings, otherKinds) => {
  const { grid } = sheetOf("", headings, "Sri|1|2|3|4");
  expect(pickSheet({ grid }, kind).otherKinds).toEqual(otherKinds);
});

it.each<[ImportKind, string, ImportKind[]]>([
  ["bills", "Bills Payable", ["suppliers"]],
  ["parties", "Bills Payable", ["suppliers"]],
  ["suppliers", "Bills Payable", []],
  ["bills", "Bills Receivable", []],
  ["bills", "Receivables and Payables", []],
])("on the page for %s, takes bills below the title %s for a list of %j", (kind, title, otherKinds) => {
  const { grid } = sheetOf("", "Navrangi Traders", title, "Date|Ref. No.|Party|Pending Amount", "1-12-26|7|Sri|200");
  expect(pickSheet({ grid }, kind).otherKinds).toEqual(otherKinds);
});
