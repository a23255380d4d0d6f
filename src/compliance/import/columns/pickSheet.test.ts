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

it("names a list that it leaves out, though it knows no word for its names", () => {
  const sheets = [sheetOf("Frames", "Item|Price|Qty", "Oval|900|3"), sheetOf("Lens", "Lens|Price|Qty", "CR39|350|60")];
  expect(pickSheet({ grid: sheets[0].grid, sheets }, "items").leftOut).toEqual(["Lens"]);
});

it("reads the sheet that is named after the kind, where others look alike", () => {
  const sheets = [
    sheetOf("Customers", "Name|Balance", "Sri|500", "Om|300"),
    sheetOf("Suppliers", "Name|Balance", "VRL|900"),
  ];
  const pick = (kind: ImportKind) => pickSheet({ grid: sheets[0].grid, sheets }, kind).sheetName;
  expect([pick("parties"), pick("suppliers")]).toEqual(["Customers", "Suppliers"]);
});

it.each([
  [["Nov", "Dec", "Jan"], "Jan"],
  [["January 2027", "December 2026"], "January 2027"],
  [["Mar", "Marble"], "Mar"],
])("of the sheets %j, reads %s", (names, sheetName) => {
  const sheets = names.map((name) => sheetOf(name, "Item|Qty", "Lux|20"));
  expect(pickSheet({ grid: sheets[0].grid, sheets }, "items").sheetName).toBe(sheetName);
});

it.each<[ImportKind, string, ImportKind[]]>([
  ["items", "Name|Mobile|Balance", ["parties", "suppliers"]],
  ["items", "Customer|Balance", ["parties"]],
  ["items", "Party|Bill No|Date|Amount", ["bills"]],
  ["items", "Name|Phone|Charges|Balance", ["parties", "suppliers"]],
  ["items", "Name|Phone|Fees", ["parties", "suppliers"]],
  ["items", "Item|Rate|Company Name|Phone|Balance", []],
  ["items", "Name|MRP|Phone|Balance", []],
  ["items", "Name|Code|Amount", []],
  ["items", "Item|Qty", []],
  ["parties", "Name|Mobile|Balance|Date", []],
  ["parties", "Party|Bill No|Date|Amount", ["bills"]],
  ["parties", "Ref. No.|Date|Bill Amount|Balance", ["bills"]],
  ["parties", "Name|Old Balance|Bill|Paid|Balance", []],
  ["bills", "Supplier|Bill No|Date|Balance", ["suppliers"]],
  ["bills", "Supplier|Bill No|Date|Total|Paid", ["suppliers"]],
  ["bills", "Party|Purchase Invoice No|Date|Balance", ["suppliers"]],
  ["bills", "bill_date|supplier_company_name|amount", ["suppliers"]],
  ["bills", "Party|Invoice No|Supplier Invoice Date|Balance", ["suppliers"]],
  ["bills", "Customer|Supplier Invoice No|Date|Balance", []],
  ["bills", "Customer|Mobile|Date|Detail|Amount baki", []],
  ["bills", "Customer|Mobile|Balance", ["parties"]],
  ["bills", "Contact Name|Invoice No|Date|Amount Due", []],
  ["bills", "Distributor|Bill No|Date|Balance", ["suppliers"]],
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
  ["bills", "Purchase Register", ["suppliers"]],
  ["bills", "Purchase Report", ["suppliers"]],
])("on the page for %s, takes bills below the title %s for a list of %j", (kind, title, otherKinds) => {
  const { grid } = sheetOf("", "Navrangi Traders", title, "Date|Ref. No.|Party|Pending Amount", "1-12-26|7|Sri|200");
  expect(pickSheet({ grid }, kind).otherKinds).toEqual(otherKinds);
});

it.each<[ImportKind, string, ImportKind[]]>([
  ["bills", "supplier_bills-2026.csv", ["suppliers"]],
  ["parties", "Creditors.xlsx", ["suppliers"]],
  ["suppliers", "customer list (2).csv", ["parties"]],
  ["bills", "Gupta Suppliers.xlsx", []],
  ["bills", "export.csv", []],
])("of %s, the name of the file %s may tell that they are others", (kind, fileName, otherKinds) => {
  const { grid } = sheetOf("", "Name|Bill No|Date|Balance", "Sri|7|1-12-2026|500");
  expect(pickSheet({ grid }, kind, undefined, fileName).otherKinds).toEqual(otherKinds);
});

it("tells the suppliers by a title, unless the customers stand below them", () => {
  const suppliers = ["List of Creditors as on 1-4-26", "Name|Balance", "VRL|500"];
  const kindsIn = (...rows: string[]) => pickSheet(sheetOf("", ...rows), "parties").otherKinds;
  expect([kindsIn(...suppliers), kindsIn(...suppliers, "Customers", "Sri|200")]).toEqual([["suppliers"], []]);
});

it.each<[ImportKind, string[], string?]>([
  ["parties", ["Trial Balance", "Particulars|Closing Balance", "Sri|500 Dr"], "accounts"],
  [
    "suppliers",
    ["Account|Dr|Cr", "Capital Account||900", "VRL||50", "Fixed Assets|850|", "Cash-in-hand|100|"],
    "accounts",
  ],
  ["parties", ["Name|Group|Balance", "Sri|Sundry Debtors|5", "CGST|Taxes|1", "Rent|Expenses|2", "Salary|Expenses|3"]],
  [
    "parties",
    ["Om Traders", "Ledger Account", "Date|Particulars|Debit|Credit|Balance", "1-4-26|Sales|9||9"],
    "entries",
  ],
  ["parties", ["Date|Party|Vch No.|Debit|Credit", "1-4-26|Sri|7|500|"], "entries"],
  ["parties", ["Date|Name|Udhar|Jama", "1-4-26|Sri|500|"]],
  ["parties", ["Date|Name|You Gave|You Got", "1-4-26|Sri|500|"], "entries"],
  ["bills", ["Sales Register", "Date|Party|Bill No|Amount", "1-4-26|Sri|7|500"], "entries"],
  ["bills", ["Sales Register", "Date|Party|Bill No|Amount|Balance Due", "1-4-26|Sri|7|500|200"]],
  ["bills", ["Date|Particulars|Vch No|Debit|Credit|Balance", "1-4-26|Sales|7|500||500 Dr"], "entries"],
  ["bills", ["Date|Ref No|Particulars|Pending Amount", "1-4-26|7|Sri|500 Dr"]],
  ["suppliers", ["Firm|Om", "Mobile|9812345670", "Payable|500", "", "Firm|VRL", "Mobile|9812345671"], "blocks"],
  ["parties", ["Our shops", "Name|Sri", "Phone|9812345670", "Due|50", "Name|Om", "Phone|9812345671"], "blocks"],
  ["parties", ["Name|Type|Due", "Sri|Customer|50", "Party|Customer|50", "Om|Customer|50"]],
  ["items", ["Item Wise Sales Report", "Item|Quantity|Amount", "Lux|40|1320"], "moves"],
  ["items", ["Item Sales Report", "Item|Qty Sold|Gross Sales|Net Sales", "Lux|40|1320|1300"], "moves"],
  ["items", ["Item Sales Report", "Item|Qty Sold|MRP", "Lux|40|33"]],
  ["items", ["Date|Invoice No|Supplier|Item|Qty|Rate", "1-4-26|KT/8|Kiran|Lux|40|33"], "moves"],
  ["items", ["HSN|Description|Total Quantity|Rate|Taxable Value", "3401|Soap|5400|5|162000"], "moves"],
  ["items", ["Kiran Traders", "Inv. No. KT/8", "Item|Qty|Rate|Amount", "Lux|40|33|1320"], "moves"],
  ["items", ["Date|Item|Qty|Rate", "1-4-26|Lux|40|33", "2-4-26|Dove|40|50"], "moves"],
  ["items", ["Date|Item|Qty|Rate", "1-4-26|Lux|40|33", "1-4-26|Dove|40|50"]],
  ["items", ["Item|Last Bill No|Stock Qty|Taxable", "Lux|KT/8|40|Yes"]],
  ["items", ["Sri Sales", "Item|Quantity|Amount", "Lux|40|1320"]],
  ["items", ["Stock and Sales Report", "Item|Qty", "Lux|40"]],
  ["items", ["Sales Summary", "Item|Sold Qty|Closing Stock", "Lux|40|12"]],
])("on the page for %s, takes %j for a report of %s", (kind, rows, report) => {
  expect(pickSheet(sheetOf("", ...rows), kind).report).toBe(report);
});
