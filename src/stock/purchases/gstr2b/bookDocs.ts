import { indexById } from "@/base/lists";
import { round2 } from "@/base/money";
import { purchaseTax, purchaseTaxType, unclaimedBills } from "@/compliance/shared/purchaseTax";
import { standingReturns } from "@/store/parties/ledger";
import type { BusinessDocument } from "@/store/records/document";
import type { DebitNote, PurchaseBill, Supplier } from "@/store/records/parties";
import type { InvoiceItem } from "@/store/records/sales";

/** A purchase bill or a debit note, as it is compared with what was filed. */
export interface BookDoc {
  id: string;
  supplier: string;
  no: string;
  date: string;
  total: number;
  tax: number;
  /** Whether the business claims that tax back. */
  itc: boolean;
  /** Goods that went back are the supplier's credit note. */
  kind: "invoice" | "credit";
  /** The supplier's GSTIN; empty when none is saved. */
  ctin: string;
}

type PurchaseBooks = Pick<BusinessDocument, "business" | "purchaseBills" | "debitNotes" | "suppliers" | "assets">;

/** A GSTIN as it is compared. */
export const gstinOf = (holder?: { gstin?: string }) => holder?.gstin?.trim().toUpperCase() ?? "";

/** All tax on a supplier's goods, cess included. */
function billTax(items: readonly InvoiceItem[], supplier: Supplier | undefined, business: { gstin?: string }) {
  const { cgst, sgst, igst, cess } = purchaseTax(items, purchaseTaxType(supplier, business));
  return round2(cgst + sgst + igst + cess);
}

/** Every purchase bill, then every debit note whose bill was not deleted. */
export function bookDocs(books: PurchaseBooks): BookDoc[] {
  const { business, purchaseBills, debitNotes, suppliers } = books;
  const byId = indexById(suppliers);
  const unclaimed = unclaimedBills(books);
  function docOf(
    { id, supplierId = "", date, total, items }: PurchaseBill | DebitNote,
    no: string,
    kind: BookDoc["kind"],
    billId?: string,
  ): BookDoc {
    const supplier = byId.get(supplierId);
    const tax = billTax(items, supplier, business);
    const itc = !unclaimed.has(billId);
    return { id, supplier: supplier?.name ?? "Supplier", no, date, total, tax, itc, kind, ctin: gstinOf(supplier) };
  }
  return [
    ...purchaseBills.map((bill) => docOf(bill, bill.billNo ?? "", "invoice", bill.id)),
    ...standingReturns(debitNotes, purchaseBills).map((note) => docOf(note, note.no, "credit", note.billId)),
  ];
}
