import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { round2 } from "@/base/money";
import { noteOnBill } from "@/compliance/shared/filedNotes";
import { purchaseTaxType } from "@/compliance/shared/purchaseTax";
import { itemsTotal } from "@/store/gst/gst";
import { inclusiveTax } from "@/store/gst/profit";
import { GST_STATE_CODES } from "@/store/gst/states";
import { noteWorth } from "@/store/parties/dues";
import type { BusinessDocument } from "@/store/records/document";
import type { DebitNote } from "@/store/records/parties";
import type { CreditNote, CreditNoteItem, Invoice, Sale, TaxType } from "@/store/records/sales";

/** A credit note in the shape of an invoice, ready to be printed like one. */
export function creditNotePaper(
  written: CreditNote,
  { invoices, sales }: Pick<BusinessDocument, "invoices" | "sales">,
): Invoice {
  const invoiceOf = (record?: CreditNote | Sale) => invoices.find(({ id }) => id === record?.invoiceId);
  const own = invoiceOf(written);
  const sale = own ? undefined : sales.find(({ id }) => id === written.saleId);
  const invoice = own ?? invoiceOf(sale);
  const note = noteOnBill(written, { invoice, sale });
  const context = invoice ? against(`invoice ${invoice.no}`, invoice) : "Against a counter sale";
  const { gstStatus } = invoice ?? sale ?? {};
  return {
    ...notePaper(note, note.taxType, noteWorth(note), context),
    title: "CREDIT NOTE",
    billTo: note.customer,
    billPhone: note.custPhone ?? "",
    billAddress: invoice?.billAddress ?? "",
    billGstin: note.custGstin ?? "",
    ...(gstStatus && { gstStatus }),
  };
}

/** The same for a debit note, addressed to the supplier. */
export function debitNotePaper(
  note: DebitNote,
  { purchaseBills, suppliers, business }: Pick<BusinessDocument, "purchaseBills" | "suppliers" | "business">,
): Invoice {
  const bill = purchaseBills.find(({ id }) => id === note.billId);
  const supplier = suppliers.find(({ id }) => id === note.supplierId);
  const context = bill ? against(`supplier bill ${bill.billNo || "—"}`, bill) : "";
  // Without a GSTIN, the address tells the shop's state.
  const state = GST_STATE_CODES.find(({ name }) => name.replaceAll("&", "and") === business.state);
  const taxType = purchaseTaxType(supplier, { gstin: business.gstin || state?.code });
  return {
    ...notePaper(note, taxType, note.total, context),
    // The GST is that of the supplier's bill, also where the shop itself charges none.
    ...(note.items.some(({ gstRate }) => gstRate) && { gstStatus: "registered" as const }),
    title: "DEBIT NOTE",
    billTo: supplier?.name || "Supplier",
    billPhone: supplier?.phone ?? "",
    billAddress: supplier?.address ?? "",
    billGstin: supplier?.gstin ?? "",
  };
}

const against = (what: string, { date }: { date: string }) => `Against ${what} dated ${fmtDate(date)}`;

/** Goods come back to the counter at the price paid. The paper shows the GST inside it, as the return of the month does. */
const taxedLine = ({ soldGst, ...item }: CreditNoteItem) => ({
  ...item,
  hsn: item.hsn ?? "",
  ...(soldGst && { rate: item.rate - inclusiveTax(item.rate, soldGst), gstRate: soldGst }),
});

/** What the lines of a note leave of its worth is round-off: that of the bill, or what its other returns left over. */
function notePaper(note: CreditNote | DebitNote, taxType: TaxType, worth: number, context: string) {
  const { id, no, date, reason } = note;
  const items = note.items.map(taxedLine);
  return {
    id,
    no,
    date,
    billEmail: "",
    items,
    taxType,
    roundedBy: round2(worth - itemsTotal(items, taxType)),
    note: inOneLine(context, reason && `Reason: ${reason}`),
  };
}
