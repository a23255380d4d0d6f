import { expect, it } from "vitest";
import { readGrid } from "@/documents/sheets/readGrid";
import type { ImportKind } from "./columns/fields";
import { detectHeader } from "./columns/matchColumns";
import { parseRows } from "./rows/parseRows";

/** The records of a list in short, what is said of its totals, and the rows that the user is asked about. */
function read(kind: ImportKind, rows: string) {
  const lines = rows.trim().replace(/^ +/gm, "").replaceAll("|", "\t");
  const { grid } = readGrid(new TextEncoder().encode(lines), "list.txt");
  const { headerRow, map } = detectHeader(grid, kind);
  const parsed = parseRows(grid, headerRow, map, kind, "2026-12-26");
  const records =
    parsed.kind === "items"
      ? parsed.recs.map(({ name, stock, cost, price }) => `${name}: ${stock} at ${cost}, sold at ${price}`)
      : parsed.recs.map((one) => ("party" in one ? `${one.party}: ${one.amount}` : `${one.name}: ${one.balance}`));
  const { sums, titles, bare, remarks, doubtful } = parsed;
  return { records, sums, titles, bare, remarks, doubtful };
}

it.each<[string, ImportKind, string, string[], string?, string[]?]>([
  [
    "a stock summary with groups in groups, one of a single item, whose quantities have no sum",
    "items",
    `Particulars|Closing Balance
     |Quantity|Rate|Value
     Primary|||5000
     Food|||3000
     Dal|10 kg|100|1000
     Oil|5 l|400|2000
     Care|100 pcs|20|2000
     Lux|100 pcs|20|2000
     Grand Total|||5000`,
    ["Dal: 10 at 100, sold at 100", "Oil: 5 at 400, sold at 400", "Lux: 100 at 20, sold at 20"],
  ],
  [
    "customers below the sums of their lines, one of whom has paid in advance",
    "parties",
    `Particulars|Closing Balance
     Pune Line|9,500 Dr
     Sri|12,500 Dr
     Kesar|3,000 Cr
     Mumbai Line|500 Dr
     Om|500 Dr
     GRAND TOTAL :|10,000 Dr`,
    ["Sri: 12500", "Kesar: -3000", "Om: 500"],
  ],
  [
    "the same without a total at the foot",
    "suppliers",
    `Particulars|Debit|Credit
     Sundry Creditors||900
     Mills||700
     Latur Mills||400
     Akash Mills||300
     VRL||200`,
    ["Latur Mills: 400", "Akash Mills: 300", "VRL: 200"],
  ],
  [
    "no dollars as rupees where their column says so",
    "parties",
    `Name|Currency|Balance
     Dubai LLC|USD|3000
     Cochin|INR|88,400`,
    ["Dubai LLC: undefined", "Cochin: 88400"],
  ],
  [
    "no dollars as rupees where their heading says so, but the rupees beside them",
    "bills",
    `Party|Bill No|Currency|Amount (USD)|Balance (INR)
     Dubai LLC|E7|USD|3000|250000
     Cochin|D5|INR||88,400`,
    ["Dubai LLC: 250000", "Cochin: 88400"],
  ],
  [
    "the sums of groups below their rows, and names that only hold the word",
    "items",
    `Item|Qty|Amount
     Colgate Total|10|100
     Lux|20|300
     Soaps Total|30|400
     Total Gas|7|700
     Net Total|37|1100`,
    ["Colgate Total: 10 at 10, sold at 10", "Lux: 20 at 15, sold at 15", "Total Gas: 7 at 100, sold at 100"],
  ],
  [
    "what ends a list and may be its totals",
    "parties",
    `Name|Balance
     Sri|500
     Total Gas|300
     Om|900
     Total Receivable|1700
     Total Payable|4000`,
    ["Sri: 500", "Total Gas: 300", "Om: 900", "Total Receivable: 1700", "Total Payable: 4000"],
    undefined,
    ["Total Receivable", "Total Payable"],
  ],
  [
    "what stands below its total",
    "parties",
    `Name|Balance
     Sri|500
     Om|900
     Total|1400
     Less: received today|200
     Net balance|1200
     Prepared by|Ramesh`,
    ["Sri: 500", "Om: 900", "Less: received today: 200", "Net balance: 1200"],
    undefined,
    ["Less: received today", "Net balance"],
  ],
  [
    "the same where another total adds it up",
    "parties",
    `Name|Balance
     Sri|500
     Om|900
     Total|1400

     Cash in hand|200
     Grand Total|1600`,
    ["Sri: 500", "Om: 900", "Cash in hand: 200"],
    undefined,
    ["Cash in hand"],
  ],
  [
    "a sum of so many that it needs no known name, and a remark below",
    "parties",
    `Naam|Baaki
     Sri|2150
     Om|7850
     Kesar|3300
     Tara|4550
     Ram|900
     Asha|6150
     Mina|1950
     Jay|8050
     Jod|34900

     Minus means advance`,
    ["Sri: 2150", "Om: 7850", "Kesar: 3300", "Tara: 4550", "Ram: 900", "Asha: 6150", "Mina: 1950", "Jay: 8050"],
  ],
  [
    "two who owe the same",
    "parties",
    `Name|Fees Due
     Ira|500
     Om|500`,
    ["Ira: 500", "Om: 500"],
  ],
  [
    "a last customer whose name begins as that of a total",
    "parties",
    `Name|Balance
     Sri|500
     Om|300
     Total Solutions|900`,
    ["Sri: 500", "Om: 300", "Total Solutions: 900"],
  ],
  [
    "neighbours who owe the same, and one who owes what they do together",
    "parties",
    `Name|Balance
     Sri|500
     Om|500
     Kesar|1000
     Total Amount|2000`,
    ["Sri: 500", "Om: 500", "Kesar: 1000"],
  ],
  [
    "groups that could be others as well",
    "parties",
    `Name|Balance
     Sri|500
     Om|500
     Total|500`,
    ["Sri: 500", "Om: 500"],
    "Balance (udhar): the file's own total is ₹500, but its rows come to ₹1,000.",
  ],
  [
    "a total for each page, headings on each, and a line below",
    "parties",
    `Name|Balance
     Sri|100
     Om|200.50
     Page Total|300.50
     Name|Balance
     Kesar|50
     Page Total|50
     Grand Total|351
     Printed on 26-12-2026`,
    ["Sri: 100", "Om: 200.5", "Kesar: 50"],
  ],
  [
    "groups between a title and a sum of their own",
    "parties",
    `Party|Area|Opening|Sales|Receipt|Closing
     Pune
     Sri|Camp|100|500|300|300
     Om|Aundh|0|100|0|100
     Area Total||100|600|300|400
     Mumbai
     Kesar|Dadar|0|50|0|50
     Area Total||0|50|0|50
     Grand Total||100|650|300|450`,
    ["Sri: 300", "Om: 100", "Kesar: 50"],
  ],
  [
    "bills whose total has its name in another column, and does not come out",
    "bills",
    `Date|Ref No|Party|Pending Amount
     1-7-26|17|Sri|5000
     2-7-26|18|Om|1200 Cr
     |Total||5000`,
    ["Sri: 5000"],
    "Pending amount: the file's own total is ₹5,000, but its rows come to ₹3,800.",
  ],
  [
    "bills whose party is named only once",
    "bills",
    `Party|Bill No|Date|Balance
     Sri|21|5-10-26|12500
     |22|6-10-26|900
     Om|44|9-11-26|500
     Grand Total|||13900`,
    ["Sri: 12500", "Sri: 900", "Om: 500"],
  ],
  [
    "a total with a name of its own",
    "parties",
    `Name|Balance
     Sri|100
     Om|250
     Total Outstanding|350`,
    ["Sri: 100", "Om: 250", "Total Outstanding: 350"],
    undefined,
    ["Total Outstanding"],
  ],
  [
    "groups without a total, one of which has a single customer",
    "parties",
    `Name|Balance
     Pune Line|9540
     Sri|6500
     Kesar|3040
     Mumbai Line|870
     Om|870`,
    ["Pune Line: 9540", "Sri: 6500", "Kesar: 3040", "Mumbai Line: 870", "Om: 870"],
    undefined,
    ["Pune Line", "Mumbai Line"],
  ],
  [
    "groups in groups without a total, each with a single customer",
    "suppliers",
    `Name|Balance
     Mills|870
     Latur|870
     Akash Mills|870
     Transport|9540
     Pune|9540
     VRL|9540`,
    ["Mills: 870", "Latur: 870", "Akash Mills: 870", "Transport: 9540", "Pune: 9540", "VRL: 9540"],
    undefined,
    ["Mills", "Latur", "Transport", "Pune"],
  ],
  [
    "a fee that all owe",
    "parties",
    `Name|Balance
     Sri|500
     Om|500
     Kesar|500
     Tara|500`,
    ["Sri: 500", "Om: 500", "Kesar: 500", "Tara: 500"],
  ],
  [
    "titles below titles",
    "parties",
    `Name|Balance
     Maharashtra
     Pune Line
     Sri|6500
     Om|870
     Mumbai Line
     Ravi|40
     Kesar|900`,
    ["Sri: 6500", "Om: 870", "Ravi: 40", "Kesar: 900"],
  ],
  [
    "customers of such groups who owe nothing",
    "parties",
    `Name|Balance
     Pune Line|9540
     Sri|6500
     Tara
     Kesar|3040
     Mumbai Line|870
     Om|870`,
    ["Pune Line: 9540", "Sri: 6500", "Tara: undefined", "Kesar: 3040", "Mumbai Line: 870", "Om: 870"],
    undefined,
    ["Pune Line", "Mumbai Line"],
  ],
  [
    "customers who owe nothing, of whom one is the first",
    "parties",
    `Name|Balance
     Sri
     Om|1240
     Kesar|380
     Tara
     Ram
     Asha|2115`,
    ["Sri: undefined", "Om: 1240", "Kesar: 380", "Tara: undefined", "Ram: undefined", "Asha: 2115"],
  ],
  [
    "a fee that most owe, and one who owes it three times",
    "parties",
    `Name|Balance
     Sri|500
     Om|500
     Kesar|500
     Tara|500
     Ram|500
     Asha|500
     Mina|1000
     Jay|1500`,
    ["Sri: 500", "Om: 500", "Kesar: 500", "Tara: 500", "Ram: 500", "Asha: 500", "Mina: 1000", "Jay: 1500"],
  ],
  [
    "dues rounded to 50, of which one is by chance the sum of the next two",
    "parties",
    `Name|Balance
     Sri|2150
     Om|7850
     Kesar|3300
     Tara|4550
     Ram|900
     Asha|6150
     Mina|1950
     Jay|8050
     Ravi|5700
     Uma|2650
     Hari|9350
     Gita|1150`,
    ["Sri: 2150", "Om: 7850", "Kesar: 3300", "Tara: 4550", "Ram: 900", "Asha: 6150"].concat([
      "Mina: 1950",
      "Jay: 8050",
      "Ravi: 5700",
      "Uma: 2650",
      "Hari: 9350",
      "Gita: 1150",
    ]),
  ],
  [
    "neighbours who owe the same fee, or twice as much, as what they are",
    "parties",
    `Name|Balance
     Sri|12500
     Om|12500
     Kesar|25000
     Tara|12500
     Ram|12500
     Asha|12500`,
    ["Sri: 12500", "Om: 12500", "Kesar: 25000", "Tara: 12500", "Ram: 12500", "Asha: 12500"],
  ],
  [
    "a list that begins with a title, whose sums have no name",
    "items",
    `Item|Packing|Stock|Value
     CIPLA
     Asthalin|200 md|12|1560
     |||1560
     SUN
     Pantocid|15 t|25|2875
     |||2875`,
    ["Asthalin: 12 at 130, sold at 130", "Pantocid: 25 at 115, sold at 115"],
  ],
  [
    "headings on each page, between which a total could be one",
    "suppliers",
    `Outstanding Report
     #|Party|Opening Balance|Dr|Credit Amount|Closing
     1|Mills||25|4,019|3,994 Cr
     |Page Total||25|4,019|3,994 Cr
     #|Party|Opening Balance|Dr|Credit Amount|Closing
     2|VRL|500 Cr|||500 Cr`,
    ["Mills: 3994", "VRL: 500"],
  ],
  [
    "the opening stock first, and a value that is that of the closing stock",
    "items",
    `Item|Op. Stock|Purch|Sales|Cl. Stock|Value
     Lux|100|10|90|20|500
     Total|100|10|90|20|500`,
    ["Lux: 20 at 25, sold at 25"],
  ],
  [
    "two years, of which the last counts",
    "items",
    `Particulars|1-Apr-24 to 31-Mar-25|||1-Apr-25 to 31-Mar-26
     |Closing Balance|||Closing Balance
     |Quantity|Rate|Value|Quantity|Rate|Value
     Dal|10 kg|90|900|20 kg|100|2000`,
    ["Dal: 20 at 100, sold at 100"],
  ],
  [
    "two kinds of rate below one word",
    "items",
    `RATE LIST
     Item|Rate||Stock
     |Purchase|Sale|
     Lux|20|27|100`,
    ["Lux: 100 at 20, sold at 27"],
  ],
  [
    "what is to be received and to be paid, in two columns",
    "suppliers",
    `Party|You'll get|You'll give
     Sri|500|
     Om||300
     Total|500|300`,
    ["Sri: -500", "Om: 300"],
  ],
  [
    "bills that are all to be paid later",
    "bills",
    `Party|Amount|Date|Payment
     Sri|500|1-7-26|Credit
     Om|300|2-7-26|Credit`,
    ["Sri: 500", "Om: 300"],
  ],
  [
    "the same as words behind the amount or in another column",
    "parties",
    `Party|Balance|Mobile|Type
     Sri|500|9800000147|To receive
     Om|300||Payable
     Tara|0||Settled
     Kesar|40 To pay||
     Ram|70 points||`,
    ["Sri: 500", "Om: -300", "Tara: 0", "Kesar: -40", "Ram: undefined"],
  ],
  [
    "the same below a heading that speaks of payment",
    "parties",
    `Party|Amount|Pay / Collect
     Sri|500|Collect
     Om|300|Pay`,
    ["Sri: 500", "Om: -300"],
  ],
  [
    "advances in a column of their own",
    "parties",
    `Party|Due|Excess
     Sri|500|
     Om||200
     Total|500|200`,
    ["Sri: 500", "Om: -200"],
  ],
  [
    "advances that paid all of an order",
    "parties",
    `Party|Order|Advance|Due
     Sri|500|500|0
     Om|300||300`,
    ["Sri: 0", "Om: 300"],
  ],
  [
    "towns above their shops, one of them above a single one",
    "parties",
    `Party|Due
     AGRA|
     Sri|500
     Om|300
     MATHURA|
     Tara|75
     Ram|40
     ETAWAH|
     Devi|90`,
    ["Sri: 500", "Om: 300", "Tara: 75", "Ram: 40", "Devi: 90"],
  ],
  [
    "a sum in Hindi",
    "parties",
    `Naam|Baki
     Sri|500
     Om|300
     योग|800`,
    ["Sri: 500", "Om: 300"],
  ],
  [
    "what was given and what came back, in Hindi words",
    "parties",
    `Naam|Party Name|Udhar|Jama
     1|Sri|500|200
     2|Om|300|
     3|Tara||40`,
    ["Sri: 300", "Om: 300", "Tara: -40"],
  ],
  [
    "amounts that end in words or signs",
    "parties",
    `Party|Balance
     Sri|1200/-
     Om|Rs. 300/- only
     Tara|90+`,
    ["Sri: 1200", "Om: 300", "Tara: undefined"],
  ],
  [
    "a total of paise on both sides",
    "parties",
    `Party|Debit|Credit
     Sri|0.1|
     Om|0.2|
     Kesar||0.1
     Total|0.3|0.1`,
    ["Sri: 0.1", "Om: 0.2", "Kesar: -0.1"],
  ],
  [
    "dues by age, of which the last column is the sum",
    "parties",
    `Customer|Current|1-30|31-60|Total
     Sri|500|200||700
     Om||300||300
     Total|500|500||1000`,
    ["Sri: 700", "Om: 300"],
  ],
  [
    "a form that says below its heading what each column is for",
    "items",
    `Item|Selling Price|Stock
     Name of the item|Price at which you sell|Stock that you have
     Cannot edit|Mandatory|Optional
     Lux|30|14
     Dove|45|5`,
    ["Lux: 14 at 0, sold at 30", "Dove: 5 at 0, sold at 45"],
  ],
  [
    "two pages, with the number of items below them",
    "items",
    `Item|Stock|Rate
     Lux|14|30
     Continued ...||
     Item|Stock|Rate
     Dove|5|45
     Total Items : 2||`,
    ["Lux: 14 at 0, sold at 30", "Dove: 5 at 0, sold at 45"],
  ],
  [
    "a second rate for larger quantities below each item",
    "items",
    `Item|From|Rate
     Soap||1140
     |10 Box|1115
     Bar||468`,
    ["Soap: 0 at 0, sold at 1140", "Bar: 0 at 0, sold at 468"],
  ],
  [
    "the stock of two places and their sum",
    "items",
    `Item|Dukan|Godown|Total|Rate
     Lux|20|100|120|30
     Dove|15||15|45`,
    ["Lux: 120 at 0, sold at 30", "Dove: 15 at 0, sold at 45"],
  ],
  [
    "all accounts of a business, of which only some are customers",
    "parties",
    `Name|Under|Opening Balance|Dr/Cr
     Sri|Sundry Debtors|500|Dr
     HDFC Bank|Bank Accounts|65000|Dr
     Mills|Sundry Creditors|900|Cr
     Om|Pune Line|300|Dr`,
    ["Sri: 500", "Om: 300"],
    'Left out 2 rows that the file puts under "Bank Accounts", "Sundry Creditors".',
  ],
  [
    "the same with another heading over the groups",
    "parties",
    `Name|Parent|Opening Balance
     Sri|Sundry Debtors|500
     Profit & Loss A/c|Primary|0
     Mills|Sundry Creditors|900
     राम|देनदार|300
     Om|Pune Line|40`,
    ["Sri: 500", "राम: 300", "Om: 40"],
    'Left out 2 rows that the file puts under "Primary", "Sundry Creditors".',
  ],
  [
    "no bill that the shop itself has to pay",
    "bills",
    `Party|Party Type|Bill No|Outstanding
     Mills|Supplier|7|900
     Sri|Customer|8|500`,
    ["Sri: 500"],
    'Left out 1 row that the file puts under "Supplier".',
  ],
  [
    "no supplier that has only a letter for it",
    "parties",
    `Name|csType|Balance
     Sri|C|500
     Mills|S|900
     Om|C|300`,
    ["Sri: 500", "Om: 300"],
    'Left out 1 row that the file puts under "S".',
  ],
  [
    "remarks and names that only hold such a word",
    "parties",
    `Name|Shop|Balance
     Ravi|Om Suppliers|500
     Tara|Sai Suppliers|900`,
    ["Ravi: 500", "Tara: 900"],
  ],
  [
    "an amount with a side as what is owed",
    "suppliers",
    `Party|Amount|Dr/Cr
     Latur Mills|40000|Cr
     VRL|2000|Dr`,
    ["Latur Mills: 40000", "VRL: -2000"],
  ],
  [
    "a side in Hindi",
    "parties",
    `नाम|रकम|लेना/देना
     राम|५००|लेना
     श्याम|९०० जमा|
     गीता|700|देना`,
    ["राम: 500", "श्याम: -900", "गीता: -700"],
  ],
  [
    "an amount below a title that says what it is",
    "parties",
    `Outstanding as on 31-3-26
     Party|Amount
     Sri|500`,
    ["Sri: 500"],
  ],
  [
    "the first half of a list that goes on beside it, and says so",
    "parties",
    `Name|Balance||Name|Balance
     Sri|500||Kesar|40
     Om|300||Tara|60`,
    ["Sri: 500", "Om: 300"],
    'Several columns are called "Name". Only one of them is read.',
  ],
  [
    "no amount without one, and says so",
    "parties",
    `Name|Mobile|Amount
     Sri|9800000147|12500`,
    ["Sri: undefined"],
    'No column is read for "Balance (udhar)". If it is one of these, pick it under Columns: "Amount".',
  ],
])("reads %s", (_, kind, rows, records, remark, doubtful = []) => {
  expect(read(kind, rows)).toMatchObject({ records, remarks: remark ? [remark] : [], doubtful });
});

it("names the titles that it leaves out, which may be customers who owe nothing", () => {
  expect(read("parties", "Name|Balance\nAGRA\nSri|500\nOm|300\nMATHURA\nTara|75\nRam|40").titles).toEqual([
    "AGRA",
    "MATHURA",
  ]);
});

it("names the sums that it leaves out, which may be items above their batches", () => {
  const { records, sums } = read(
    "items",
    `Particulars|Quantity
     Dolo 650|20
     A1|12
     A2|8
     Crocin|9
     B1|5
     B2|4
     Grand Total|29`,
  );
  expect(records).toHaveLength(4);
  expect(sums).toEqual(["Dolo 650", "Crocin"]);
});

it("takes no item with an MRP for the sum of those above it", () => {
  const rows = "Item|Qty|MRP\nFan|4|1999\nIron|3|1299\nKettle|2|999\nMixer|9|3499";
  expect(read("items", rows).doubtful).toEqual([]);
  expect(read("items", `${rows}\nTotals|18|`)).toMatchObject({ doubtful: [], records: { length: 4 } });
});

it.each([
  ["one whose group has no dues", "Pune Line|500\nSri|300\nOm|200\nMumbai Line|0\nGrand Total|500", ["Mumbai Line"]],
  ["the first one of a list", "Sri\nOm|1240\nTara\nRam\nKesar|380", ["Sri", "Tara", "Ram"]],
  ["none where only the list has a sum", "A|1\nB|2\nC|4\nD|8\nE|16\nF|32\nSri\nG|64\nH|128\nJod|255", []],
  ["none below a customer who owes", "Om|1240\nSri\nTara\nKesar|380", []],
])("names customers with nothing but a name, who may be titles: %s", (_, rows, bare) => {
  expect(read("parties", `Name|Balance\n${rows}`)).toMatchObject({ bare, doubtful: [] });
});
