/*
 * Checks the XML that Tally imports: the envelope and escaping once in full, and after that the
 * vouchers and ledgers in a short form made by vouchersIn and mastersIn. The amounts of a voucher
 * sum to zero, with debits below zero, so a sale starts with a negative party amount and a
 * purchase with a positive one. Ledger names matter as much as the amounts, because parties,
 * assets and the fixed ledgers share one set of names and must not collide.
 */
import { expect, it } from "vitest";
import { indexById } from "@/base/lists";
import { createBiz } from "@/store/createBiz";
import { indexInvoices } from "@/store/gst/profit";
import { aCreditNote, anInvoice, anItem } from "@/test/builders";
import { vouchersIn } from "@/test/tallyVouchers";
import { PUNE_BUYER, PUNE_SELLER, SOAP, SURAT_BUYER, taxMonth } from "@/test/taxMonth";
import { createTestPlatform } from "@/test/testPlatform";
import { counterBills } from "../../shared/filedLines";
import { tallyXml } from "./tallyXml";

/**
 * The dot doesn't match a line break, so each match stays within one ledger message. Names keep
 * their XML escapes.
 */
const mastersIn = (xml: string) =>
  [...xml.matchAll(/<LEDGER NAME="(.*?)".*?<PARENT>(.*?)</g)].map(([, name, group]) => `${name}: ${group}`);

it("writes the envelope, a party's ledger and a voucher as Tally reads them", () => {
  // The control characters can't appear in XML and are dropped, the spaces around the name are
  // trimmed, and the rest is escaped.
  const invoice = anInvoice({ billTo: " A <&> B\u0007 ", billGstin: PUNE_BUYER, note: `"Ravi's"\u0000` });
  // Without its control character the name has two hyphens in a row, which XML forbids inside a
  // comment, so they must be merged after the removal and not before.
  const lines = tallyXml([invoice], [], { ...PUNE_SELLER, legalName: "N-\u0001-T & Co" }).split("\n");
  const party = "A &lt;&amp;&gt; B";
  const entry = (name: string, side: string, amount: string) =>
    `<ALLLEDGERENTRIES.LIST><LEDGERNAME>${name}</LEDGERNAME><ISDEEMEDPOSITIVE>${side}</ISDEEMEDPOSITIVE><AMOUNT>${amount}</AMOUNT></ALLLEDGERENTRIES.LIST>`;
  expect([...lines.slice(0, 4), ...lines.slice(-3)]).toEqual([
    '<?xml version="1.0" encoding="UTF-8"?>',
    "<!-- N-T &amp; Co: 1 sales, 0 credit notes, 0 purchases, 0 debit notes. Tally: Import > Transactions. -->",
    "<ENVELOPE><HEADER><TALLYREQUEST>Import Data</TALLYREQUEST></HEADER><BODY><IMPORTDATA><REQUESTDESC><REPORTNAME>Vouchers</REPORTNAME></REQUESTDESC><REQUESTDATA>",
    `<TALLYMESSAGE xmlns:UDF="TallyUDF"><LEDGER NAME="${party}" ACTION="Create"><NAME.LIST><NAME>${party}</NAME></NAME.LIST><PARENT>Sundry Debtors</PARENT><GSTREGISTRATIONTYPE>Regular</GSTREGISTRATIONTYPE><PARTYGSTIN>${PUNE_BUYER}</PARTYGSTIN></LEDGER></TALLYMESSAGE>`,
    `<TALLYMESSAGE xmlns:UDF="TallyUDF"><VOUCHER VCHTYPE="Sales" ACTION="Create" OBJVIEW="Accounting Voucher View"><DATE>20260717</DATE><VOUCHERTYPENAME>Sales</VOUCHERTYPENAME><VOUCHERNUMBER>INV-0001</VOUCHERNUMBER><PARTYLEDGERNAME>${party}</PARTYLEDGERNAME><PARTYGSTIN>${PUNE_BUYER}</PARTYGSTIN><PERSISTEDVIEW>Accounting Voucher View</PERSISTEDVIEW><NARRATION>&quot;Ravi&apos;s&quot;</NARRATION>${entry(party, "Yes", "-1180.00")}${entry("Sales", "No", "1000.00")}${entry("CGST", "No", "90.00")}${entry("SGST", "No", "90.00")}</VOUCHER></TALLYMESSAGE>`,
    "</REQUESTDATA></IMPORTDATA></BODY></ENVELOPE>",
    "",
  ]);
  // Purchase ledgers are left out when there are no purchases. The match heeds case, so the "0
  // purchases" of the comment doesn't count.
  expect(lines.join()).not.toMatch(/Purchase|Input/);
});

it("books a month's sales and returns, the tax of the counter taken out of its prices", () => {
  const { invoices, creditNotes, sales, products, business } = taxMonth();
  const counter = counterBills(sales, { invoices: indexInvoices(invoices), products: indexById(products), business });
  const receipt = counter[0].sale.id.slice(-6).toUpperCase();
  // The books hold the newest first, so the reversed lists run from number 0001. In the first
  // voucher 4000 + 590 + 40.40 exceeds the 4630 owed by 0.40, which goes to round-off.
  expect(vouchersIn(tallyXml(invoices.toReversed(), creditNotes.toReversed(), PUNE_SELLER, {}, counter))).toEqual([
    "Sales INV-0001: Sri &amp; Sons -4630.00, Sales 4000.00, CGST 295.00, SGST 295.00, Freight &amp; Other Charges 40.40, Round Off -0.40",
    "Sales INV-0002: Meena Shah -118000.00, Sales 100000.00, IGST 18000.00",
    "Sales INV-0003: Ravi -210.00, Sales 200.00, CGST 5.00, SGST 5.00",
    `Sales ${receipt}: Cash Sales -1180.00, Sales 1000.00, CGST 90.00, SGST 90.00`,
    "Credit Note CN-0001 (Against INV-0001): Sri &amp; Sons 1180.00, Sales -1000.00, CGST -90.00, SGST -90.00",
    "Credit Note CN-0002 (Against INV-0002): Meena Shah 11800.00, Sales -10000.00, IGST -1800.00",
    "Credit Note CN-0003: Cash Sales 236.00, Sales -200.00, CGST -18.00, SGST -18.00",
  ]);
});

it("names the freight of a bill also when only its invoice was deleted", () => {
  // This is the getter itself, called anew each time, so the sales read after the deletion are the
  // current ones.
  const shop = createBiz(createTestPlatform()).getState;
  const invoice = shop().addInvoice(anInvoice({ shipping: 50.4, roundOff: true }), { mode: "cash" });
  // The bill is 1000 + 180 + 50.40 = 1230.40, rounded to 1230. The party is left out of the
  // comparison, as it may differ once only the sale is left.
  const entries = "-1230.00, Sales 1000.00, CGST 90.00, SGST 90.00, Freight &amp; Other Charges 50.40, Round Off -0.40";
  expect(vouchersIn(tallyXml([invoice], [], PUNE_SELLER))[0]).toContain(entries);
  shop().deleteInvoice(invoice.id);
  // With both indexes empty, the tax and the freight can only come from the sale itself.
  const counter = counterBills(shop().sales, { invoices: new Map(), products: new Map(), business: PUNE_SELLER });
  expect(vouchersIn(tallyXml([], [], PUNE_SELLER, {}, counter))[0]).toContain(entries);
});

it("balances odd paise, and keeps the party of a bill of nothing", () => {
  const note = aCreditNote({
    invoiceId: "elsewhere",
    reason: "Wet",
    items: [{ ...SOAP, gstRate: 0, soldGst: 18 }],
    total: 100,
  });
  // A name that is blank once cleaned becomes Cash Sales, and the party's entry is written even at
  // 0.00. For the note, 100 with 18% inside splits into 84.75 + 7.63 + 7.63 = 100.01, so a paisa
  // goes to round-off. Its invoice is unknown, so only the reason is narrated.
  expect(vouchersIn(tallyXml([anInvoice({ billTo: "\u0001 ", items: [] })], [note], PUNE_SELLER))).toEqual([
    "Sales INV-0001: Cash Sales 0.00",
    "Credit Note CN-0001 (Wet): Sri Traders 100.00, Sales -84.75, CGST -7.63, SGST -7.63, Round Off 0.01",
  ]);
  // Its bill was rounded off to 100.
  const whole = aCreditNote({ items: [{ ...SOAP, rate: 84.75 }], total: 100.01, credited: 100 });
  // The amount credited, 100, is booked with the party in place of the total of 100.01, and
  // round-off takes the difference.
  expect(vouchersIn(tallyXml([], [whole], PUNE_SELLER))).toEqual([
    "Credit Note CN-0001: Sri Traders 100.00, Sales -84.75, CGST -7.63, SGST -7.63, Round Off 0.01",
  ]);
});

it("books an asset under its own name, and its return too, so that it is no cost", () => {
  const van = {
    id: "a",
    name: "Van",
    category: "vehicle",
    cost: 1000,
    boughtOn: "2026-07-02",
    status: "active",
  } as const;
  const bill = { date: "2026-07-02", supplierId: "s", items: [anItem()], total: 1180 };
  const bought = {
    suppliers: [{ id: "s", name: "Tempo House", createdDate: "2026-04-01" }],
    assets: [
      { ...van, purchaseBillId: "van" },
      { ...van, name: "tempo house", purchaseBillId: "tempo" },
      { ...van, name: "Desk", purchaseBillId: "june" },
    ],
    bills: ["van", "tempo", "soap"].map((id) => ({ ...bill, id })),
    debitNotes: [{ ...bill, id: "d", no: "DN-0001", billId: "van" }],
  };
  const xml = tallyXml([], [], PUNE_SELLER, bought);
  const taxes = "Input CGST -90.00, Input SGST -90.00";
  // The soap bill has no asset and stays a cost under Purchase. The return of the van goes back to
  // the Van ledger with the signs turned round.
  expect(vouchersIn(xml)).toEqual([
    `Purchase van: Tempo House 1180.00, Van -1000.00, ${taxes}`,
    `Purchase tempo: Tempo House 1180.00, tempo house (Asset) -1000.00, ${taxes}`,
    `Purchase soap: Tempo House 1180.00, Purchase -1000.00, ${taxes}`,
    `Debit Note DN-0001 (Against van): Tempo House -1180.00, Van 1000.00, ${taxes.replaceAll("-", "")}`,
  ]);
  expect(mastersIn(xml).filter((master) => master.endsWith("Fixed Assets"))).toEqual([
    "Van: Fixed Assets",
    "tempo house (Asset): Fixed Assets",
  ]);
});

it("books purchases the other way round, and gives a supplier who also buys a second ledger", () => {
  // The free item adds nothing, so each paper comes to 1000 + 180 + a cess of 10 = 1190.
  const paper = { date: "2026-07-02", supplierId: "s", items: [anItem({ cessRate: 1 }), anItem({ free: true })] };
  const xml = tallyXml([anInvoice(), anInvoice({ billGstin: PUNE_BUYER }), anInvoice()], [], PUNE_SELLER, {
    suppliers: [{ id: "s", name: "SRI Traders", gstin: SURAT_BUYER, createdDate: "2026-04-01" }],
    bills: [
      { ...paper, id: "b1", billNo: "77", total: 1200 },
      { ...paper, id: "b2", supplierId: "gone", total: 1190 },
    ],
    debitNotes: [{ ...paper, id: "d", no: "DN-0001", billId: "b1", reason: "Torn", total: 1190 }],
  });
  // The total of 1200 on the first bill leaves 10 for round-off. Its supplier's GSTIN is of
  // another state, which gives IGST; the unknown supplier has none and gets CGST and SGST.
  expect(vouchersIn(xml).slice(3)).toEqual([
    "Purchase 77: SRI Traders (Supplier) 1200.00, Purchase -1000.00, Input IGST -180.00, Input GST Cess -10.00, Round Off -10.00",
    "Purchase b2: Unknown supplier 1190.00, Purchase -1000.00, Input CGST -90.00, Input SGST -90.00, Input GST Cess -10.00",
    "Debit Note DN-0001 (Against 77. Torn): SRI Traders (Supplier) -1190.00, Purchase 1000.00, Input IGST 180.00, Input GST Cess 10.00",
  ]);
  const taxes = ["CGST", "SGST", "IGST", "GST Cess"].map((tax) => `${tax}: Duties &amp; Taxes`);
  // Three invoices to one buyer make one ledger. The supplier's name differs from it only in case,
  // so it needs the suffix to stay a separate party.
  expect(mastersIn(xml)).toEqual([
    "Sri Traders: Sundry Debtors",
    "SRI Traders (Supplier): Sundry Creditors",
    "Unknown supplier: Sundry Creditors",
    "Sales: Sales Accounts",
    ...taxes,
    "Purchase: Purchase Accounts",
    ...taxes.map((tax) => `Input ${tax}`),
    "Freight &amp; Other Charges: Indirect Incomes",
    "Round Off: Indirect Expenses",
  ]);
  // The buyer's first invoice has no GSTIN, yet the ledger carries the one from the second.
  expect(xml.split("\n").slice(3, 5)).toEqual([PUNE_BUYER, SURAT_BUYER].map((gstin) => expect.stringContaining(gstin)));
});
