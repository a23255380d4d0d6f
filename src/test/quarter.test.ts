import { expect, it } from "vitest";
import { testShop } from "@/compliance/import/testShop";
import { gstSummary } from "@/compliance/reports/gst/gstPeriod";
import { purchasesOf, tallyXml } from "@/compliance/reports/gst/tallyXml";
import { gstr1Json } from "@/compliance/shared/gstr1";
import { reportInput } from "@/documents/xlsx/reportInput";
import { reportSheets } from "@/documents/xlsx/reportSheets";
import { bankBook, isUnbanked } from "@/money/bank/bankBook";
import { matchStatement } from "@/money/bank/matchStatement";
import { parseStatement } from "@/money/bank/parseStatement";
import { reconciler } from "@/money/bank/reconciling";
import { returnedLines } from "@/money/bank/returns";
import { profitReport } from "@/store/sales/profitReport";
import { returnRows } from "@/store/sales/returns";
import { soldBill } from "@/store/sales/soldBill";
import { vouchersIn } from "./tallyVouchers";
import { tallyWorkbook } from "./tallyWorkbook";
import { DAL, PUNE_BUYER, PUNE_SELLER, SOAP, SURAT_BUYER } from "./taxMonth";

/**
 * July to September 2026 at Navrangi Traders in Pune, who come from Tally. Every figure is worked out by hand: never
 * mend one by copying what the program says.
 *
 *   1 July   from Tally    100 soaps at 80, 250.5 kg of dal at 40
 *                          Sri Traders owe 12,500; Kesar Stores have paid 3,000 in advance, which the khata does not take
 *   6 July   INV-0001      Sri Traders, 50 soaps at 200: 10,000 + twice 900                           11,800.00
 *   8 July   INV-0002      Kesar Stores, 20.5 kg of dal at 50: 1,025 + twice 25.63                     1,076.26
 *  10 July   by cheque     Sri Traders, 10,000 with 004512, which bounces, and 5,000 with 004513, which is still on its way
 *  15 July   by UPI        Kesar Stores pay it all
 *  20 July   bill 55       a van from Tempo House, 5,00,000 + twice 70,000                         6,40,000.00
 *   5 August INV-0003      Surat Silks, 20 soaps at 200, sent to Gujarat: 4,000 + 720                 4,720.00
 *  12 August CN-0001       5 soaps of INV-0001 come back: 1,000 + twice 90                            1,180.00
 */
function quarter() {
  const shop = testShop({ business: PUNE_SELLER });
  const { getState: books } = shop.biz;
  const stock = tallyWorkbook(
    ["Particulars", "Quantity", "Rate", "Value"],
    ["Soap", [100, "Nos"], [80, ""], [8000, ""]],
    ["Dal", [250.5, "Kgs"], [40, ""], [10_020, ""]],
  );
  shop.bringIn("items", stock);
  const dues = tallyWorkbook(
    ["Particulars", "Closing Balance"],
    ["Sri Traders", [12_500, "Dr"]],
    ["Kesar Stores", [3000, "Cr"]],
  );
  shop.bringIn("parties", dues);
  const party = (name: string) => books().contacts.find((contact) => contact.name === name)!;
  const idOf = (name: string) => books().products.find((product) => product.name === name)!.id;
  const soap = { ...SOAP, productId: idOf("Soap") };
  const dal = { ...DAL, productId: idOf("Dal") };

  const onCredit = { mode: "credit" };
  const local = { taxType: "cgst-sgst" as const };
  const soaps = [{ ...soap, qty: 50, rate: 200 }];
  books().addInvoice(
    { date: "2026-07-06", billTo: "Sri Traders", billGstin: PUNE_BUYER, items: soaps, ...local },
    onCredit,
  );
  const sacks = [{ ...dal, qty: 20.5, rate: 50 }];
  books().addInvoice({ date: "2026-07-08", billTo: "Kesar Stores", items: sacks, ...local }, onCredit);
  for (const [no, amount] of [["004512", 10_000] as const, ["004513", 5000] as const]) {
    const cheque = { no, status: "pending" as const };
    books().receivePartyPayment(party("Sri Traders").id, { date: "2026-07-10", amount, mode: "cheque", cheque });
  }
  books().receivePartyPayment(party("Kesar Stores").id, { date: "2026-07-15", amount: 1076.26, mode: "upi" });

  const supplierId = books().addSupplier({ name: "Tempo House" });
  const van = { date: "2026-07-20", supplierId, billNo: "55", total: 640_000 };
  const purchaseBillId = books().addPurchaseBill({
    ...van,
    items: [{ name: "Van", qty: 1, rate: 500_000, gstRate: 28 }],
  });
  const bought = { name: "Van", category: "vehicle", cost: 500_000, boughtOn: van.date, gstPaid: 140_000 };
  books().addAsset({ ...bought, itcClaimed: true, purchaseBillId });

  const toSurat = { billTo: "Surat Silks", billGstin: SURAT_BUYER, taxType: "igst" as const };
  books().addInvoice({ date: "2026-08-05", items: [{ ...soap, qty: 20, rate: 200 }], ...toSurat }, onCredit);
  const invoiceId = books().invoices.find(({ no }) => no === "INV-0001")!.id;
  const [{ line }] = returnRows(soldBill(books(), { invoiceId })!);
  books().addCreditNote({ invoiceId, date: "2026-08-12", items: [{ ...line, qty: 5 }], restock: true });

  /** Saves the matches that the page would offer. */
  function matchBank(statement: string) {
    const book = bankBook(books());
    const { rows } = parseStatement(statement);
    const { banked } = reconciler(rows, book.filter(isUnbanked), returnedLines(rows, book))(matchStatement(rows, book));
    books().markBanked(banked);
  }
  return { books, dues: shop.dues, matchBank };
}

/** One column for both directions: the rent of 5,000 is no cheque of 5,000. */
const STATEMENT = `Transaction Date,Transaction Details,Chq / Ref No.,Debit/Credit(₹),Balance(₹)
12 Jul 2026,CLG SRI TRADERS,4512,"10,000.00","60,000.00"
13 Jul 2026,RENT JULY,,"-5,000.00","55,000.00"
14 Jul 2026,CHQ RETURNED FUNDS INSUFFICIENT,4512,"-10,000.00","45,000.00"
15 Jul 2026,UPI KESAR STORES,412345678901,"1,076.26","46,076.26"`;

it("khata, stock and bank book agree with the sums after the statement was matched", () => {
  const { books, dues, matchBank } = quarter();
  matchBank(STATEMENT);
  const bank = () =>
    bankBook(books()).map(({ amount, cheque, bankDate }) => [amount, cheque?.no, bankDate ?? cheque?.status]);
  expect(bank()).toEqual([
    [1076.26, undefined, "2026-07-15"],
    [10_000, "004512", "pending"],
    [5000, "004513", "pending"],
  ]);
  // 12,500 + 11,800 − 1,180 − 15,000
  const others = { "Kesar Stores": 0, "Surat Silks": 4720 };
  expect(Object.fromEntries(dues())).toEqual({ "Sri Traders": 8120, ...others });

  books().setChequeStatus(bankBook(books())[1].key, "bounced", "2026-07-14");
  expect(Object.fromEntries(dues())).toEqual({ "Sri Traders": 18_120, ...others });
  expect(Object.fromEntries(books().products.map(({ name, stock, unit }) => [name, `${stock} ${unit}`]))).toEqual({
    Soap: "35 pcs",
    Dal: "230 kg",
  });
});

it("GSTR-1, Tally's vouchers and the workbook agree with the sums", () => {
  const shop = quarter();
  shop.matchBank(STATEMENT);
  const books = shop.books();
  const filed = (month: string) => gstr1Json(books.invoices, books.creditNotes, books.business, month, books);
  const local = { rt: 18, txval: 10_000, camt: 900, samt: 900 };
  const [july, august] = ["2026-07", "2026-08"].map(filed);
  expect([july.warnings, august.warnings]).toEqual([[], []]);
  expect(july.json).toMatchObject({
    b2b: [{ ctin: PUNE_BUYER, inv: [{ inum: "INV-0001", val: 11_800, pos: "27", itms: [{ itm_det: local }] }] }],
    b2cs: [{ sply_ty: "INTRA", rt: 5, txval: 1025, camt: 25.63, samt: 25.63 }],
  });
  expect(august.json).toMatchObject({
    b2b: [{ ctin: SURAT_BUYER, inv: [{ val: 4720, pos: "24", itms: [{ itm_det: { txval: 4000, iamt: 720 } }] }] }],
    cdnr: [{ ctin: PUNE_BUYER, nt: [{ val: 1180, itms: [{ itm_det: { txval: 1000, camt: 90, samt: 90 } }] }] }],
  });

  const period = { start: "2026-07-01", end: "2026-09-30", label: "Quarter" };
  const { invoices, notes, counter } = gstSummary(books, period);
  const xml = tallyXml(invoices, notes, books.business, purchasesOf(books, period), counter);
  expect(vouchersIn(xml).sort()).toEqual([
    "Credit Note CN-0001 (Against INV-0001): Sri Traders 1180.00, Sales -1000.00, CGST -90.00, SGST -90.00",
    "Purchase 55: Tempo House 640000.00, Van -500000.00, Input CGST -70000.00, Input SGST -70000.00",
    "Sales INV-0001: Sri Traders -11800.00, Sales 10000.00, CGST 900.00, SGST 900.00",
    "Sales INV-0002: Kesar Stores -1076.26, Sales 1025.00, CGST 25.63, SGST 25.63",
    "Sales INV-0003: Surat Silks -4720.00, Sales 4000.00, IGST 720.00",
  ]);

  // 65 soaps at 80 and 20.5 kg at 40 were sold for good. The van loses 75,000 in its 255 days of the year: 73 of them.
  const [{ rows }] = reportSheets(reportInput(profitReport(books, period, true), books));
  expect(rows).toEqual(
    expect.arrayContaining([
      ["Revenue", 14_025],
      ["Stock cost", 6020],
      ["Profit before depreciation", 8005],
      ["Depreciation (non-cash)", 21_470.59],
      ["Net profit", -13_465.59],
      ["GST collected (not revenue)", 2391.26],
    ]),
  );
});
