/*
 * Takes money against one sale, and takes a payment back off it. Both actions look the sale up in
 * the store first and do nothing when it is not there. Adding hands over to takePayments; removing
 * works out the changed sale here, writes it to the sales and the invoices in one update, and then
 * logs it and schedules a save.
 */
import { changeById, dropById } from "@/base/lists";
import { owingAgain, saleBalance } from "../parties/dues";
import type { Payment, Sale } from "../records/sales";
import type { Slice } from "../slice";
import { paidOnInvoice } from "./invoiceSale";
import { saleRef } from "./saleLines";
import { takePayments } from "./takePayments";

export interface SalePaymentActions {
  /** Takes money against a credit sale, and closes the sale when nothing is left. */
  addSalePayment(saleId: string, payment: Omit<Payment, "id">): void;
  /** Removes a payment. A sale that owes again is open again, and keeps what else was collected on it. */
  removeSalePayment(saleId: string, paymentId: string): void;
}

export const salePaymentActions = (slice: Slice): SalePaymentActions => {
  const { get, set, scheduleSave } = slice;
  const find = (id: string) => get().sales.find((sale) => sale.id === id);

  return {
    addSalePayment(saleId, payment) {
      const sale = find(saleId);
      if (sale && payment.amount > 0) takePayments(slice, [{ sale, payment }]);
    },

    removeSalePayment(saleId, paymentId) {
      const before = find(saleId);
      const payment = before?.payments?.find((each) => each.id === paymentId);
      if (!before || !payment) return;

      const without = (sale: Sale) => ({ ...sale, payments: dropById(sale.payments!, paymentId) });
      // The payment was found on this sale above, so its list of payments exists.
      const open = without(owingAgain(before, paymentId));
      // A sale may owe nothing even without this payment. It then stays as it was, less the
      // payment; only one with a balance left is opened again.
      const after = saleBalance(open) > 0 ? open : without(before);
      set((state) => ({
        sales: changeById(state.sales, saleId, () => after),
        invoices: paidOnInvoice(state.invoices, after),
      }));
      const { amount, mode } = payment;
      const summary = `Removed payment of ₹${amount} (${mode}) from ${before.customer}, sale ${saleRef(saleId)}`;
      get().addAuditLog({
        action: "sale.payment_remove",
        module: "sales",
        entityType: "sale",
        entityId: saleId,
        summary,
      });
      scheduleSave();
    },
  };
};
