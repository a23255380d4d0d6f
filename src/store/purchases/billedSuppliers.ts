import type { BusinessDocument } from "../records/document";
import type { Supplier } from "../records/parties";

export type SupplierRecords = Pick<BusinessDocument, "suppliers" | "purchaseBills" | "supplierPayments" | "debitNotes">;

/**
 * After a merge into the books `before`: all suppliers, with those whom another device has removed without knowing that
 * they had billed. Else what they are owed would stand in nobody's khata. Null when none comes back.
 */
export function withBilledSuppliers({ suppliers: before }: SupplierRecords, books: SupplierRecords): Supplier[] | null {
  const { suppliers, purchaseBills, supplierPayments, debitNotes } = books;
  if (before === suppliers) return null;
  const here = new Set(suppliers.map(({ id }) => id));
  const gone = before.filter(({ id }) => !here.has(id));
  if (gone.length === 0) return null;
  const billed = new Set([...purchaseBills, ...supplierPayments, ...debitNotes].map(({ supplierId }) => supplierId));
  const back = gone.filter(({ id }) => billed.has(id));
  return back.length > 0 ? [...back, ...suppliers] : null;
}
