import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { noteWorth } from "@/store/parties/dues";
import type { BusinessDocument } from "@/store/records/document";
import type { DebitNote } from "@/store/records/parties";
import type { CreditNote, Invoice } from "@/store/records/sales";

/** A credit note in the shape of an invoice, ready to be printed like one. */
export function creditNotePaper(note: CreditNote, { invoices }: Pick<BusinessDocument, "invoices">): Invoice {
  const invoice = invoices.find(({ id }) => id === note.invoiceId);
  return {
    ...notePaper(note, invoice ? against(`invoice ${invoice.no}`, invoice) : "Against a counter sale"),
    title: "CREDIT NOTE",
    billTo: note.customer,
    billPhone: note.custPhone ?? "",
    billAddress: invoice?.billAddress ?? "",
    billGstin: note.custGstin ?? "",
    taxType: note.taxType,
    roundOff: noteWorth(note) === Math.round(note.total),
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
    ...notePaper(note, bill ? against(`supplier bill ${bill.billNo || "—"}`, bill) : ""),
    title: "DEBIT NOTE",
    billTo: supplier?.name || "Supplier",
    billPhone: supplier?.phone ?? "",
    billAddress: supplier?.address ?? "",
    billGstin: supplier?.gstin ?? "",
    taxType: "cgst-sgst",
  };
}

const against = (what: string, { date }: { date: string }) => `Against ${what} dated ${fmtDate(date)}`;

function notePaper({ id, no, date, items, reason }: CreditNote | DebitNote, context: string) {
  return {
    id,
    no,
    date,
    billEmail: "",
    items: items.map((item) => ({ ...item, hsn: item.hsn ?? "" })),
    note: inOneLine(context, reason && `Reason: ${reason}`),
  };
}
