import { daysInMonth } from "@/base/dates";
import { round2 } from "@/base/money";
import { showGstOnDocs } from "@/store/gst/gst";
import type { InvoiceIndex } from "@/store/gst/profit";
import type { Invoice } from "@/store/records/sales";
import type { ReportPeriod } from "@/store/sales/profitReport";
import { pieces, roundQty4 } from "@/store/sales/returns";
import { countsToday } from "@/store/stock/units";
import { invoiceGstin, isFiled, noteGstin } from "../../shared/buyer";
import {
  addAmounts,
  filedLines,
  gstOf,
  noAmounts,
  rowUnder,
  type CounterBill,
  type FiledLine,
  type Gstr1Amounts,
} from "../../shared/filedLines";
import type { FiledNote } from "../../shared/filedNotes";
import { fullHsn } from "../../shared/goodsCodes";
import { taxPapers, type TaxBooks } from "../../shared/taxPapers";

interface RateTaxRow extends Gstr1Amounts {
  rate: number;
}

interface HsnSummaryRow {
  hsn: string;
  qty: number;
  taxable: number;
  tax: number;
  rate: number;
}

/** What a period sold, less what came back. */
export interface GstSummary {
  /** Without those by which nothing was supplied. */
  invoices: Invoice[];
  /** The sales without an invoice. */
  counter: CounterBill[];
  /** Without the returns of deleted sales. */
  notes: FiledNote[];
  /** Those of them that the tables below subtract. */
  deducted: FiledNote[];
  /** The invoices with a buyer's GSTIN. */
  b2b: Invoice[];
  /** How many have none. */
  b2cCount: number;
  /** Of any date. */
  invoicesById: InvoiceIndex;
  rates: RateTaxRow[];
  /** The same for buyers without a GSTIN only. */
  b2cRates: RateTaxRow[];
  hsn: HsnSummaryRow[];
  /** Whether GSTR-1 is filed for it: not by composition dealers, unless they charged GST then. */
  isFiled: boolean;
  isEmpty: boolean;
}

type Days = Pick<ReportPeriod, "start" | "end">;

export const NO_HSN = "—";

const isWithin = ({ start, end }: Days, date: string) => date >= start && date <= end;

/** The records of a period, in their order. */
export const ofPeriod = <T extends { date: string }>(records: readonly T[], period: Days) =>
  records.filter(({ date }) => isWithin(period, date));

/** The portal takes one calendar month at a time. */
export function isWholeMonth({ start, end }: Days): boolean {
  const month = start.slice(0, 7);
  return start.endsWith("-01") && end.startsWith(month) && end >= `${month}-${daysInMonth(month)}`;
}

/** The tax of a period by rate and by HSN code: the same lines as in the GSTR-1 file. */
export function gstSummary(books: TaxBooks, period: Days): GstSummary {
  const papers = taxPapers(books, (date) => isWithin(period, date));
  const { invoices, counter, counterLines, notes, invoicesById, products } = papers;

  const [rates, b2cRates] = [new Map<number, RateTaxRow>(), new Map<number, RateTaxRow>()];
  const codes = new Map<string, HsnSummaryRow>();
  const count = (lines: readonly FiledLine[], gstin: string, sign: number) => {
    for (const line of lines) {
      const product = products.get(line.item.productId ?? "");
      const [rate, hsn] = [line.rt, fullHsn(line.item, product) || NO_HSN];
      const newRate = () => ({ rate, ...noAmounts() });
      addAmounts(rowUnder(rates, rate, newRate), line, sign);
      if (!gstin) addAmounts(rowUnder(b2cRates, rate, newRate), line, sign);
      const row = rowUnder(codes, `${hsn} ${rate}`, () => ({ hsn, qty: 0, taxable: 0, tax: 0, rate }));
      row.qty += sign * pieces(line.item) * countsToday(product, line.item);
      row.taxable += sign * line.txval;
      row.tax += sign * gstOf(line);
    }
  };
  const inReturn = invoices.filter(isFiled);
  const b2b = inReturn.filter((invoice) => invoiceGstin(invoice));
  for (const invoice of inReturn) count(filedLines(invoice), invoiceGstin(invoice), 1);
  count(counterLines, "", 1);
  for (const note of notes.filed) count(note.lines, noteGstin(note, invoicesById.get(note.invoiceId ?? "")), -1);

  const byRate = (table: typeof rates) => [...table.values()].sort((a, b) => a.rate - b.rate);
  return {
    invoices,
    counter,
    notes: notes.standing,
    deducted: notes.filed,
    b2b,
    b2cCount: inReturn.length - b2b.length,
    invoicesById,
    rates: byRate(rates),
    b2cRates: byRate(b2cRates),
    hsn: [...codes.values()]
      .map((row) => ({ ...row, qty: roundQty4(row.qty), taxable: round2(row.taxable), tax: round2(row.tax) }))
      .sort((a, b) => b.taxable - a.taxable),
    isFiled: showGstOnDocs(books.business) || rates.size > 0,
    isEmpty: invoices.length + notes.standing.length + notes.orphaned.length + counter.length === 0,
  };
}
