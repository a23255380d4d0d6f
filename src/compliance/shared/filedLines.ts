import { round2 } from "@/base/money";
import { lineTotals, sellerWhenSold, showGstOnDocs } from "@/store/gst/gst";
import { inclusiveTax, type InvoiceIndex } from "@/store/gst/profit";
import type { Business } from "@/store/records/business";
import type { CreditNoteItem, InvoiceItem, Sale, SaleLine, TaxType } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { creditedLines } from "@/store/sales/soldBill";

/** Taxable value, IGST, CGST, SGST and cess, by the portal's names. They are rounded only when written. */
export interface Gstr1Amounts {
  txval: number;
  iamt: number;
  camt: number;
  samt: number;
  csamt: number;
}

/** A line of an invoice, a return or a counter sale as every tax table counts it. */
export interface FiledLine extends Gstr1Amounts {
  item: CreditNoteItem;
  /** Its true GST rate. */
  rt: number;
  /** Of returned goods: the line of their bill, in whose unit they are counted. */
  billed?: InvoiceItem;
  /** Sold at the counter at 0 % only because nobody gave the item a rate. */
  isUnrated?: boolean;
}

export type ProductIndex = ReadonlyMap<string | undefined, Product>;

/** The start of a sum. */
export const noAmounts = (): Gstr1Amounts => ({ txval: 0, iamt: 0, camt: 0, samt: 0, csamt: 0 });

/** Adds to a running sum, in place; a return has the sign -1. */
export function addAmounts(sum: Gstr1Amounts, more: Gstr1Amounts, sign = 1): void {
  sum.txval += sign * more.txval;
  sum.iamt += sign * more.iamt;
  sum.camt += sign * more.camt;
  sum.samt += sign * more.samt;
  sum.csamt += sign * more.csamt;
}

/** The amounts of some lines together. */
export function sumAmounts(lines: readonly Gstr1Amounts[]): Gstr1Amounts {
  const sum = noAmounts();
  for (const line of lines) addAmounts(sum, line);
  return sum;
}

/** A part of some amounts, such as that of the goods which came back, not rounded. */
export function partOf<Amounts extends Gstr1Amounts>(whole: Amounts, share: number): Amounts {
  const { txval, iamt, camt, samt, csamt } = whole;
  const part = { txval: txval * share, iamt: iamt * share, camt: camt * share, samt: samt * share };
  return { ...whole, ...part, csamt: csamt * share };
}

/** Amounts to the paisa, as they are written. */
export const roundedAmounts = ({ txval, iamt, camt, samt, csamt }: Gstr1Amounts): Gstr1Amounts => ({
  txval: round2(txval),
  iamt: round2(iamt),
  camt: round2(camt),
  samt: round2(samt),
  csamt: round2(csamt),
});

/** The GST of a line or a sum, without the cess. */
export const gstOf = ({ iamt, camt, samt }: Gstr1Amounts) => camt + samt + iamt;

/** The row of a table under a key, opened at its first use. */
export function rowUnder<Key, Row>(table: Map<Key, Row>, key: Key, open: () => Row): Row {
  let row = table.get(key);
  if (!row) table.set(key, (row = open()));
  return row;
}

/** The lines of an invoice or a credit note. Goods from the counter come back with the tax inside their price. */
export function filedLines({ items, taxType }: { items: readonly CreditNoteItem[]; taxType: TaxType }): FiledLine[] {
  return items.map((item) => {
    const { taxable, igst, cgst, sgst, cess } = lineTotals(item, taxType);
    if (item.soldGst) return taxTakenOut(item, taxable, item.soldGst, taxType);
    return { item, rt: item.gstRate || 0, txval: taxable, iamt: igst, camt: cgst, samt: sgst, csamt: cess };
  });
}

function taxTakenOut(item: CreditNoteItem, paid: number, rt: number, taxType?: TaxType): FiledLine {
  const tax = inclusiveTax(paid, rt);
  const [iamt, half] = taxType === "igst" ? [tax, 0] : [0, tax / 2];
  return { item, rt, txval: paid - tax, iamt, camt: half, samt: half, csamt: 0 };
}

/** A sale that no invoice covers, and what its lines count for. */
export interface CounterBill {
  sale: Sale;
  lines: FiledLine[];
}

/** The number on a counter sale's receipt. */
export const receiptNo = ({ id }: Sale) => id.slice(-6).toUpperCase();

type Seller = Pick<Business, "gstStatus">;

/** What tells how a counter sale is taxed. */
export interface CounterBooks {
  /** Those of any date. */
  invoices: InvoiceIndex;
  products: ProductIndex;
  business: Seller;
}

/** Whether a counter sale belongs in the tax tables of its month. */
const hadGst = (sale: Sale, seller: Seller) => showGstOnDocs(sellerWhenSold(sale, seller));

/** The sales without an invoice, also because theirs was deleted. Where bills show no GST, there is none in them. */
export function counterBills(sales: readonly Sale[], { invoices, products, business }: CounterBooks): CounterBill[] {
  return sales.flatMap((sale) => {
    const { invoiceId, lines = [] } = sale;
    if (invoiceId && invoices.has(invoiceId)) return [];
    // Filed as a return would credit them, the sale and its return cancel out.
    const keepsRates = lines.some((line) => line.billed);
    const filed = keepsRates
      ? filedLines({ items: creditedLines(sale, products), taxType: "cgst-sgst" })
      : spreadOver(lines, sale.amount, products, hadGst(sale, business));
    for (const [place, line] of filed.entries()) {
      const { billed, gst } = lines[place];
      line.isUnrated = line.rt === 0 && !billed && gst !== 0 && products.get(line.item.productId)?.gstRate !== 0;
    }
    return filed.length > 0 ? [{ sale, lines: filed }] : [];
  });
}

/** The lines of those sales for the tax tables, which hold none that were sold without GST. */
export const taxedLines = (bills: readonly CounterBill[], seller: Seller): FiledLine[] =>
  bills.flatMap(({ sale, lines }) => (hadGst(sale, seller) ? lines : []));

/** What was paid, shared among the lines: that carries a discount on the whole bill into them. */
function spreadOver(lines: readonly SaleLine[], amount: number, products: ProductIndex, hasGst: boolean): FiledLine[] {
  const listValue = lines.reduce((sum, line) => sum + line.qty * line.price, 0);
  if (!(listValue > 0)) return [];
  const scale = amount / listValue;
  return lines.map(({ productId, name, qty, price, gst, hsn, formerUnits }) => {
    const product = products.get(productId);
    const soldGst = hasGst ? (gst ?? product?.gstRate ?? 0) : 0;
    const item = { productId, name, hsn: product?.hsn || hsn, qty, rate: price, gstRate: 0, soldGst, formerUnits };
    return taxTakenOut(item, qty * price * scale, soldGst);
  });
}
