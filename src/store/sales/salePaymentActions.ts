import { uid } from "@/base/ids";
import { changeById, dropById } from "@/base/lists";
import { paidAmt, reopened, saleBalance } from "../parties/dues";
import type { Payment, Sale } from "../records/sales";
import type { Slice } from "../slice";
import { paidOnInvoice } from "./invoiceSale";
import { saleRef } from "./saleLines";

export interface SalePaymentActions {
  /** Takes money against a credit sale, and closes the sale when nothing is left. */
  addSalePayment(saleId: string, payment: Omit<Payment, "id">): void;
  /** Removes a payment; a sale that owes again is open again. */
  removeSalePayment(saleId: string, paymentId: string): void;
}

export const salePaymentActions = ({ get, set, scheduleSave }: Slice): SalePaymentActions => {
  const find = (id: string) => get().sales.find((sale) => sale.id === id);
  const log = (action: string, sale: Sale, summary: string, undo?: { paymentId: string }) =>
    get().addAuditLog({ action, module: "sales", entityType: "sale", entityId: sale.id, summary, undo });

  return {
    addSalePayment(saleId, fields) {
      const before = find(saleId);
      if (!before || !(fields.amount > 0)) return;
      const payment: Payment = { ...fields, id: uid("pay") };
      const { amount, mode, date } = payment;
      const paid = { ...before, payments: [...(before.payments ?? []), payment] };
      const marks = saleBalance(paid) <= 0 && { collected: true, collectedMode: mode, collectedDate: date };
      set((state) => ({
        sales: changeById(state.sales, saleId, () => ({ ...paid, ...marks })),
        invoices: paidOnInvoice(state.invoices, before, amount),
      }));
      const summary = `Received ₹${amount} (${mode}) from ${before.customer} against sale ${saleRef(saleId)}`;
      log("sale.payment", before, summary, { paymentId: payment.id });
      scheduleSave();
    },

    removeSalePayment(saleId, paymentId) {
      const before = find(saleId);
      const payment = before?.payments?.find((each) => each.id === paymentId);
      if (!before || !payment) return;

      const rest = { ...before, payments: dropById(before.payments!, paymentId) };
      const owesAgain = saleBalance({ ...rest, collected: false }) > 0;
      // What was marked as collected without a payment is owed again too.
      const marked = before.collected && owesAgain ? saleBalance({ ...before, collected: false }) : 0;
      const after = owesAgain ? reopened(rest) : rest;
      set((state) => ({
        sales: changeById(state.sales, saleId, () => after),
        invoices: paidOnInvoice(state.invoices, before, -(paidAmt(payment) + marked)),
      }));
      const { amount, mode } = payment;
      const summary = `Removed payment of ₹${amount} (${mode}) from ${before.customer}, sale ${saleRef(saleId)}`;
      log("sale.payment_remove", before, summary);
      scheduleSave();
    },
  };
};
