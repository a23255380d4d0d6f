import { cleanGstin } from "@/base/gstin";
import { byText } from "@/base/lists";
import { round2 } from "@/base/money";
import { onDates } from "@/base/onDates";
import { fyOf } from "@/store/assets/depreciation";
import { gstinChecksum, gstinState, invoiceTotals } from "@/store/gst/gst";
import { noteWorth } from "@/store/parties/dues";
import type { Business } from "@/store/records/business";
import type { CreditNote, Invoice } from "@/store/records/sales";
import { invoiceGstin, isFiled, noteGstin, stateCode, supplyState } from "./buyer";
import { filedLines, rowUnder, type FiledLine, type ProductIndex } from "./filedLines";
import type { FiledNote } from "./filedNotes";
import { b2csTable, docRanges, hsnTable, rateItems } from "./gstr1Tables";
import { doubledNumbers, invoiceWarnings, itemWarnings, portalNo } from "./gstr1Warnings";
import { taxPapers, type TaxBooks } from "./taxPapers";

/** A consumer's bill to another state is listed by itself above this total. */
const LARGE_BILL = 100_000;

type Filing = ReturnType<typeof newFiling>;

/** One month's sales as the upload file of the GST portal, and what the portal is likely to refuse. Nothing stops it. */
export function gstr1Json(
  allInvoices: readonly Invoice[],
  allNotes: readonly CreditNote[],
  business: Pick<Business, "gstin" | "gstStatus">,
  month: string,
  { sales = [], products = [], jewellerySales = [] }: Partial<TaxBooks> = {},
) {
  const inMonth = (date: string) => date.startsWith(month);
  const inYear = (date: string) => fyOf(date) === fyOf(month);
  const papers = taxPapers(
    { invoices: allInvoices, creditNotes: allNotes, business, sales, products, jewellerySales },
    inMonth,
  );
  const { doubled, untaxed, counterLines, invoicesById } = papers;
  const issued = papers.issued.filter(isFiled).sort(byDateAndNo);
  const invoices = issued.filter(({ id }) => !untaxed.has(id));
  const notes = allNotes.filter(({ date }) => inMonth(date)).sort(byDateAndNo);

  const filing = newFiling(gstinState(business.gstin), papers.products);
  const { b2b, b2cl, b2cs, cdnr, cdnur, hsnB2b, hsnB2c, warnings } = filing;
  if (!gstinChecksum(business.gstin))
    warnings.push("Your GSTIN is missing or wrong (Settings > Business). The portal will reject the file.");
  for (const invoice of invoices) fileInvoice(filing, invoice);
  warnings.push(
    ...doubledNumbers(
      invoices,
      onDates(allInvoices, inYear).filter((invoice) => isFiled(invoice) && !untaxed.has(invoice.id)),
      ({ billTo }) => billTo,
    ),
    ...doubledNumbers(notes, onDates(allNotes, inYear), ({ customer }) => customer),
  );
  for (const { invoice, counted } of doubled)
    if (issued.includes(invoice))
      warnings.push(
        `${invoice.no}: made of the same sale as ${counted.no}, so it is left out. Delete the one that the buyer does not have.`,
      );
  for (const line of counterLines) fileCounterLine(filing, line);
  warnings.push(...itemWarnings(counterLines, invoices, papers.products));
  for (const note of papers.notes.filed.sort(byDateAndNo))
    fileNote(filing, note, invoicesById.get(note.invoiceId ?? ""));
  for (const { no } of papers.notes.orphaned.sort(byDateAndNo))
    warnings.push(`${no}: its sale was deleted, so this credit note is left out too.`);
  for (const hsn of [...hsnB2b.overReturned(), ...hsnB2c.overReturned()])
    warnings.push(`HSN ${hsn}: returns are more than sales this month, quantity sent as 0.`);

  const series = [
    { doc_num: 1, docs: docRanges(issued, untaxed) },
    { doc_num: 5, docs: docRanges(notes) },
  ];
  const json = {
    gstin: cleanGstin(business.gstin),
    fp: month.slice(5, 7) + month.slice(0, 4),
    version: "GST3.1.6",
    hash: "hash",
    ...withoutEmpty({
      b2b: [...b2b].map(([ctin, inv]) => ({ ctin, inv })),
      b2cl: [...b2cl].map(([pos, inv]) => ({ pos, inv })),
      b2cs: b2cs.rows(),
      cdnr: [...cdnr].map(([ctin, nt]) => ({ ctin, nt })),
      cdnur,
    }),
    hsn: { hsn_b2b: hsnB2b.hsnRows(), hsn_b2c: hsnB2c.hsnRows() },
    doc_issue: { doc_det: series.filter(({ docs }) => docs.length > 0) },
  };
  return { json, warnings: [...new Set(warnings)] };
}

type Entry = { val: number; itms: ReturnType<typeof rateItems>; [key: string]: unknown };

/** The sections while they fill. The portal's names: b2b and cdnr with a buyer's GSTIN, the others without. */
function newFiling(own: string, products: ProductIndex) {
  return {
    own,
    b2b: new Map<string, Entry[]>(),
    b2cl: new Map<string, Entry[]>(),
    b2cs: b2csTable(),
    cdnr: new Map<string, Entry[]>(),
    cdnur: [] as Entry[],
    hsnB2b: hsnTable(products),
    hsnB2c: hsnTable(products),
    warnings: [] as string[],
  };
}

function fileInvoice({ own, b2b, b2cl, b2cs, hsnB2b, hsnB2c, warnings }: Filing, invoice: Invoice) {
  const lines = filedLines(invoice);
  const gstin = invoiceGstin(invoice);
  const pos = stateCode(supplyState(invoice) || own);
  const head = { inum: portalNo(invoice.no), idt: dashedDate(invoice.date), val: invoiceTotals(invoice).grandTotal };
  const itms = rateItems(lines, invoice.taxType);

  if (gstin) {
    const rchrg = invoice.reverseCharge ? "Y" : "N";
    rowUnder(b2b, gstin, () => []).push({ ...head, pos, rchrg, inv_typ: "R", itms });
  }
  // A consumer's large bill stands under its state, and the portal refuses a file that names it again, or a kind of bill.
  else if (isLarge(invoice)) rowUnder(b2cl, pos, () => []).push({ ...head, itms });
  else b2cs.add(lines, invoice.taxType, pos);
  (gstin ? hsnB2b : hsnB2c).add(lines);
  warnings.push(...invoiceWarnings(invoice, pos, own));
}

function fileCounterLine({ own, b2cs, hsnB2c }: Filing, line: FiledLine) {
  b2cs.add([line], "cgst-sgst", stateCode(own));
  hsnB2c.add([line]);
}

function fileNote({ own, cdnr, cdnur, b2cs, hsnB2b, hsnB2c, warnings }: Filing, note: FiledNote, invoice?: Invoice) {
  const { no, taxType, lines } = note;
  const gstin = noteGstin(note, invoice);
  const pos = stateCode(invoice ? supplyState(invoice) || own : taxType === "igst" ? gstinState(gstin) : own);
  const head = { ntty: "C", nt_num: portalNo(no), nt_dt: dashedDate(note.date), val: round2(noteWorth(note)), pos };

  if (gstin)
    rowUnder(cdnr, gstin, () => []).push({ ...head, rchrg: "N", inv_typ: "R", itms: rateItems(lines, taxType) });
  else if (invoice && isLarge(invoice)) cdnur.push({ typ: "B2CL", ...head, itms: rateItems(lines, "igst") });
  else {
    if (pos === "00") warnings.push(`${no}: credit note state unknown, counted in your own state.`);
    b2cs.add(lines, taxType, pos === "00" ? stateCode(own) : pos, -1);
  }
  (gstin ? hsnB2b : hsnB2c).add(lines, -1);
}

const isLarge = (invoice: Invoice) => invoice.taxType === "igst" && invoiceTotals(invoice).grandTotal > LARGE_BILL;

const byDateAndNo = (a: Invoice | CreditNote, b: Invoice | CreditNote) => byText(a.date, b.date) || byText(a.no, b.no);

const dashedDate = (date: string) => date.split("-").reverse().join("-");

const withoutEmpty = <Sections extends Record<string, unknown[]>>(sections: Sections) =>
  Object.fromEntries(Object.entries(sections).filter(([, list]) => list.length > 0)) as Partial<Sections>;
