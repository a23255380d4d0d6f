import { todayISO } from "@/base/dates";
import { markOf, uid } from "@/base/ids";
import { recordList, type New } from "../recordList";
import type { Supplier, SupplierPayment } from "../records/parties";
import type { Slice } from "../slice";
import type { SupplierRecords } from "./billedSuppliers";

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

/**
 * The id of a new supplier follows from what is typed: two devices may each enter his first bill before they hear of one
 * another, and nothing joins two khatas. One who was deleted, and whose bills are still there, does not get them back.
 */
function newSupplierId(
  books: SupplierRecords,
  { name, phone = "", gstin = "", ...others }: New<Supplier, "createdDate">,
) {
  const id = `sup_${markOf([name, phone, gstin].join("\n"))}`;
  const { suppliers, purchaseBills, supplierPayments, debitNotes } = books;
  const isTaken =
    suppliers.some((supplier) => supplier.id === id) ||
    [purchaseBills, supplierPayments, debitNotes].some((records) =>
      records.some(({ supplierId }) => supplierId === id),
    );
  return isTaken || Object.values(others).some(Boolean) ? uid("sup") : id;
}

export const supplierActions = (slice: Slice): SupplierActions => {
  const { get } = slice;
  const suppliers = recordList(slice, "suppliers", "sup");
  const payments = recordList(slice, "supplierPayments", "spay");
  const log = (action: string, entityId: string, what: string, { supplierId }: New<SupplierPayment>) => {
    const name = get().suppliers.find(({ id }) => id === supplierId)?.name ?? "supplier";
    get().addAuditLog({ action, module: "finance", entityType: "payment", entityId, summary: `${what} to ${name}` });
  };

  return {
    addSupplier: (supplier) => suppliers.add({ ...supplier, createdDate: todayISO() }, newSupplierId(get(), supplier)),
    updateSupplier: suppliers.update,
    deleteSupplier: suppliers.remove,

    addSupplierPayment(payment) {
      if (!(payment.amount > 0)) return;
      const id = payments.add(payment);
      log("supplier.payment", id, `Paid ₹${payment.amount} (${payment.mode})`, payment);
    },

    deleteSupplierPayment(id) {
      const gone = get().supplierPayments.find((payment) => payment.id === id);
      if (!gone) return;
      payments.remove(id);
      log("supplier.payment_remove", id, `Removed payment of ₹${gone.amount} (${gone.mode})`, gone);
    },
  };
};
