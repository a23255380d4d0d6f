import { changeByIds, changeEach, changeWhere } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { Cheque, Invoice, Payment } from "../records/sales";
import { paidInvoice } from "../sales/invoiceSale";
import type { Slice } from "../slice";
import { owingAgain } from "./dues";

export interface ChequeActions {
  /**
   * Marks a cheque cleared or bounced. The key is its receipt group, or the payment's id when it has none or went to a
   * supplier. False when the cheque is gone or has bounced already.
   */
  setChequeStatus(key: string, status: "cleared" | "bounced", date: string): boolean;
  /** Notes the dates on which payments reached the bank, which clears their cheques. */
  markBanked(matches: { key: string; bankDate: string }[]): void;
}

type AnyPayment = Pick<Payment, "id" | "amount" | "group" | "bankDate"> & { cheque?: Cheque; supplierId?: string };

export const chequeActions = ({ get, set, scheduleSave }: Slice): ChequeActions => ({
  setChequeStatus(key, status, date) {
    const isMeant = ({ id, group, cheque, supplierId }: AnyPayment) =>
      ((!supplierId && group) || id) === key && cheque !== undefined && cheque.status !== "bounced";
    const marked = <T extends AnyPayment>(payment: T): T => {
      if (!payment.cheque || !isMeant(payment)) return payment;
      const bankDate = payment.bankDate || (status === "cleared" ? date : undefined);
      return { ...payment, cheque: { ...payment.cheque, status, on: date }, ...(bankDate && { bankDate }) };
    };

    const state = get();
    let total = 0;
    let name = "";
    const unpaid = new Map<string, (invoice: Invoice) => Invoice>();
    const count = (payments: readonly AnyPayment[] | undefined, whose: string) => {
      const amount = payments?.reduce((sum, payment) => (isMeant(payment) ? sum + payment.amount : sum), 0) ?? 0;
      if (amount === 0) return 0;
      total += amount;
      name = whose;
      return amount;
    };

    const sales = changeEach(state.sales, (sale) => {
      if (count(sale.payments, sale.customer) === 0) return sale;
      if (status === "cleared") return { ...sale, payments: sale.payments?.map(marked) };
      const open = owingAgain(sale, key);
      const owing = { ...open, payments: open.payments?.map(marked) };
      if (sale.invoiceId) unpaid.set(sale.invoiceId, (invoice) => paidInvoice(invoice, owing));
      return owing;
    });
    const contacts = changeEach(state.contacts, (party) =>
      count(party.openingPayments, party.name) === 0
        ? party
        : { ...party, openingPayments: party.openingPayments?.map(marked) },
    );
    const supplierPayments = changeWhere(state.supplierPayments, isMeant, (payment) => {
      const supplier = state.suppliers.find((other) => other.id === payment.supplierId);
      count([payment], supplier?.name ?? "supplier");
      return marked(payment);
    });
    if (total === 0) return false;

    set({ sales, contacts, supplierPayments, invoices: changeByIds(state.invoices, unpaid) });
    get().addAuditLog({
      action: `cheque.${status}`,
      module: "sales",
      entityType: "payment",
      entityId: key,
      summary: `Cheque of ₹${roundPaise(total)} (${name}) ${status} on ${date}`,
      outcome: status === "bounced" ? "failure" : "success",
    });
    scheduleSave();
    return true;
  },

  markBanked(matches) {
    if (matches.length === 0) return;
    const dates = new Map(matches.map(({ key, bankDate }) => [key, bankDate]));
    const banked = <T extends AnyPayment>(payment: T, key = payment.group || payment.id): T => {
      const bankDate = dates.get(key);
      if (!bankDate || payment.bankDate) return payment;
      const { cheque } = payment;
      if (cheque?.status !== "pending") return { ...payment, bankDate };
      return { ...payment, bankDate, cheque: { ...cheque, status: "cleared", on: bankDate } };
    };
    const allBanked = (payments: Payment[] = []) => changeEach(payments, (payment) => banked(payment));

    set(({ sales, contacts, supplierPayments }) => ({
      sales: changeEach(sales, (sale) => {
        const payments = sale.payments && allBanked(sale.payments);
        return payments === sale.payments ? sale : { ...sale, payments };
      }),
      contacts: changeEach(contacts, (party) => {
        const openingPayments = party.openingPayments && allBanked(party.openingPayments);
        return openingPayments === party.openingPayments ? party : { ...party, openingPayments };
      }),
      supplierPayments: changeEach(supplierPayments, (payment) => banked(payment, payment.id)),
    }));
    scheduleSave();
  },
});
