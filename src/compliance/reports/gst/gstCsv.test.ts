/*
 * Checks the three CSV reports and the period helpers behind them against one fixed month of
 * books, comparing whole rows so that a shifted column or a lost paisa shows. The July summary is
 * worked out once and shared by tests that leave the books as they are; the others summarise a
 * changed copy, a single day or a store. Documents come in the order of the books, newest first,
 * while rate and HSN rows follow the summary's own sorting.
 */
import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { aCreditNote, anInvoice } from "@/test/builders";
import { PUNE_BUYER, SOAP, taxMonth } from "@/test/taxMonth";
import { createTestPlatform } from "@/test/testPlatform";
import { gstr1Csv, hsnCsv, tallyCsv } from "./gstCsv";
import { gstSummary, isWholeMonth } from "./gstPeriod";

const JULY = { start: "2026-07-01", end: "2026-07-31" };
const books = taxMonth();
const summary = gstSummary(books, JULY);
/**
 * Quotes are dropped before comparing, so a cell with commas of its own, such as ₹1,10,764, reads
 * as plain text.
 */
const rowsOf = (csv: string) => csv.replaceAll('"', "").split("\n");

it("lists a month's GSTR-1, with consumers and the counter summed by rate", () => {
  // The 18% row takes 100000 from INV-0002 and 1000 from the counter, less notes of 10000 and 200,
  // which leaves 90800. The 2 in both rate rows counts the period's consumer invoices, not those
  // at that rate.
  expect(rowsOf(gstr1Csv(summary, "July 2026", ""))).toEqual([
    "GSTR-1 summary — July 2026,Seller GSTIN: —",
    "",
    "B2B invoices (with buyer GSTIN)",
    "Invoice No,Date,Buyer,Buyer GSTIN,Taxable,CGST,SGST,IGST,Total",
    `INV-0001,2026-07-03,Sri & Sons,${PUNE_BUYER},4000.00,295.00,295.00,0.00,4590`,
    "",
    "B2C summary (no buyer GSTIN)",
    "Invoices,Taxable,CGST,SGST,IGST,Total",
    "Rate 5% (2 inv),200.00,5.00,5.00,0.00,210.00",
    "Rate 18% (2 inv),90800.00,72.00,72.00,16200.00,107144.00",
    "",
    "Credit notes (CDNR with buyer GSTIN, CDNUR without) — already deducted above",
    "Note No,Date,Party,Party GSTIN,Against invoice,Taxable,CGST,SGST,IGST,Total",
    "CN-0003,2026-07-20,,,,200.00,18.00,18.00,0.00,236",
    "CN-0002,2026-07-20,Meena Shah,,INV-0002,10000.00,0.00,0.00,1800.00,11800",
    `CN-0001,2026-07-20,Sri & Sons,${PUNE_BUYER},INV-0001,1000.00,90.00,90.00,0.00,1180`,
  ]);
});

it("sums the goods by HSN code, the largest first, also below zero", () => {
  const creditNotes = [...books.creditNotes, aCreditNote({ items: [{ ...SOAP, productId: "gone", hsn: " " }] })];
  // Code 3401 counts 928 where the Qty column of the Tally list nets to 910, because the summary
  // passes quantities through pieces and countsToday. The blank code goes under the dash, and its
  // -100 sorts last.
  expect(rowsOf(hsnCsv(gstSummary({ ...books, creditNotes }, JULY), "July 2026"))).toEqual([
    "HSN summary — July 2026",
    "HSN,Qty,Taxable,Tax,GST%",
    "3401,928,92800.00,16704.00,18",
    "0713,12.5,1200.00,60.00,5",
    "—,-1,-100.00,-18.00,18",
  ]);
});

it("has a row for each GST rate of an HSN code", () => {
  // Both lines are worth 100, so the sort by value leaves them in the invoice's order.
  const invoices = [anInvoice({ items: [5, 12].map((gstRate) => ({ ...SOAP, hsn: "3004", gstRate })) })];
  const month = gstSummary({ ...books, invoices, sales: [], creditNotes: [] }, JULY);
  expect(rowsOf(hsnCsv(month, "")).slice(2)).toEqual(["3004,1,100.00,5.00,5", "3004,1,100.00,12.00,12"]);
});

it("lists every line for the accountant", () => {
  // The Rate of the counter row is its price of 120 without the 18% inside it: 120 - 18.31 =
  // 101.69.
  expect(rowsOf(tallyCsv(summary))).toEqual([
    "Voucher Date,Voucher Type,Voucher No,Party Name,Party GSTIN,Item,HSN,Qty,Rate,Taxable,CGST,SGST,IGST,Total",
    "2026-07-06,Sales,INV-0003,Ravi,,Dal,0713,2,100,200.00,5.00,5.00,0.00,210.00",
    "2026-07-05,Sales,INV-0002,Meena Shah,,Soap,3401,1000,100,100000.00,0.00,0.00,18000.00,118000.00",
    `2026-07-03,Sales,INV-0001,Sri & Sons,${PUNE_BUYER},Soap,3401,3,1000,3000.00,270.00,270.00,0.00,3540.00`,
    `2026-07-03,Sales,INV-0001,Sri & Sons,${PUNE_BUYER},Dal,0713,10.5,100,1000.00,25.00,25.00,0.00,1050.00`,
    `2026-07-10,Sales,${books.sales
      .find(({ lines }) => lines?.[0].price === 120)!
      .id.slice(-6)
      .toUpperCase()},,,Soap,3401,10,101.69,1000.00,90.00,90.00,0.00,1180.00`,
    "2026-07-20,Credit Note,CN-0003,,,Soap,3401,2,100,200.00,18.00,18.00,0.00,236.00",
    "2026-07-20,Credit Note,CN-0002,Meena Shah,,Soap,3401,100,100,10000.00,0.00,0.00,1800.00,11800.00",
    `2026-07-20,Credit Note,CN-0001,Sri & Sons,${PUNE_BUYER},Soap,3401,1,1000,1000.00,90.00,90.00,0.00,1180.00`,
    "",
    "Grand total: ₹1,10,764",
  ]);
});

it("leaves the freight of an invoice out of the grand total, also once only its sale is left", () => {
  const { getState, setState } = createBiz(createTestPlatform());
  setState(books);
  getState().deleteInvoice(getState().invoices.find(({ no }) => no === "INV-0001")!.id);
  // INV-0001 came to 4630 with its freight but its lines to 4590, so counting the sale in full
  // would give 1,10,804.
  expect(rowsOf(tallyCsv(gstSummary(getState(), JULY))).at(-1)).toBe("Grand total: ₹1,10,764");
});

it("has figures for a day of counter sales only, and none for a day without any", () => {
  const day = (date: string) => gstSummary(books, { start: date, end: date });
  expect(day("2026-07-10")).toMatchObject({ isEmpty: false, rates: [{ rate: 18, txval: 1000, camt: 90, samt: 90 }] });
  expect(day("2026-07-11").isEmpty).toBe(true);
});

// Dates are compared as text, so an end of 2026-02-31 passes as "at least the 28th"; 2028 is a
// leap year, where the 28th falls one day short.
it.each([
  ["2026-02-01", "2026-02-28", true],
  ["2026-02-01", "2026-02-31", true],
  ["2028-02-01", "2028-02-28", false],
  ["2026-02-02", "2026-02-28", false],
  ["2026-02-01", "2026-03-31", false],
])("takes %s to %s for a whole month: %s", (start, end, isWhole) => {
  expect(isWholeMonth({ start, end })).toBe(isWhole);
});
