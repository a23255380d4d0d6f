/*
 * Turns a finished GstSummary into three CSV texts: the GSTR-1 for reading, the goods by HSN code
 * and a line-by-line list for the accountant. The first two print tables that the summary has
 * already netted of returns. The third starts from the documents themselves, so it also holds
 * bills and notes that GSTR-1 leaves out, and it does its own subtraction for the grand total.
 */
import { toCSV, type CsvCell } from "@/base/csv";
import { inr, round2 } from "@/base/money";
import { itemsTotal } from "@/store/gst/gst";
import { inclusiveTax } from "@/store/gst/profit";
import type { CreditNoteItem, Invoice } from "@/store/records/sales";
import { filedLines, gstOf, receiptNo, sumAmounts, type FiledLine, type Gstr1Amounts } from "../../shared/filedLines";
import type { FiledNote } from "../../shared/filedNotes";
import type { GstSummary } from "./gstPeriod";

/**
 * The order is shared with amountCells, whose four cells must be followed by one for the total.
 */
const AMOUNTS = ["Taxable", "CGST", "SGST", "IGST", "Total"];

/**
 * round2 decides the paisa and toFixed only pads, so 4000 becomes "4000.00".
 */
const paise = (amount: number) => round2(amount).toFixed(2);
const amountCells = ({ txval, camt, samt, iamt }: Gstr1Amounts) => [txval, camt, samt, iamt].map(paise);

/** The amounts of a document's lines; its charges and round-off are not in them. */
const documentCells = ({ items, taxType }: Invoice | FiledNote, lines: readonly FiledLine[]) => [
  ...amountCells(sumAmounts(lines)),
  itemsTotal(items, taxType),
];

/** The period's GSTR-1 for reading: the bills to businesses, the sales to consumers by rate, and the returns. */
export function gstr1Csv(
  { b2b, b2cCount, b2cRates, deducted, invoicesById }: GstSummary,
  label: string,
  gstin: string,
) {
  const noteRows: CsvCell[][] = [
    [],
    ["Credit notes (CDNR with buyer GSTIN, CDNUR without) — already deducted above"],
    ["Note No", "Date", "Party", "Party GSTIN", "Against invoice", ...AMOUNTS],
    ...deducted.map((note) => {
      // The index holds invoices of any date, so a July note can name a June bill. A note without
      // a known invoice gets an empty cell, which keeps the amounts in their columns.
      const against = invoicesById.get(note.invoiceId ?? "")?.no;
      return [note.no, note.date, note.customer, note.custGstin, against, ...documentCells(note, note.lines)];
    }),
  ];
  // The number of consumer invoices is for the whole period and repeats in each rate row, since
  // one invoice can have lines at several rates. The credit note block brings its own blank row
  // and is dropped when nothing was deducted.
  return toCSV([
    [`GSTR-1 summary — ${label}`, `Seller GSTIN: ${gstin || "—"}`],
    [],
    ["B2B invoices (with buyer GSTIN)"],
    ["Invoice No", "Date", "Buyer", "Buyer GSTIN", ...AMOUNTS],
    ...b2b.map((invoice) => [
      invoice.no,
      invoice.date,
      invoice.billTo,
      invoice.billGstin,
      ...documentCells(invoice, filedLines(invoice)),
    ]),
    [],
    ["B2C summary (no buyer GSTIN)"],
    ["Invoices", ...AMOUNTS],
    ...b2cRates.map((row) => [
      `Rate ${row.rate}% (${b2cCount} inv)`,
      ...amountCells(row),
      paise(row.txval + gstOf(row)),
    ]),
    ...(deducted.length > 0 ? noteRows : []),
  ]);
}

/** The period's goods by HSN code. */
export function hsnCsv(summary: GstSummary, label: string): string {
  return toCSV([
    [`HSN summary — ${label}`],
    ["HSN", "Qty", "Taxable", "Tax", "GST%"],
    ...summary.hsn.map(({ hsn, qty, taxable, tax, rate }) => [hsn, qty, paise(taxable), paise(tax), rate]),
  ]);
}

/** Every line of the period's sales and returns, for the accountant. */
export function tallyCsv({ invoices, counter, notes }: GstSummary): string {
  // The paper cells fill the first five columns, from date to GSTIN; counter sales pass an empty
  // GSTIN so that the item cells don't move left.
  const rowsOf = (lines: readonly FiledLine[], ...paper: CsvCell[]) =>
    lines.map((line) => {
      const { item } = line;
      const amounts = [...amountCells(line), paise(taxIncluded(line))];
      return [...paper, item.name, item.hsn, item.qty, beforeTax(item), ...amounts];
    });
  // Freight and round-off stay out on both branches. For the test month the invoices give 4590 +
  // 118000 + 210 and the counter 1180, so 123980; notes of 13216 bring it to 110764.
  const billed =
    invoices.reduce((sum, invoice) => sum + itemsTotal(invoice.items, invoice.taxType), 0) +
    counter.reduce((sum, { lines }) => sum + taxIncluded(sumAmounts(lines)), 0);
  const credited = notes.reduce((sum, note) => sum + note.total, 0);
  return toCSV([
    [
      "Voucher Date",
      "Voucher Type",
      "Voucher No",
      "Party Name",
      "Party GSTIN",
      "Item",
      "HSN",
      "Qty",
      "Rate",
      ...AMOUNTS,
    ],
    ...invoices.flatMap((invoice) =>
      rowsOf(filedLines(invoice), invoice.date, "Sales", invoice.no, invoice.billTo, invoice.billGstin),
    ),
    ...counter.flatMap(({ sale, lines }) => rowsOf(lines, sale.date, "Sales", receiptNo(sale), sale.customer, "")),
    ...notes.flatMap((note) => rowsOf(note.lines, note.date, "Credit Note", note.no, note.customer, note.custGstin)),
    [],
    [`Grand total: ${inr(billed - credited)}`],
  ]);
}

/**
 * Cess is added here though it has no column, so a row's total can exceed its four shown amounts:
 * 1000 + 180 + a cess of 10 gives 1190.
 */
const taxIncluded = (amounts: Gstr1Amounts) => amounts.txval + gstOf(amounts) + amounts.csamt;

/**
 * With soldGst the rate is a price with tax inside, so 118 at 18% is listed as 100. Without it, or
 * at 0, the rate stands as it is.
 */
const beforeTax = ({ rate, soldGst }: CreditNoteItem) => (soldGst ? round2(rate - inclusiveTax(rate, soldGst)) : rate);
