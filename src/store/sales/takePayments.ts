import { uid } from "@/base/ids";
import { placeNear, withRecords } from "@/base/lists";
import type { New } from "../recordList";
import { owingAgain, saleBalance } from "../parties/dues";
import type { Payment, Sale } from "../records/sales";
import type { Slice } from "../slice";
import { paidInvoice } from "./invoiceSale";
import { saleRef } from "./saleLines";

/** Money that came in for one sale. */
export interface SaleReceipt {
  sale: Sale;
  payment: New<Payment> & { id?: string };
}

/** Records money against credit sales, all in one update, and closes those with nothing left to pay. */
export function takePayments({ get, set, scheduleSave }: Slice, receipts: readonly SaleReceipt[]): void {
  if (receipts.length === 0) return;
  const taken = receipts.map(({ sale, payment }) => ({ sale, payment: { ...payment, id: payment.id ?? uid("pay") } }));
  set(({ sales, invoices }) => {
    const paid = taken.map(({ sale, payment }) => ({
      place: placeNear(sales, sale.id, sales.indexOf(sale)),
      record: withPayment(sale, payment),
    }));
    const billed = paid.flatMap(({ place, record: sale }) => {
      // Both lists run back in time.
      const likely = (place / sales.length) * invoices.length;
      const found = sale.invoiceId ? placeNear(invoices, sale.invoiceId, likely) : -1;
      return found < 0 ? [] : [{ place: found, record: paidInvoice(invoices[found], sale) }];
    });
    return { sales: withRecords(sales, paid), invoices: withRecords(invoices, billed) };
  });

  for (const { sale, payment } of taken) {
    get().addAuditLog({
      action: "sale.payment",
      module: "sales",
      entityType: "sale",
      entityId: sale.id,
      summary: `Received ₹${payment.amount} (${payment.mode}) from ${sale.customer} against sale ${saleRef(sale.id)}`,
      undo: { paymentId: payment.id },
    });
  }
  scheduleSave();
}

/** A credit sale with one more payment, closed when nothing is left to pay. */
export function withPayment(sale: Sale, payment: Payment): Sale {
  const open = saleBalance(sale) > 0 ? owingAgain(sale, payment.id) : sale;
  const paid = { ...open, payments: [...(open.payments ?? []), payment] };
  if (saleBalance(paid) > 0) return paid;
  return { ...paid, collected: true, collectedMode: payment.mode, collectedDate: payment.date };
}
