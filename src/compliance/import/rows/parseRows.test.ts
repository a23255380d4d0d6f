import { describe, expect, it } from "vitest";
import { readGrid } from "@/documents/sheets/readGrid";
import { parseNum } from "@/documents/sheets/values";
import type { ImportKind } from "../columns/fields";
import { detectHeader, matchColumns } from "../columns/matchColumns";
import { gstRateIn, normName, normPhone, parseBillDate, parseGstRate } from "./cells";
import { doubtfulDate } from "./cells";
import { parseRows } from "./parseRows";

describe("a cell", () => {
  const DAY = "2026-10-05";
  it.each<[string, (text: string) => unknown, Record<string, unknown>]>([
    [
      "an amount",
      (text) => parseNum(text).n,
      {
        "12,500.00 Cr": -12500,
        "5,000 Dr.": 5000,
        "(1,200)": -1200,
        "(-)1200": -1200,
        "(-)5 cr": 5,
        "₹ 1,23,456.50": 123456.5,
        "Rs. .5": 0.5,
        "5 %": 5,
        "12,50": 12.5,
        "-1.250,5 kg": -1250.5,
        "12,50,000": 1250000,
        "0 Cr": 0,
        "-": undefined,
        "1,500/- Cr": -1500,
        "1e3": undefined,
        "40.00/Kgs": 40,
        "1.5 lakh": undefined,
        "1.5 लाख": undefined,
        "45/किलो": 45,
      },
    ],
    [
      "a unit",
      (text) => parseNum(text).unit,
      {
        "120 Nos.": "pcs",
        "2.5Kgs": "kg",
        "४० किलो": "kg",
        "3 Peti": "case",
        "20 Bags (500 Kgs)": "bag",
        "4 Tin": undefined,
        "1 constructor": undefined,
      },
    ],
    [
      "a phone",
      normPhone,
      {
        "+91 98765 43210": "9876543210",
        "0091 9876543210": "9876543210",
        "098765 43210": "9876543210",
        "9198765432": "9198765432",
        "011-23456789": "01123456789",
        "0836-2251190": "08362251190",
        "(080) 25671234": "08025671234",
        "+91 80 25671234": "08025671234",
        "+91-9876-543210": "9876543210",
        "0091 98765 43210": "9876543210",
        "98765.43210": "9876543210",
        "98765 43210 / 91234 56789": "9876543210",
        "12345": "",
      },
    ],
    [
      "a name",
      normName,
      {
        "Sri  Traders.": "sritraders",
        "Oil 1.5 L": "oil1.5l",
        "OIL 1.5 Ltr.": "oil1.5l",
        "Pipe 1/2, M/s": "pipe1/2ms",
        "चावल 5kg": "चावल5kg",
        "चीनी (५.५)": "चीनी५.५",
      },
    ],
    [
      "a GST rate",
      parseGstRate,
      {
        "IGST 18%": 18,
        "0.18": 18,
        "0.25": 0.25,
        "Nil rated": 0,
        "Tax free": 0,
        "Non-GST": 0,
        "2.5+2.5": 5,
        "2.5": undefined,
        "": undefined,
      },
    ],
    [
      "a GST rate among other words",
      gstRateIn,
      {
        GST_18: 18,
        "GST on Sales 5%": 5,
        "Less 40%. GST 5% extra.": 5,
        "5% GST": 5,
        "CGST 9%": undefined,
        "GST No. 05AABCU9603R1ZM": undefined,
        "5% off": undefined,
      },
    ],
    [
      "a date",
      parseBillDate,
      {
        "05-10-2026": DAY,
        "5/10/26": DAY,
        "5 Oct, 2026": DAY,
        "05-October-2026": DAY,
        "2026-10-05 00:00:00": DAY,
        "46300.75": DAY,
        "29.2.24": "2024-02-29",
        "31-02-2026": undefined,
        "5 Okt 26": undefined,
        "20000": undefined,
      },
    ],
  ])("is read as %s", (_, read, cases) => {
    expect(Object.fromEntries(Object.keys(cases).map((text) => [text, read(text)]))).toStrictEqual(cases);
  });
});

function parse(kind: ImportKind, ...lines: string[]) {
  const grid = lines.map((line) => line.split("|"));
  const { recs, rows, errors, warnings } = parseRows(grid, 0, matchColumns(grid[0], kind), kind, "2026-12-26");
  const said = (notes: typeof errors) => notes.map(({ row, msg }) => `${row}: ${msg}`);
  return { recs, rows, errors: said(errors), warnings: said(warnings) };
}

it("reads items, and says what it assumed or left out", () => {
  expect(
    parse(
      "items",
      "Item|Qty|Value|Rate|GST|HSN",
      "Dal|3 Bori|1000||2.5|1905.00",
      "",
      "Salt|lots|50",
      "Oil|-||(5)",
      "|7",
      "Grand Total|10",
    ),
  ).toEqual({
    recs: [
      {
        name: "Dal",
        price: 333.33,
        cost: 333.33,
        stock: 3,
        given: { cost: 333.33, stock: 3 },
        unit: "bag",
        countedIn: "bag",
        hsn: "1905",
      },
      { name: "Salt", price: 0, cost: 0, stock: 0, given: {} },
    ],
    rows: [2, 4],
    errors: ["5: Negative price"],
    warnings: [
      "2: No sale price, used purchase price",
      '2: GST "2.5" not understood',
      '4: Stock qty "lots" not understood',
      "4: No price",
      "6: No name, skipped",
    ],
  });
});

it("reads the figures of a list in Indian digits, and leaves its names as they are", () => {
  expect(parse("items", "Item|Qty|Rate|GST|HSN", "चीनी ५ किलो|१,२००.५ किलो|₹ ४५.५०|१८%|१७०१", "|७")).toMatchObject({
    recs: [{ name: "चीनी ५ किलो", stock: 1200.5, unit: "kg", price: 45.5, gstRate: 18, hsn: "1701" }],
    warnings: ["3: No name, skipped"],
  });
  expect(parse("bills", "Party|Mobile|Date|Total", "રમેશ|૯૮૦૦૦ ૦૦૧૪૭|૦૫-૧૦-૨૦૨૬|૫૦૦").recs).toMatchObject([
    { party: "રમેશ", phone: "9800000147", date: "2026-10-05", amount: 500 },
  ]);
});

const OTHER_UNIT = "2: A price is for another unit than the stock, left out";
it.each<[string, string, object, string[]]>([
  ["Item|Stock (Kg)|Cost/Kg|Sale Rate per kg", "Dal|12|90|95", { unit: "kg", cost: 90, price: 95 }, []],
  [
    "Item|Qty|Cost|Sale Price",
    "Jeera|750 gm|290/kg|360 per kg",
    { unit: "g", cost: 0, price: 0 },
    [OTHER_UNIT, OTHER_UNIT],
  ],
  ["Item|Qty|Unit|Price|Per", "Screw|4000|pcs|65|100 pcs", { unit: "pcs", price: 0 }, [OTHER_UNIT]],
  ["Item|Stock in Boxes|Purchase Rate / Sq.ft", "Tile|85|38", { unit: "box", cost: 0 }, [OTHER_UNIT]],
  ["Item|Total Pcs|Cost per item|Sale Price/Unit", "Lux|85|38|40", { unit: undefined, cost: 38, price: 40 }, []],
  ["Item|Qty|Cost per unit|Sale Price/Unit", "Dal|85 kg|38|40", { unit: "kg", cost: 38, price: 40 }, []],
  ["Item|Unit|Qty|Rate", "Jeera|Kg|500 gm|360", { unit: "g", stock: 500, price: 0 }, [OTHER_UNIT]],
  [
    "Item|Unit|Qty|Sale Rate/Coil",
    "Wire|Coil|20|120",
    { stock: 20, price: 120 },
    ['2: Unit "Coil" not understood, left out'],
  ],
  ["Item|Qty|Cost|Rate / Bhav", "Dal|5 kg|80|90", { unit: "kg", cost: 80, price: 90 }, []],
  ["Item|Rate/Case|Rate/Pc", "Frooti|344|8.6", { price: 8.6 }, []],
  ["Item|Unit|Rate|Per", "Screw|pcs|92|Gross", { unit: "pcs", price: 0 }, [OTHER_UNIT]],
  ["Item|Purchase Rate/Bag|Sale Rate/Kg", "Sugar|2050|45", { unit: "kg", price: 45, cost: 0 }, [OTHER_UNIT]],
  [
    "Item|Unit|Rate",
    "Tea|500 gm|260",
    { name: "Tea 500 gm", unit: undefined, price: 260 },
    ['2: "500 gm" taken for the size of a pack, written behind the name'],
  ],
  [
    "Item|Qty|Cost|MRP|Wholesale|Price",
    "Romper|3|172.10000000000002|250.00000000000003|199.99999999999997|0.125",
    { cost: 172.1, mrp: 250, wholesale: 200, price: 0.125 },
    [],
  ],
  ["Item|Qty|Value", "Lux|5|0", { given: { stock: 5 } }, []],
  ["Item|Qty|Value", "Freight||3100", { stock: 0, cost: 0 }, ["2: A value without a quantity, left out"]],
])("takes no price for another unit, and no value without a quantity: %s, %s", (heading, row, item, notes) => {
  const { recs, warnings } = parse("items", heading, row);
  expect([recs, warnings.filter((note) => !/price, used|No price/.test(note))]).toEqual([
    [expect.objectContaining(item)],
    notes,
  ]);
});

it.each([
  ["12 Tin|", "Tin"],
  ["12|Box of 10 Pcs", "Box of 10 Pcs"],
])("says that it does not know the unit of %s", (cells, unit) => {
  expect(parse("items", "Item|Qty|Unit|Rate", `Ghee|${cells}|500`)).toMatchObject({
    recs: [{ stock: 12, unit: undefined }],
    warnings: [`2: Unit "${unit}" not understood, left out`],
  });
});

it("knows a unit that is written twice, as the GST portal and some programs do", () => {
  const rows = ["Dal|KGS-KILOGRAMS", "Rice|Kilograms (Kg)", "Oil|(Ltr)", "Ghee|Half-Kg"];
  expect(parse("items", "Item|Unit", ...rows).recs).toMatchObject(
    ["kg", "kg", "l", undefined].map((unit) => ({ unit })),
  );
});

it("reads a stock as the spreadsheet shows it, without the dust of its formula", () => {
  expect(parse("items", "Item|Qty", "Dal|12.299999999999999").recs).toMatchObject([{ stock: 12.3 }]);
});

it.each<[ImportKind, string, number | undefined, string?]>([
  ["parties", "1,200.506||", 1200.51],
  ["parties", "|500|200", 300],
  ["parties", "12,500 Cr||", -12500],
  ["parties", "Adv. 500||", -500],
  ["parties", "CLEAR||", 0],
  ["parties", "300 dena hai||", -300],
  ["parties", "5 hundred||", undefined, 'Balance (udhar) "5 hundred" not understood'],
  ["parties", "99999999999999999||", undefined, 'Balance (udhar) "99999999999999999" not understood'],
  ["suppliers", "900||", 900],
  ["suppliers", "12,500 Cr||", 12500],
  ["suppliers", "|0|40000", 40000],
  ["suppliers", "5,000 Dr||", -5000],
  ["suppliers", "5,000.00 Db||", -5000],
  ["suppliers", "||n/a", undefined, 'Credit "n/a" not understood'],
])("finds what is owed in a list of %s with balance|debit|credit %s", (kind, cells, balance, note) => {
  const { recs, warnings } = parse(kind, "Name|Balance|Debit|Credit", `Sri|${cells}`);
  expect({ recs, warnings }).toEqual({ recs: [{ name: "Sri", balance }], warnings: note ? [`2: ${note}`] : [] });
});

it("reads who owes from the words beside the dues, and leaves out those whose words it does not know", () => {
  const lines = ["VRL|500|dena hai", "Sri|300|dena hai", "Om|70|advance diya hai", "Devi|20|hisaab baad me"];
  const grid = ["Supplier|Balance|Status", ...lines].map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, "suppliers");
  const { recs, warnings } = parseRows(grid, headerRow, map, "suppliers", "2026-12-26");
  expect(recs.map((one) => "balance" in one && one.balance)).toEqual([500, 300, -70, undefined]);
  expect(warnings).toEqual([
    { row: 5, msg: 'Balance (payable) "20 hisaab baad me" not understood', lost: true, name: "Devi" },
  ]);
});

it("puts an address together from its columns", () => {
  const rows = [
    "A|12 MG Road|Camp|Near Temple|Pune|Maharashtra|411001",
    "B|Market Yard, Pune||||Maharashtra|",
    "C||||Satara||",
    "D|Shop 4|Main Road|Nashik|Nashik||",
    "E|Camp Road|-||Indore|MP|",
  ];
  const { recs } = parse("parties", "Name|Address 1|Address 2|Address 3|City|State|Pincode", ...rows);
  expect(recs.map((party) => "address" in party && party.address)).toEqual([
    "12 MG Road, Camp, Near Temple, Pune, Maharashtra, 411001",
    "Market Yard, Pune, Maharashtra",
    "Satara",
    "Shop 4, Main Road, Nashik",
    "Camp Road, Indore, MP",
  ]);
});

it("leaves out a party's phone and GSTIN that cannot be right", () => {
  expect(parse("parties", "Name|Mobile|GSTIN", "A|12345|27AAB", "B|98000 00147|27aabpr 0000b1zn")).toMatchObject({
    recs: [
      { phone: undefined, gstin: undefined },
      { phone: "9800000147", gstin: "27AABPR0000B1ZN" },
    ],
    warnings: ["2: Phone not 10 digits, left out", "2: GSTIN looks wrong, left out"],
  });
});

it("takes credit days from words, and names those that are no number of days", () => {
  const lines = ["A|15", "B|Net 30", "C|Within 45 days", "D|Advance", "E|1 month", "F|7-10 days"];
  const { recs, warnings } = parse("parties", "Name|Credit Days", ...lines);
  expect(recs).toMatchObject([15, 30, 45, undefined, undefined, undefined].map((creditDays) => ({ creditDays })));
  expect(warnings).toEqual(['6: Credit days "1 month" not understood', '7: Credit days "7-10 days" not understood']);
});

it("takes a figure for credit days only where the column beside it does not say months", () => {
  const { recs, warnings } = parse(
    "parties",
    "Name|Credit Period|Credit Period Unit",
    "A|15.00|Days",
    "B|1|Months",
    "C||Days",
  );
  expect(recs).toMatchObject([15, undefined, undefined].map((creditDays) => ({ creditDays })));
  expect(warnings).toEqual(['3: Credit days "1 Months" not understood']);
});

it.each([
  ["First Name|Last Name|Balance", ["Sri|Rao|50", "|Blue Bird Hostel|70"], ["Sri Rao", "Blue Bird Hostel"]],
  ["Business Name|First Name|Last Name|Balance", ["Om Stores|Om||50", "|Asha|Rao|70"], ["Om Stores", "Asha Rao"]],
])("takes whatever part of a name each contact has, below %s", (heading, lines, names) => {
  const { recs, warnings } = parse("parties", heading, ...lines);
  expect(recs).toMatchObject([
    { name: names[0], balance: 50 },
    { name: names[1], balance: 70 },
  ]);
  expect(warnings).toEqual([]);
});

it("takes the first mobile of both phones, and puts the last name behind the first", () => {
  const lines = ["Asha|Rao|9800000147|9800000258", "Asha|Jain|0832-2456789|9800000369", "Om||98000|12345"];
  expect(parse("parties", "First Name|Last Name|Phone 1|Phone 2", ...lines)).toMatchObject({
    recs: [
      { name: "Asha Rao", phone: "9800000147" },
      { name: "Asha Jain", phone: "9800000369" },
      { name: "Om", phone: undefined },
    ],
    warnings: ["4: Phone not 10 digits, left out"],
  });
});

it.each<[ImportKind, string, string[]]>([
  ["parties", "Name|Mobile|GSTIN|Balance", ["Total|9800000147||500", "Opening Balance||27AABPR0000B1ZN|"]],
  ["items", "Item|Unit|HSN|Qty|Rate", ["Total|pcs||12|95", "sub total||3306||95"]],
])("takes %s called like a total line for what they are, and total lines for nothing", (kind, heading, own) => {
  const lines = ["Total|||900|95", "Grand Total|-|0|12|", "Opening Balance||||"];
  const { recs, rows, warnings } = parse(kind, heading, ...own, ...lines);
  expect(recs.map(({ name }: { name?: string }) => name)).toEqual(own.map((line) => line.split("|")[0]));
  expect([rows, warnings]).toEqual([[2, 3], ['4: "Total" taken for the sum of the list, skipped']]);
});

it.each<[string, string, string[], boolean]>([
  ["less stock than a row above, within the list", "Item|Qty|Rate", ["Dal|40|120", "Total|12|95", "Oil|5|90"], true],
  ["only a price", "Item|Qty|Rate", ["Dal|40|120", "Total||95", "Oil|5|90"], true],
  ["another one as its sum", "Item|Qty|Rate", ["Dal|40|120", "Total|3|95", "Oil|5|90", "Total|48|"], true],
  ["the sum and an average", "Item|Qty|Rate", ["Dal|40|120", "Oil|5|90", "Total|45|105", "Salt|5|9"], false],
  ["the number of items, at the foot", "Item|Qty|Rate", ["Dal|40|120", "Total|1|", "Grand Total|40|"], false],
  [
    "the sum of its own group",
    "Item|Qty|Rate",
    ["Dal|40|9", "Total|40|", "Oil|5|9", "Total|5|", "Salt|5|9", "Total|5|"],
    false,
  ],
  ["a sum with an advance", "Item|Qty|Rate", ["Dal|40|9", "Oil|-30|9", "Total|10|", "Salt|5|9"], false],
])("takes or names a row called Total that has %s", (_, heading, lines, isItem) => {
  const { recs, warnings } = parse("items", heading, ...lines);
  expect(recs.some(({ name }: { name?: string }) => name === "Total")).toBe(isItem);
  const sums = lines.filter((line) => line.startsWith("Total")).length - Number(isItem);
  expect(warnings.filter((note) => note.includes('"Total" taken for the sum'))).toHaveLength(sums);
});

it("leaves out what may be a sum where the user says so, and names it", () => {
  const grid = ["Name|Balance", "Pune Line|9540", "Sri|6500", "Kesar|3040"].map((line) => line.split("|"));
  const { recs, warnings } = parseRows(grid, 0, { name: 0, balance: 1 }, "parties", "2026-12-26", {
    leavesDoubtful: true,
  });
  expect(recs).toMatchObject([{ name: "Sri" }, { name: "Kesar" }]);
  expect(warnings).toEqual([{ row: 2, msg: '"Pune Line" is no part of the list, skipped' }]);
});

it("reads “Nil” as nothing, and a side in front of its amount", () => {
  expect(parse("items", "Item|Stock|Rate", "Lux|Nil|33")).toMatchObject({
    recs: [{ given: { stock: 0 } }],
    warnings: [],
  });
  expect(parse("parties", "Name|Balance", "Sri|Dr. 500.00", "Om|Cr 300").recs).toMatchObject([
    { balance: 500 },
    { balance: -300 },
  ]);
});

it("says what it takes for a heading, where that is no word for one", () => {
  const grid = [["Sri"], ["Om"]];
  const { recs, remarks } = parseRows(grid, 0, { name: 0 }, "parties", "2026-12-26");
  expect(recs).toMatchObject([{ name: "Om" }]);
  expect(remarks).toEqual([
    '"Sri" is taken for a heading. If it belongs to the list, add a heading above it in the file.',
  ]);
});

it("reads unpaid bills", () => {
  expect(
    parse(
      "bills",
      "Party|Mobile|Bill no|Date|Total|Paid",
      "A|12345|17.0|31-02-2026|100|15",
      "B||||0",
      "C|||5/10/26|50|half",
      "D||On Account||70 Cr",
      "E|||||40",
      "F|||3/11/2052|20",
      "G||||33|50",
      "H||||47|47",
    ),
  ).toEqual({
    recs: [
      { party: "A", billNo: "17", date: "2026-12-26", amount: 100, paid: 15 },
      { party: "C", date: "2026-10-05", amount: 50 },
      { party: "F", date: "2026-12-26", amount: 20 },
    ],
    rows: [2, 4, 7],
    errors: [
      "3: No pending amount",
      "5: Advance / credit balance left out",
      "6: Advance / credit balance left out",
      "8: Advance / credit balance left out",
    ],
    warnings: [
      '2: Date "31-02-2026" not understood, used today',
      '4: Already paid "half" not understood',
      '7: Date "3/11/2052" is still to come, used today',
      "9: Nothing left to pay, skipped",
    ],
  });
});

it("takes a paid bill of a register for no error", () => {
  expect(parse("bills", "Party|Invoice Amount|Balance Due", "Sri|500|0", "Om|300|100", "Tara||0")).toMatchObject({
    recs: [{ party: "Om", amount: 100 }],
    errors: ["4: No pending amount"],
    warnings: ["2: Nothing left to pay, skipped"],
  });
});

it.each([
  ["the month first, where a day is no month", "11/19/2026", ["2026-10-05", "2026-11-19"]],
  ["the day first", "19/11/2026", ["2026-05-10", "2026-11-19"]],
])("reads bill dates with %s", (_, second, dates) => {
  const { recs } = parse("bills", "Party|Date|Amount", "A|10/05/2026|100", `B|${second}|50`);
  expect(recs).toMatchObject(dates.map((date) => ({ date })));
});

it("knows the year of days without one: a bill was written before today, and is due after that", () => {
  const { recs, warnings } = parse("bills", "Party|Date|Due Date|Amount", "A|12-Jun|5 Jan|100", "B|28 Dec.||50");
  expect(recs).toMatchObject([{ date: "2026-06-12", dueDate: "2027-01-05" }, { date: "2025-12-28" }]);
  expect(warnings).toEqual([]);
});

it("reads when a bill is due from its credit days, where no date says it", () => {
  const rows = ["A|5-10-2026|45||100", "B|5-10-2026|45|9-10-2026|50", "C||45||20", "D|5-10-2026|1 month||10"];
  const { recs, warnings } = parse("bills", "Party|Date|Credit Days|Due Date|Amount", ...rows);
  expect(recs.map((bill) => "dueDate" in bill && bill.dueDate)).toEqual([
    "2026-11-19",
    "2026-10-09",
    undefined,
    undefined,
  ]);
  expect(warnings).toEqual(['5: Credit days "1 month" not understood']);
});

it("puts rupees and paise together that have a column each", () => {
  expect(parse("parties", "Name|Balance|Ps", "Sri|1,500|5", "Om|300|50", "Tara|40|").recs).toMatchObject(
    [1500.05, 300.5, 40].map((balance) => ({ balance })),
  );
});

it("asks for the dates of bills where a spreadsheet may have taken days for months", () => {
  const grid = ["Party|Date|Amount", "A|2026-03-04|100", "B|25/04/2026|50"].map((line) => line.split("|"));
  const read = (hasExchangedDates: boolean) =>
    parseRows(grid, 0, matchColumns(grid[0], "bills"), "bills", "2026-12-26", { hasExchangedDates });
  expect(read(false)).toMatchObject({
    doubtfulDate: ["2026-03-04", "2026-04-03"],
    recs: [{ date: "2026-03-04" }, { date: "2026-04-25" }],
  });
  expect(read(true).recs).toMatchObject([{ date: "2026-04-03" }, { date: "2026-04-25" }]);
});

it.each([
  ["fees of the 5th of each month", ["2026-10-05", "2026-11-05", "2026-12-05"], undefined],
  ["bills of the 9th to the 11th of December", ["2026-09-12", "2026-10-12"], ["2026-09-12", "2026-12-09"]],
])("tells exchanged dates from %s", (_, dates, doubt) => {
  expect(doubtfulDate(dates, "2026-12-26")).toEqual(doubt);
});

it.each<[ImportKind, string, string, object | undefined]>([
  ["bills", "Party,Amount,Phone", "Sri,1,00,000.50,", { amount: 100000.5 }],
  ["bills", "Party,Bill no,Amount", "Sri,17,200,500", { billNo: "17", amount: 200500 }],
  ["parties", "Name,Debit,Credit", "Sri,₹ 15,000,(2,500)", { balance: 17500 }],
  ["items", "Item,Qty,Rate,Unit", "Dal,10,100,000,kg", { stock: 10, price: 100000, unit: "kg" }],
  ["items", "Item,Qty,Rate", 'Dal,"1,200",50,', { stock: 1200, price: 50 }],
  ["items", "Item,Qty,Rate", '"Dal","12","500","new"', { stock: 12, price: 500 }],
  ["bills", "Party,Amount,Phone", "Sri,1,200,", { amount: 1200 }],
  // These can be read in two ways, or in none.
  ["items", "Item,Qty,Rate", "Dal,5,100,250", undefined],
  ["items", "Item,Qty,Rate", "Dal,12,500,new", undefined],
  ["bills", "Party,Amount,Bill no", "Sri,1,200,", undefined],
])("puts an amount together that was cut at its commas, in %s with %s: %s", (kind, heading, row, record) => {
  const { grid, cutRows } = readGrid(new TextEncoder().encode(`${heading}\n${row}`), "list.csv");
  const { recs, errors } = parseRows(grid, 0, matchColumns(grid[0], kind), kind, "2026-12-26", { cutRows });
  expect(recs).toMatchObject(record ? [record] : []);
  const msg = "More cells than the heading. Write amounts without commas";
  expect(errors).toEqual(record ? [] : [{ row: 2, msg, name: row.split(",")[0], lost: true }]);
});

const DOUBT = '2: "12,500" read as two amounts. If it is one, write it without commas';
const refused = (amount: string) => `2: "${amount}" can be one amount or two. Write amounts without commas`;
it.each<[ImportKind, string, string[], object[], string[]]>([
  ["bills", "Party,Amount,Phone", ["Sri,1,200"], [{ amount: 1200 }], []],
  ["items", "Item,Qty,Rate,Unit", ["Dal,1,200,1,500"], [{ stock: 1200, price: 1500 }], []],
  ["items", "Item,Qty,Rate", ["Dal,12,500", "Oil,1,200,90"], [{ stock: 12, price: 500 }, {}], []],
  ["parties", "Name,Balance,Address,Phone", ["Sri,1,200"], [], [refused("1,200")]],
  ["items", "Item,Qty,Rate,Unit", ["Dal,12,500"], [{ stock: 12, price: 500 }], [DOUBT]],
  [
    "items",
    "Item,Qty,Rate,Unit",
    ["Dal,12,500", "Oil,1,200,90,kg", "Grand Total,13,700"],
    [{ stock: 1200, price: 90 }],
    [refused("12,500")],
  ],
])("reads a row of %s that leaves out its last cells, or names it: %s, %j", (kind, heading, lines, recs, notes) => {
  const { grid, cutRows } = readGrid(new TextEncoder().encode([heading, ...lines].join("\n")), "list.csv");
  const parsed = parseRows(grid, 0, matchColumns(grid[0], kind), kind, "2026-12-26", { cutRows });
  expect(parsed.recs).toMatchObject(recs);
  expect([...parsed.errors, ...parsed.warnings].map(({ row, msg }) => `${row}: ${msg}`)).toEqual(notes);
});
