import { expect, it } from "vitest";
import type { ImportKind } from "../columns/fields";
import { detectHeader } from "../columns/matchColumns";
import { parseRows } from "./parseRows";

function read(kind: ImportKind, lines: string[]) {
  const grid = lines.map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, kind);
  const { rows, remarks } = parseRows(grid, headerRow, map, kind, "2026-12-26");
  return { rows, remarks };
}
const notLeft = (column: string, ...unread: string[]) => [
  `"${column}" is not what is left now. Not read: ${unread.map((name) => `"${name}"`).join(", ")}.`,
];
const noneFor = (label: string, ...unread: string[]) => [
  `No column is read for "${label}". If it is one of these, pick it under Columns: ${unread.map((name) => `"${name}"`).join(", ")}.`,
];
const noCost = (...unread: string[]) => [
  `No purchase price is read. If it is one of these, pick it under Columns: ${unread.map((name) => `"${name}"`).join(", ")}.`,
];

it.each<[ImportKind, string[], string[]]>([
  ["bills", ["Party|Bill Amount|Less|Return", "Sri|200|20|", "Om|300||50"], notLeft("Bill Amount", "Less", "Return")],
  ["bills", ["Party|Mode|Amount", "Sri|Credit|200", "Om|Cash|300"], notLeft("Amount", "Mode")],
  ["bills", ["Party|Amount|Status", "Sri|200|Partially paid", "Om|300|Unpaid"], notLeft("Amount", "Status")],
  ["parties", ["Name|Opening Balance|Debit|Credit", "Sri|500|100|50"], notLeft("Opening Balance", "Debit", "Credit")],
  ["suppliers", ["Name|Old Balance|Purchase", "VRL|500|100"], notLeft("Old Balance", "Purchase")],
  ["items", ["Item|Opening Stock|In Qty|Out Qty", "Lux|100|50|120"], notLeft("Opening Stock", "In Qty", "Out Qty")],
  ["items", ["|Opening|Inwards", "Item|Qty|Qty", "Lux|100|50"], notLeft("Opening Qty", "Inwards Qty")],
  ["items", ["Item|Stock at Pune", "Pen|14", "Lux|Not kept"], noneFor("Stock qty", "Stock at Pune")],
  ["items", ["Item|Stock|Godown", "Pen|14|20"], ['"Stock" is taken for all of the stock. Not read: "Godown".']],
  ["items", ["Item|Stock|Dukan|Godown", "Pen|14|4|10"], []],
  ["items", ["Godown|Item|MRP", "2|Pen|10", "1|Lux|38"], []],
  [
    "items",
    ["Item|Rate", "Milk|30", "All rates + 5% GST"],
    ["GST rates are read only from a column of their own, not from “All rates + 5% GST”."],
  ],
  [
    "items",
    ["Item|1 Ltr|4 Ltr", "White|260|980", "Primer|190|"],
    ['Not read: "1 Ltr", "4 Ltr". Give each size a row of its own in the file.'],
  ],
  ["items", ["Item|GST Rate|Enabled", "Pen|18%|1", "Lux|5%|1"], []],
  ["items", ["Item|Rate|Op. Stock (Main Unit)|Op. Stock Value", "Pen|10|5|40"], []],
  ["items", ["Item|Cost|Sale Rate|Profit", "Pen|8|10|2"], []],
  [
    "items",
    ["Item|Purchase Rate incl GST|Purchase Rate excl GST|Sale Rate", "Pen|944|800|1200"],
    noCost("Purchase Rate incl GST", "Purchase Rate excl GST"),
  ],
  ["items", ["Item|Qty|1 pcs khareed|MRP", "Pen|5|8|10", "Lux|2|30|33"], noCost("1 pcs khareed")],
  ["items", ["Item|DPL (Excl GST)|MRP", "White|412|620"], noCost("DPL (Excl GST)")],
  ["items", ["Item|Party Rate|Sale Rate", "Pen|8|10", "Lux|30|33"], noCost("Party Rate")],
  [
    "items",
    ["Item|GST %|Basic Rate|Rate|Offer Price", "Pen|18|10|11.80|11", "Lux|5|20|21|20"],
    ['Other prices are not read: "Offer Price".'],
  ],
  [
    "items",
    ["Item|Purchase|Sale|Dealer|Stock|Rack", "Fan|1200|1500|1300|7|4", "Bulb|60|100|75|90|12"],
    ['Other prices are not read: "Dealer".'],
  ],
  ["items", ["Item|Purchase|Sale|Conversion Rate", "Oil|90|100|12", "Salt|20|24|10"], []],
  ["items", ["Item|Sale price|Regular price", "Pen||10", "Lux|35|38"], ['Other prices are not read: "Sale price".']],
  ["items", ["Item|Rate for 50 kg", "Sugar|2200"], ['No price is read. Not read: "Rate for 50 kg".']],
  ["parties", ["Name|Nov|Dec", "Sri|Paid|Due 500"], noneFor("Balance (udhar)", "Dec")],
  ["parties", ["Name|Fee Status", "Sri|500 due", "Om|Left school"], noneFor("Balance (udhar)", "Fee Status")],
  [
    "bills",
    ["Party|Balance|Payment Status", "Sri|500|Cheque bounced", "Om|40|Pending", "Tara|0|By cheque"],
    ['Taken for unpaid, as "Payment Status" says no clear word: “Cheque bounced”.'],
  ],
  ["bills", ["Party|Amount|Paid On", "Sri|500|5-4-26", "Om|300|"], notLeft("Amount", "Paid On")],
  [
    "parties",
    ["Sundry Debtors (Rs. in lakhs)", "Party|Balance", "Sri|2.5"],
    ['The file says "Sundry Debtors (Rs. in lakhs)", but its figures come in as they stand.'],
  ],
  ["parties", ["Party|Balance||Green = paid", "Sri|250"], ['The file says "Green = paid", but colours are not read.']],
  ["parties", ["Party|Balance", "Blue-Star Electricals|250"], []],
  [
    "parties",
    ["|April||May", "Name|Udhar|Jama|Udhar|Jama", "Sri|500|100|400|50"],
    ['Several columns are called "Udhar". Only one of them is read.'],
  ],
  ["parties", ["Name|Nov|Dec", "Sri|✓|half", "Om|✓|"], ['No dues come in: there are no amounts under "Nov", "Dec".']],
  ["parties", ["Name|Fees|Van", "Sri|Paid|Yes"], ['No dues come in: there are no amounts under "Fees".']],
  // These leave it as it is.
  ["parties", ["Name|Mobile|Active|Birthday", "Sri|9800000147|Yes|May"], []],
  ["parties", ["|Opening Balance||Closing Balance", "Name|Debit|Credit|Debit|Credit", "Sri|500||400|"], []],
  ["bills", ["Party|Taxable|GST|Total|Days|CD %|Payment Type", "Sri|100|18|118|20|2|Credit"], []],
  ["bills", ["Party|Open Balance|Return", "Sri|200|50"], []],
  ["bills", ["Party|Amount|Received|Mode", "Sri|200|50|Cash"], []],
  ["bills", ["Party|Total|Discount|Payment Type|Balance", "Sri|200|50|Cash|150"], []],
  ["parties", ["Name|Opening Balance|Pincode|Points", "Sri|500|411001|12"], []],
  [
    "parties",
    ["Name|Contact Type|Balance", "Sri|1|500", "VRL|2|900"],
    ['"Contact Type" says only “1”, “2”. If one of these means suppliers, take them out of the file.'],
  ],
  [
    "parties",
    ["Name|Is Customer|Is Supplier|Balance", "Sri|Yes|No|500", "VRL|No|Yes|900"],
    ['"Is Supplier" says only “No”, “Yes”. If one of these means suppliers, take them out of the file.'],
  ],
  ["parties", ["Name|Type|Category|Balance", "Sri|Retail|A|500", "Om|Hotel|B|900"], []],
  ["parties", ["Name|Balance|Type", "Sri|500|Dr", "Om|900|Cr"], []],
  ["items", ["Item|Opening Stock|Rate|Old Rate|Case Pack", "Lux|40|33|30|72"], []],
  [
    "items",
    ["Item|Rate|Disc %|Scheme", "Lux|40|10|", "Dove|50||10+1"],
    ['Not taken off the price: "Disc %", "Scheme".'],
  ],
  ["items", ["Item|Rate|Discount", "Lux|40|0"], []],
  [
    "items",
    ["Item|Rate||Fruit|Rate", "Aloo|25||Kela|60"],
    ['Several columns are called "Rate". Only one of them is read.'],
  ],
  ["items", ["|Purchase|Sale", "Item|Rate|Rate", "Lux|30|33"], []],
  ["items", ["Item|MRP|Disc %|Rate", "Lux|40|10|36"], []],
  ["items", ["Item|Rate / Qtl", "Wheat|3400"], ['"Rate / Qtl" is for a unit that the app does not have.']],
  ["items", ["Item|Unit|Rate / Coil", "Wire|Coil|900"], []],
  ["items", ["Item|Rate / Kg", "Wheat|34"], []],
  [
    "items",
    ["Item|Size|Rate", "Spanner|14-15|90", "Spanner|2026-12-10|80"],
    ['"2026-12-10" under "Size": Excel made a date of a size. Put it right in the file.'],
  ],
  ["items", ["Item|Old Rate|New Rate", "Lux|33|35"], []],
])("in a list of %s with %j, remarks %j", (kind, lines, remarks) => {
  expect(read(kind, lines).remarks).toEqual(remarks);
});

it("leaves out what the file itself says is no due, and how much that is", () => {
  const lines = ["Party|Amount|Vch Type|Status", "Sri|200|Sale|Paid", "Sri|300|Sale|Unpaid", "Sri|50|Credit Note|"];
  expect(
    read("bills", [...lines, "Om|90|Sale|Cancelled", "Om|40|Sale|Draft", "Om|0|Sale|Paid", "Om|60|Cr. Note|"]),
  ).toEqual({
    rows: [3],
    remarks: [
      'Left out 2 rows that the file puts under "Credit Note", "Cr. Note".',
      'Left out 3 rows that the file puts under "Paid", "Cancelled", "Draft".',
    ],
  });
});

it.each<[string, string[], number[], number?]>([
  ["a heading of other columns", ["Customer|Balance", "Sri|500", "", "RATE LIST", "Item|MRP", "Lux|38"], [2], 4],
  ["no page of the same list", ["Party|Balance", "Sri|500", "Party|Balance", "Om|400"], [2, 4]],
  ["no area of the same list", ["Party|Balance", "Sri|500", "", "Nashik", "Party|Balance", "Om|400"], [2, 6]],
])("ends a list at %s", (_, lines, rows, other) => {
  const remarks = other ? [`Another list begins in row ${other}. It is not read: put it into a file of its own.`] : [];
  expect(read("parties", lines)).toEqual({ rows, remarks });
});
