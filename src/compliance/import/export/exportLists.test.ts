import { describe, expect, it } from "vitest";
import { buildXlsx } from "@/documents/xlsx/buildXlsx";
import { anInvoice, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { IMPORT_KINDS, type ImportKind } from "../columns/fields";
import { testShop } from "../testShop";
import { exportCount, exportListOf, exportRows, listCsv } from "./exportLists";
import { tallyMastersXml } from "./tallyMasters";

const records = {
  products: [
    aProduct({
      name: `Dal & "Lala's"\x07`,
      sku: "D1",
      unit: "kg",
      stock: 2.5,
      cost: 100,
      price: 120,
      gstRate: 0,
      hsn: "0713",
    }),
    aProduct({ name: "Delivery", kind: "service" }),
    aProduct({ name: "Rice", stock: -3, cost: 50, price: 60, lowAt: 0 }),
    aProduct({ name: "Rice", stock: 0, cost: 70, price: 80, lowAt: 5, prices: { wholesale: 75 } }),
  ],
  contacts: [
    aParty({ openingBalance: 500, email: "s@sri.example", gstin: "27AABPR0000B1ZN", address: "12, Main <Road>" }),
    aParty({ name: "राम", phone: "", address: "=HYPERLINK(1)" }),
  ],
  invoices: [anInvoice({ id: "inv", no: "INV-0007" })],
  sales: [
    aSale({
      mode: "credit",
      amount: 1180.5,
      payments: [aPayment({ amount: 180 })],
      invoiceId: "inv",
      custPhone: "9800000147",
    }),
    aSale({ mode: "credit", amount: 90, payments: [aPayment({ amount: 40 })], note: "Old bill" }),
    aSale({ mode: "credit", amount: 7, note: "by\nhand", customer: "Walk-in" }),
    aSale({ mode: "credit", collected: true }),
  ],
  suppliers: [
    { id: "a", name: "Kesar", openingBalance: 100 },
    { id: "b", name: "Ahead", phone: "08362251190", openingBalance: 5 },
  ],
  purchaseBills: [{ id: "bill", supplierId: "a", date: "2026-07-01", items: [], total: 900 }],
  supplierPayments: [{ ...aPayment({ amount: 30 }), supplierId: "b" }],
};
const listOf = (kind: ImportKind, seesCosts = true) => exportListOf(kind, testShop(records, { seesCosts }).shop());
const masters = (kind: ImportKind, seesCosts = true) =>
  tallyMastersXml(listOf(kind, seesCosts))
    .replace(/<TALLYMESSAGE xmlns:UDF="TallyUDF">|<\/TALLYMESSAGE>/g, "")
    .split("\r\n")
    .slice(1, -2);

it.each<[ImportKind, string[]]>([
  [
    "items",
    [
      "Item name,Item code,Barcode,Category,Unit,HSN,GST %,Purchase price,Wholesale price,Sale price,MRP,Stock,Min stock",
      `"Dal & ""Lala's""\x07",D1,,,kg,0713,0,100,,120,,2.5,`,
      "Rice,,,,,,,50,,60,,-3,",
      "Rice,,,,,,,70,75,80,,0,5",
    ],
  ],
  [
    "parties",
    [
      "Party name,Mobile,Email,GSTIN,Address,Balance,Credit limit,Credit days",
      'Sri Traders,9800000147,s@sri.example,27AABPR0000B1ZN,"12, Main <Road>",1550.5,,',
      "राम,,,,'=HYPERLINK(1),0,,",
    ],
  ],
  ["suppliers", ["Supplier name,Mobile,GSTIN,Address,Balance", "Kesar,,,,1000", "Ahead,08362251190,,,0"]],
  [
    "bills",
    [
      "Party name,Mobile,Bill no,Bill date,Pending amount",
      "Sri Traders,9800000147,INV-0007,17-07-2026,1000.5",
      "Sri Traders,9800000147,,17-07-2026,50",
      'Walk-in,,"by\nhand",17-07-2026,7',
    ],
  ],
])("writes the %s as CSV", (kind, lines) => {
  expect(listCsv(exportRows(listOf(kind)))).toBe(`\ufeff${lines.join("\r\n")}\r\n`);
  expect(exportCount(kind, testShop(records).shop())).toBe(lines.length - 1);
});

describe.each(IMPORT_KINDS)("the list of $label, imported back,", ({ value: kind }) => {
  it.each(["workbook", "CSV"])("changes no due and no stock as a %s", async (format) => {
    const { shop, bringIn } = testShop(records);
    const figures = () =>
      IMPORT_KINDS.map(({ value }) => exportRows(exportListOf(value, shop())).map((row) => row.slice(1)));
    const before = figures();
    const rows = exportRows(exportListOf(kind, shop()));
    const file =
      format === "CSV" ? listCsv(rows) : new Uint8Array(await buildXlsx([{ name: kind, rows }]).arrayBuffer());
    expect(bringIn(kind, file)).toMatchObject({ added: 0, updated: rows.length - 1, notes: [] });
    expect(figures()).toEqual(before);
  });
});

it.each([
  ["a sign", { name: "Screwdriver 8 +" }, { name: "Screwdriver 8 -" }],
  ["feet and inches, one of them archived", { name: "Pipe 6'", status: "archived" }, { name: 'Pipe 6"' }],
  ["the MRP, under one barcode", { name: "Lux", barcode: "890", mrp: 35 }, { name: "Lux", barcode: "890", mrp: 38 }],
])("items told apart by %s keep their prices apart when they are raised in a sorted list", (_, one, other) => {
  const { shop, bringIn } = testShop({
    products: [aProduct({ ...one, price: 100 }), aProduct({ ...other, price: 200 })],
  });
  const [head, ...rows] = exportRows(exportListOf("items", shop()));
  const raised = rows.map((row) => row.with(9, Number(row[9]) + 10));
  for (const sorted of [raised, raised.toReversed()]) {
    expect(bringIn("items", listCsv([head, ...sorted]), ["No: "])).toMatchObject({ added: 0, updated: 2, open: [] });
    expect(shop().products.map(({ price }) => price)).toEqual([110, 210]);
  }
});

it("the unpaid bills of a renamed customer, taken in here or elsewhere, are owed once", () => {
  const before = "Party,Bill no,Date,Amount\nRam,7,2026-11-01,500";
  const { biz, shop, bringIn, dues } = testShop({});
  bringIn("bills", before);
  biz.getState().crmUpdate("contacts", shop().contacts[0].id, { name: "Ram & Sons", phone: "9800000147" });
  const listed = (kind: ImportKind) => listCsv(exportRows(exportListOf(kind, shop())));
  for (const file of [before, listed("bills")]) expect(bringIn("bills", file)).toMatchObject({ added: 0, updated: 1 });

  const elsewhere = testShop({});
  elsewhere.bringIn("parties", listed("parties"));
  elsewhere.bringIn("bills", listed("bills"));
  expect([dues(), elsewhere.dues()]).toEqual([[["Ram & Sons", 500]], [["Ram & Sons", 500]]]);
});

describe("the Tally masters", () => {
  it("hold the units, then the items with their opening stock", () => {
    const name = "Dal &amp; &quot;Lala's&quot;";
    const rice =
      '<STOCKITEM NAME="Rice" ACTION="Create"><NAME.LIST><NAME>Rice</NAME></NAME.LIST><PARENT/><BASEUNITS>Nos</BASEUNITS></STOCKITEM>';
    expect(masters("items")).toEqual([
      '<UNIT NAME="Kgs" ACTION="Create"><NAME>Kgs</NAME><ISSIMPLEUNIT>Yes</ISSIMPLEUNIT></UNIT>',
      '<UNIT NAME="Nos" ACTION="Create"><NAME>Nos</NAME><ISSIMPLEUNIT>Yes</ISSIMPLEUNIT></UNIT>',
      `<STOCKITEM NAME="${name}" ACTION="Create"><NAME.LIST><NAME>${name}</NAME><NAME>D1</NAME></NAME.LIST><PARENT/><BASEUNITS>Kgs</BASEUNITS><OPENINGBALANCE>2.5 Kgs</OPENINGBALANCE><OPENINGRATE>100.00/Kgs</OPENINGRATE><OPENINGVALUE>-250.00</OPENINGVALUE></STOCKITEM>`,
      rice,
      rice,
    ]);
  });

  const SRI =
    '<LEDGER NAME="Sri Traders" ACTION="Create"><NAME.LIST><NAME>Sri Traders</NAME></NAME.LIST><PARENT>Sundry Debtors</PARENT><ISBILLWISEON>Yes</ISBILLWISEON>';

  it("hold what customers owe as a debit, and what suppliers are owed as a credit", () => {
    expect(masters("parties")).toEqual([
      `${SRI}<ADDRESS.LIST TYPE="String"><ADDRESS>12, Main &lt;Road&gt;</ADDRESS></ADDRESS.LIST><LEDGERMOBILE>9800000147</LEDGERMOBILE><EMAIL>s@sri.example</EMAIL><PARTYGSTIN>27AABPR0000B1ZN</PARTYGSTIN><GSTREGISTRATIONTYPE>Regular</GSTREGISTRATIONTYPE><OPENINGBALANCE>-1550.50</OPENINGBALANCE></LEDGER>`,
      expect.stringContaining("<OPENINGBALANCE>0.00<"),
    ]);
    expect(masters("suppliers")[0]).toContain(
      "Sundry Creditors</PARENT><ISBILLWISEON>Yes</ISBILLWISEON><OPENINGBALANCE>1000.00<",
    );
  });

  it("hold a party's bills in one ledger", () => {
    const bill = (name: string, amount: string) =>
      `<BILLALLOCATIONS.LIST><NAME>${name}</NAME><BILLDATE>20260717</BILLDATE><OPENINGBALANCE>${amount}</OPENINGBALANCE><BILLTYPE>New Ref</BILLTYPE></BILLALLOCATIONS.LIST>`;
    expect(masters("bills")[0]).toBe(
      `${SRI}<LEDGERMOBILE>9800000147</LEDGERMOBILE><OPENINGBALANCE>-1050.50</OPENINGBALANCE>${bill("INV-0007", "-1000.50")}${bill("Opening 2", "-50.00")}</LEDGER>`,
    );
  });
});

it("gives staff neither costs nor the suppliers' balances", () => {
  expect(exportRows(listOf("items", false)).map((row) => row[7])).toEqual(["Purchase price", "", "", ""]);
  expect(exportRows(listOf("suppliers", false)).map((row) => row[4])).toEqual(["Balance", "", ""]);
  expect(masters("items", false)[2]).toMatch(/2.5 Kgs<\/OPENINGBALANCE><\/STOCKITEM>$/);
  expect(masters("suppliers", false)[0]).toMatch(/Yes<\/ISBILLWISEON><\/LEDGER>$/);
});
