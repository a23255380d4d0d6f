import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { AuditEntry } from "../records/activity";
import type { BusinessDocument } from "../records/document";
import type { Payment } from "../records/sales";

type Khata = Pick<BusinessDocument, "sales" | "contacts" | "supplierPayments">;

/** A part of a receipt: what it paid of a bill, or of old udhar where it names no sale. Or one of what a supplier got. */
interface ReceiptPart {
  payment: Pick<Payment, "id" | "amount" | "mode" | "group">;
  saleId?: string;
  supplierId?: string;
}

/** The payment of which an entry of the activity log tells, if any. */
export const paymentIn = ({ action, entityId, undo }: AuditEntry): string | undefined =>
  action === "party.payment" || action === "supplier.payment"
    ? entityId
    : action === "sale.payment"
      ? undo?.paymentId
      : undefined;

/**
 * The whole receipt that a payment belongs to: it may have gone to several bills and old udhar, with the TDS beside it. A
 * supplier's payment has its TDS beside it, too.
 */
export function receiptOf({ sales, contacts, supplierPayments }: Khata, paymentId: string): ReceiptPart[] {
  const all = [
    ...contacts.flatMap(({ openingPayments = [] }) => openingPayments.map((payment): ReceiptPart => ({ payment }))),
    ...sales.flatMap(({ id: saleId, payments = [] }) => payments.map((payment): ReceiptPart => ({ payment, saleId }))),
    ...supplierPayments.map((payment): ReceiptPart => ({ payment, supplierId: payment.supplierId })),
  ];
  const asked = all.find(({ payment }) => payment.id === paymentId);
  const group = asked?.payment.group;
  return group ? all.filter(({ payment }) => payment.group === group) : asked ? [asked] : [];
}

/** Says how much goes back with the undo of a payment that is only a part of a receipt. Else empty. */
export function wholeReceipt(entry: AuditEntry, books: Khata): string {
  const parts = receiptOf(books, paymentIn(entry) ?? "");
  if (parts.length < 2) return "";
  const sum = inr(roundPaise(sumOf(parts, ({ payment }) => payment.amount)));
  const tds = parts.some(({ payment }) => payment.mode === "tds") ? ", TDS included" : "";
  const what = entry.action === "supplier.payment" ? "payment" : "receipt";
  return `The whole ${what} of ${sum} goes back${tds}.`;
}
