import { expect, it } from "vitest";
import { testShop } from "../testShop";
import { parseRows } from "../rows/parseRows";
import { columnQuestions, withOnlyDues } from "./columnQuestions";
import type { ColumnMap, ImportKind } from "./fields";
import { detectHeader } from "./matchColumns";

/** Each question with what its answers read the dues, the stock and its prices from. */
function ask(kind: ImportKind, lines: string[]) {
  const grid = lines.map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, kind);
  const FIGURES = [
    "debit",
    "credit",
    "balance",
    "side",
    "amount",
    "paid",
    "unit",
    "stock",
    "cost",
    "price",
    "wholesale",
  ];
  const figures = (columns: ColumnMap) =>
    Object.fromEntries(Object.entries(columns).filter(([key]) => FIGURES.includes(key)));
  return columnQuestions(grid, headerRow, map, kind).map(({ label, answers }) => [
    label,
    ...answers.map((answer) => [answer.label, figures(answer.map)]),
  ]);
}

it("asks for the names below a heading that it does not know", () => {
  const lines = [
    "",
    "Row Labels|Area|Bill|Sum of Dues",
    "Sri|East|INV-7|500",
    "Om|East|INV-8|300",
    "Devi|East|INV-9|20",
  ];
  expect(ask("parties", lines)).toEqual([["Which column has the names?", ["“Row Labels”", {}], ["None of these", {}]]]);
  expect(ask("items", ["Artikel|Qty|Pack", "Lux 100g|4|72", "Dove 50g|9|72"])).toEqual([
    ["Which column has the names?", ["“Artikel”", { stock: 1 }], ["None of these", { stock: 1 }]],
  ]);
  expect(ask("parties", ["Ramesh", "Suresh"])).toEqual([]);
});

it("offers a column in which most owe nothing", () => {
  const [[, ...answers]] = ask("parties", ["Party|Rupees now", "Sri|Nil", "Om|Nil", "Devi|20"]);
  expect(answers).toEqual([
    ["“Rupees now”", { balance: 1 }],
    ["None of these", {}],
  ]);
});

it.each([
  ["no heading", []],
  ["only a title", ["Udhar"]],
])("asks by examples in a list with %s, and reads its first row", (_, titles) => {
  const grid = [...titles, "Ramesh|9800000147|500", "Suresh|9800000258|300"].map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, "parties");
  const [names] = columnQuestions(grid, headerRow, map, "parties");
  expect(names.answers.map(({ label }) => label)).toEqual(["The one with “Ramesh”", "None of these"]);
  const [dues] = columnQuestions(grid, headerRow, names.answers[0].map, "parties");
  expect(dues.answers.map(({ label }) => label)).toEqual(["The one with “500”", "None of these"]);
  expect(parseRows(grid, headerRow, dues.answers[0].map, "parties", "2026-12-26").recs).toMatchObject([
    { name: "Ramesh", phone: "9800000147", balance: 500 },
    { name: "Suresh", phone: "9800000258", balance: 300 },
  ]);
});

it("asks which amounts are the dues, and takes the side beside them along", () => {
  expect(ask("parties", ["Name|Class|Discount|Amount|Op. Bal.|D/C", "Sri|5|10|900|500|D", "Om|6|5|700|300|C"])).toEqual(
    [
      [
        "Which column is what each customer owes you today?",
        ["“Amount”", { balance: 3, side: 5 }],
        ["“Op. Bal.”", { balance: 4, side: 5 }],
        ["None of these", {}],
      ],
    ],
  );
});

it("asks which amounts are all of the dues, where the one with a known heading is old", () => {
  const [[label, ...answers]] = ask("parties", ["Name|Old Balance|New Bill|Paid|Total", "Sri|500|200|300|400"]);
  expect(label).toBe("Which column is what each customer owes you today?");
  expect(answers.map(([answer]) => answer)).toEqual(["“Old Balance”", "“New Bill”", "“Total”", "None of these"]);
  const fees = ask("parties", ["Name|Due|Late Fee|Total", "Sri|500|50|550", "Om|300||300"]);
  expect(fees).toMatchObject([[label, ["“Due”", { balance: 1 }], {}, ["“Total”", { balance: 3 }], {}]]);
  // What moved the old balance is no part of the new one.
  const [moved] = ask("parties", ["Name|Old Balance|Debit|Credit|Total", "Sri|500|200|300|400"]);
  expect(moved).toContainEqual(["“Total”", { balance: 4 }]);
  expect(ask("bills", ["Party|Bill No|Balance|Return|Net", "Sri|7|500|50|450", "Om|8|300||300"])).toMatchObject([
    [expect.any(String), ["“Balance”", { amount: 2 }], {}, ["“Net”", { amount: 4 }], {}],
  ]);
});

it("asks whether a balance is money where it may be what is left of a package", () => {
  const [[label, ...answers]] = ask("parties", ["Patient|Sittings|Balance", "Sri|10|6", "Om|8|0"]);
  expect([label, ...answers]).toEqual([
    "Which column is what each customer owes you today?",
    ["“Balance”", { balance: 2 }],
    ["None of these", {}],
  ]);
  expect(ask("parties", ["Name|Zip|Annual Revenue", "Sri|575001|90000", "Om|575002|80000"])).toEqual([]);
  expect(ask("parties", ["Patient|Sittings|Balance", "Sri|10|600", "Om|8|0"])).toEqual([]);
});

it.each<[string, ...string[]]>([
  ["|April||May", "Name|Paid|Due|Paid|Due", "“Due” below “April” in column C", "“Due” below “May” in column E"],
  // What is left of one year may not be in the other.
  [
    "|2024-25||2025-26",
    "Name|Paid|Due|Paid|Due",
    "“Due” below “2025-26” in column E",
    "“Due” below “2024-25” in column C",
  ],
  ["", "Name|Fee|Due|Fee|Due", "“Due” in column C", "“Due” in column E"],
  ["|As on 31-3-25||As on 31-3-26", "Name|Bill|Due|Bill|Due"],
  ["|Sales|Receipt|Return|Balance", "Name|Amount|Amount|Amount|Amount"],
])("below %j and %j, asks which of the dues are those of today", (above, heading, ...columns) => {
  const [question] = ask("parties", [above, heading, "Sri|100|500|50|600", "Om||300|200|70"]);
  const answers = question?.slice(1).map(([answer]) => answer);
  expect(answers).toEqual(columns.length > 0 ? [...columns, "None of these"] : undefined);
});

it("takes the names along that stand before the chosen amounts", () => {
  const grid = ["Party|Amount||Party|Amount", "Sri|500||VRL|900"].map((line) => line.split("|"));
  const [{ answers }] = columnQuestions(grid, 0, { name: 0 }, "suppliers");
  expect(answers.map(({ map }) => map)).toEqual([{ name: 0, balance: 1 }, { name: 3, balance: 4 }, { name: 0 }]);
});

it.each<[ImportKind, string[], number | undefined]>([
  ["parties", ["Name|Rakam", "Sri|500"], 1],
  ["parties", ["Name|Rakam|Hisab", "Sri|500|200"], undefined],
  ["suppliers", ["Name|Rakam|Note", "VRL|500|x"], 1],
  ["items", ["Item|Rakam", "Lux|500"], undefined],
])("in a list of %s such as %j, takes the only column that can have the dues for them", (kind, lines, balance) => {
  const grid = lines.map((line) => line.split("|"));
  expect(withOnlyDues(detectHeader(grid, kind), grid, kind).map.balance).toBe(balance);
});

it.each<[ImportKind, string[], ColumnMap]>([
  ["parties", ["Naam|Baaki|Jama", "Sri|500|200", "Om||300"], { debit: 1, credit: 2 }],
  ["parties", ["Name|Balance|Advance", "Sri|500|200", "Om|300|"], { debit: 1, credit: 2 }],
  ["suppliers", ["Name|Balance|Advance", "VRL|500|200"], { credit: 1, debit: 2 }],
  ["suppliers", ["Name|Baaki|Diya", "VRL|500|200"], { credit: 1, debit: 2 }],
  ["bills", ["Party|Bill No|Balance|Received", "Sri|7|500|200"], { amount: 2, paid: 3 }],
])("asks in a list of %s whether %j is still to be taken off", (kind, lines, off) => {
  const [[label, yes, no]] = ask(kind, lines);
  expect(label).toMatch(/^Is “(?:Jama|Advance|Diya|Received)” still to be taken off “Ba(?:aki|lance)”\?$/);
  expect([yes, no]).toEqual([
    [expect.stringMatching(/^Yes/), off],
    [expect.stringMatching(/^No/), kind === "bills" ? { amount: 2 } : { balance: 1 }],
  ]);
});

it("asks about an advance that is not among what made the balance", () => {
  const [[label]] = ask("parties", ["Name|Bill|Received|Balance|Advance", "Sri|900|500|400|50"]);
  expect(label).toBe("Is “Advance” still to be taken off “Balance”?");
  expect(ask("parties", ["ग्राहक|बाकी|एडवांस", "राम|500|200"])).toHaveLength(1);
  expect(ask("suppliers", ["Supplier|Advance|Bill|Debit Note|Balance", "VRL|50|900|20|830"])).toEqual([]);
});

it.each([
  ["Rate", ["Item|Closing Stock|Rate", "Lux|14|33"], { stock: 1, cost: 2 }, { stock: 1, price: 2 }],
  ["Net Rate", ["Item|Qty|Net Rate|Sale", "Lux|14|30|33"], { stock: 1, cost: 2, price: 3 }, { stock: 1, price: 2 }],
  ["PTR", ["Item|PTR|PTS", "Dolo|24|22"], { cost: 1 }, { cost: 2, price: 1 }],
  ["DP", ["Item|DP|MRP", "Fan|900|1200"], { cost: 1 }, { price: 1 }],
  ["NDP", ["Item|NDP|MRP", "Fan|900|1200"], { cost: 1 }, { price: 1 }],
  ["Retailer Price", ["Item|Retailer Price|MRP", "Lux|30|35"], { cost: 1 }, { price: 1 }],
  ["Distributor Rate", ["Item|Distributor Rate|MRP", "Fan|900|1200"], { cost: 1 }, { price: 1 }],
  [
    "Dealer Price",
    ["Item|Dealer Price|Retail Price", "Fan|900|990"],
    { cost: 1, price: 2 },
    { wholesale: 1, price: 2 },
  ],
])("asks whether %j is what the goods cost", (heading, lines, bought, sold) => {
  expect(ask("items", lines)[0]).toEqual([
    `What is “${heading}”?`,
    ["What we pay for them", bought],
    ["What we sell them for", sold],
  ]);
});

it.each([
  ["Rate", "Lux", 2],
  ["New Price", "LUX ", 3],
  ["Our Rate", "Lux", 2],
  ["Retailer Rate (incl. GST)", "Lux", 2],
  ["Price", "Dove", 0],
  ["Sale Price", "Lux", 0],
  ["Retail Rate", "Lux", 0],
])(
  "asks whose a price is, or whether it is the MRP, only for items that have a purchase price here: %s of %s",
  (heading, name, count) => {
    const { bringIn, shop } = testShop({});
    bringIn("items", "Item,Cost,Rate\nLux,30,33\nDove,,50");
    const grid = [
      ["Item", heading],
      [name, "31"],
    ];
    const questions = columnQuestions(grid, 0, { name: 0, price: 1 }, "items", shop().products);
    expect(questions.map(({ label }) => label)).toEqual(count ? [`What is “${heading}”?`] : []);
    const maps = [{ cost: 1 }, { price: 1 }, { mrp: 1 }].slice(0, count);
    expect(questions.flatMap(({ answers }) => answers.map(({ map }) => map))).toEqual(
      maps.map((map) => ({ name: 0, ...map })),
    );
  },
);

it("asks whether 250 gm beside a bare price is a pack or the stock", () => {
  expect(ask("items", ["Item|Qty|Price", "Sugar|1 kg|45", "Tea|250 gm|140"])).toEqual([
    [
      "“250 gm” under “Qty”: what is that?",
      ["The size of a pack", { unit: 1, price: 2 }],
      ["What is in stock", { stock: 1, price: 2 }],
    ],
  ]);
  expect(ask("items", ["Item|Unit|Quantity|Price|Inventory", "Laddu|gm|500|260|24"])).toEqual([
    [
      "“500 gm” under “Quantity”: what is that?",
      ["The size of a pack", { price: 3, stock: 4 }],
      ["What is in stock", { unit: 1, stock: 2, price: 3 }],
    ],
  ]);
  expect(ask("items", ["Item|Unit|Quantity|Price", "Saffron|gm|500|260"])).toEqual([]);
});

it("asks which of the rates with GST and without is the sale price", () => {
  const answers = [
    ["“Rate”", { price: 1 }],
    ["“Rate with GST”", { price: 2 }],
    ["None of these", {}],
  ];
  expect(ask("items", ["Item|Rate|Rate with GST", "Lux|30|35.40"])).toEqual([
    ["Which is your sale price?", ...answers],
  ]);
});

it.each([
  ["Item|Qty|Basic|CGST|SGST|Net Rate", "Lux|5|30|2.70|2.70|35.40", 2, 5],
  ["Item|Basic Rate|GST %|Disc %|Net Rate", "Lux|40|18|10|42.48", 1, 4],
  ["Item|Net Rate|Disc %|After Disc", "Lux|40|10|36", 3, 1],
])("asks which price counts, where one is made of the other: %s", (heading, row, base, price) => {
  const headings = heading.split("|");
  const called = [price, base].map((column) => `“${headings[column]}”`);
  const answers = ask("items", [heading, row]).flatMap(([label, ...rest]) => [
    label,
    ...rest.map(([answer]) => answer),
  ]);
  expect(answers).toEqual(["Which is your sale price?", ...called, ...called.map((name) => `None: we pay ${name}`)]);
});

it.each<[string[], string[], ColumnMap?]>([
  [["Item|Khareed|MRP / Selling|Pcs", "Kurti|280|450|24"], ["MRP / Selling"], { stock: 3, cost: 1, price: 2 }],
  [["Item|Cost|Sell|Pcs", "Glass|12|100|150"], ["Sell"], { stock: 3, cost: 1, price: 2 }],
  [["Medicine|Tab/Strip|MRP per Strip", "Dolo|15|32"], ["MRP per Strip"], { price: 2 }],
  [["Dish|Dine In Rate|Parcel Rate", "Dal|110|120"], ["Dine In Rate", "Parcel Rate"], { price: 1 }],
  [["Dish|Half|Full", "Dal|110|190"], ["Half", "Full"], { price: 1 }],
  [["Tile|Purchase Rate/Box|Rate/Sqft|Rate/Box", "Ivory|480|42|651"], ["Rate/Box"], { cost: 1, price: 3 }],
  [["Item|Price (GST extra)|Price (with GST)", "Lux|100|118"], ["Price (with GST)", "Price (GST extra)"], { price: 2 }],
  [["Item|Cost|Customer|Shop|Last Cost", "Lux|30|36|31|30", "Dove|40|44|41|40"], ["Customer"], { cost: 1, price: 2 }],
  [["Item|WSP|Selling|MRP", "Shirt|640|999|1299"], ["Selling"], { wholesale: 1, price: 2, mrp: 3 }],
  [["Item|Cost|MOP|MRP", "Glass|12|99|199"], ["MOP"], { cost: 1, price: 2, mrp: 3 }],
  [["Item|Opening|Received|Weekly Need|Closing", "Lux|10|20|5|25"], []],
  [["Item|Purchase Price|Weekly Need|Stock", "Lux|30|5|40"], []],
  [["Item|Cost|MRP|Rack|Stock", "Dolo|24|30|5|40"], ["MRP"], { cost: 1, price: 2, mrp: 2, stock: 4 }],
])("asks which is the sale price where none is read, but other figures may be it: %j", (lines, columns, first) => {
  const grid = lines.map((line) => line.split("|"));
  const { map } = detectHeader(grid, "items");
  const [question] = columnQuestions(grid, 0, { ...map, name: 0 }, "items");
  const answers = question?.answers.map(({ label }) => label) ?? [];
  expect(answers.slice(0, columns.length)).toEqual(columns.map((column) => `“${column}”`));
  expect(question?.answers[0].map).toEqual(first && { name: 0, ...first });
});

it("asks whether the pieces beside cases are all of the stock, unless they are so many for each case", () => {
  expect(ask("items", ["Item|Units/Case|Cases|Pcs|Sale Price", "Maggi|96|4|31|14"])).toEqual([
    [
      "Is “Pcs” all of the stock?",
      ["Yes, all of it", { stock: 3, price: 4 }],
      ["No, “Cases” comes on top", { price: 4 }],
    ],
  ]);
  expect(ask("items", ["Item|Stock (Case)|Stock (Pcs)|Sale Price", "Maggi|4|31|14"])).toHaveLength(1);
  expect(ask("items", ["Item|Cases|Pcs|Sale Price", "Maggi|4|384|14", "Lays|0|12|10"])).toEqual([]);
  expect(ask("items", ["Item|Case|Total Stock|Sale Price", "Maggi|96|40|14"])).toEqual([]);
});

it.each<[ImportKind, string[]]>([
  ["items", ["Item|Qty|Price", "Tea|250 gm|140/kg"]],
  ["items", ["Item|Qty|Price", "Gold chain|12.54 gm|7200"]],
  ["parties", ["Name|Mobile|Pin|Credit Limit|Discount|Balance in lakhs", "Sri|9800000147|411001|500|5|2"]],
  ["parties", ["Sales Register", "Party|GSTIN|Gross", "Sri||500"]],
  ["parties", ["Sales Register", "Party|Old Balance|Gross", "Sri|100|500"]],
  ["parties", ["Name|Due|0-30|31-60", "Sri|500|400|100"]],
  ["parties", ["Name|Due|April|May", "Sri|500|400|100"]],
  ["parties", ["Name|Due|Paid|Total", "Sri|500|200|700"]],
  ["parties", ["Name|Balance|Available|Limit", "Sri|500|200|700"]],
  ["parties", ["Name|Advance|Net Payable", "Sri|100|400"]],
  ["parties", ["Name|Total|Due|Paid", "Sri|700|500|200", "Om|300|300|"]],
  ["parties", ["Name|Old|Sales|Credit Note|Received|Advance|Balance", "Sri|100|900|50|200|150|600"]],
  ["parties", ["Name|Balance", "Sri|500", "Om|-300"]],
  ["parties", ["Name|Postcode", "Sri|395002", "Om|395007"]],
  ["parties", ["Name|Total Spent", "Sri|18240", "Om|460"]],
  ["parties", ["Name|Open Invoices", "Sri|3", "Om|5"]],
  ["suppliers", ["Name|Balance", "VRL|500", "Kesar|-300"]],
  ["suppliers", ["Vendor|Due Date|Past Due|Amount|Open Balance", "VRL|1-12-26|29|900|500"]],
  ["items", ["Item|Amount", "Lux|500"]],
  ["items", ["Item|Rate", "Lux|33"]],
  ["items", ["Item|Qty|Price", "Lux|14|33"]],
  ["items", ["Item|Qty|Cost|Rate", "Lux|14|30|33"]],
  ["items", ["Item|Qty|Rate|Value", "Lux|14|30|420"]],
  ["items", ["Item|Qty|Dealer Price|Value", "Fan|4|900|3600"]],
  ["items", ["Item|Cost|Dealer Price|Sale Price", "Fan|850|900|990"]],
  ["items", ["Item|Cost|Retailer Rate|MRP", "Lux|27|30|35"]],
  ["items", ["Item|Rate|GST %|Total", "Lux|30|18|35.40"]],
  ["items", ["Item|List|Disc %|Sale Rate", "Lux|40|10|36"]],
])("asks nothing in a list of %s with %j", (kind, lines) => {
  expect(ask(kind, lines)).toEqual([]);
});

it("takes what the user calls his cost for it, and asks no second time", () => {
  const grid = ["Item|List Price|Disc %|Net Rate to Dealer", "Fan|900|20|720"].map((line) => line.split("|"));
  const [{ answers }, ...others] = columnQuestions(grid, 0, detectHeader(grid, "items").map, "items");
  const { map } = answers.find(({ label }) => label === "None: we pay “Net Rate to Dealer”")!;
  const left = columnQuestions(grid, 0, map, "items").filter(({ about }) => about !== "prices");
  expect([others, map.cost, left]).toEqual([[], 3, []]);
});
