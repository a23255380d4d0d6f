import { todayISO } from "@/base/dates";
import { recordList, type New } from "../recordList";
import type { Supplier, SupplierPayment } from "../records/parties";
import type { Slice } from "../slice";

export interface SupplierActions {
  /** Adds a supplier and returns its id. */
  addSupplier(supplier: New<Supplier, "createdDate">): string;
  updateSupplier(id: string, patch: Partial<Supplier>): void;
  /** Removes the supplier only: its bills and payments stay. */
  deleteSupplier(id: string): void;
  /** Records money paid to a supplier. */
  addSupplierPayment(payment: New<SupplierPayment>): void;
  deleteSupplierPayment(id: string): void;
}

export const supplierActions = (slice: Slice): SupplierActions => {
  const suppliers = recordList(slice, "suppliers", "sup");
  const payments = recordList(slice, "supplierPayments", "spay");
  return {
    addSupplier: (supplier) => suppliers.add({ ...supplier, createdDate: todayISO() }),
    updateSupplier: suppliers.update,
    deleteSupplier: suppliers.remove,
    addSupplierPayment(payment) {
      if (payment.amount > 0) payments.add(payment);
    },
    deleteSupplierPayment: payments.remove,
  };
};
