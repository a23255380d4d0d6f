import type { Payment } from "../records/sales";
import type { Slice } from "../slice";

export interface SalePaymentActions {
  /** Takes money against a credit sale, and closes the sale when nothing is left. */
  addSalePayment(saleId: string, payment: Omit<Payment, "id">): void;
  /** Removes a payment; a sale that owes again is open again. */
  removeSalePayment(saleId: string, paymentId: string): void;
}

export const salePaymentActions = (_: Slice): SalePaymentActions => ({}) as SalePaymentActions;
