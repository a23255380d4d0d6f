import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { round2 } from "@/base/money";
import { itemsTotal } from "@/store/gst/gst";
import { noteWorth } from "@/store/parties/dues";
import type { BusinessDocument } from "@/store/records/document";
import type { DebitNote } from "@/store/records/parties";
import type { CreditNote, Invoice } from "@/store/records/sales";

/** A credit note in the shape of an invoice, ready to be printed like one. */
export function creditNotePaper(note: CreditNote, { invoices }: Pick<BusinessDocument, "invoices">): Invoice {
  const invoice = invoices.find(({ id }) => id === note.invoiceId);
  return {
    ...notePaper(note, noteWorth(note), invoice ? against(`invoice ${invoice.no}`, invoice) : "Against a counter sale"),
    title: "CREDIT NOTE",
    billTo: note.customer,
    billPhone: note.custPhone ?? "",
    billAddress: invoice?.billAddress ?? "",
    billGstin: note.custGstin ?? "",
    ...(invoice?.gstStatus && { gstStatus: invoice.gstStatus }),
  };
}

/** The same for a debit note, addressed to the supplier. */
export function debitNotePaper(
  note: DebitNote,
  { purchaseBills, suppliers }: Pick<BusinessDocument, "purchaseBills" | "suppliers">,
): Invoice {
  const bill = purchaseBills.find(({ id }) => id === note.billId);
  const supplier = suppliers.find(({ id }) => id === note.supplierId);
  return {
    ...notePaper(note, note.total, bill ? against(`supplier bill ${bill.billNo || "—"}`, bill) : ""),
    title: "DEBIT NOTE",
    billTo: supplier?.name || "Supplier",
    billPhone: supplier?.phone ?? "",
    billAddress: supplier?.address ?? "",
    billGstin: supplier?.gstin ?? "",
  };
}

const against = (what: string, { date }: { date: string }) => `Against ${what} dated ${fmtDate(date)}`;

/** What the lines of a note leave of its worth is round-off: that of the bill, or what its other returns left over. */
function notePaper(note: CreditNote | DebitNote, worth: number, context: string) {
  const { id, no, date, items, reason } = note;
  const taxType = "taxType" in note ? note.taxType : "cgst-sgst";
  return {
    id,
    no,
    date,
    billEmail: "",
    items: items.map((item) => ({ ...item, hsn: item.hsn ?? "" })),
    taxType,
    roundedBy: round2(worth - itemsTotal(items, taxType)),
    note: inOneLine(context, reason && `Reason: ${reason}`),
  };
}
