import type { New } from "../collection";
import type { InvoiceItem, SalesOrder } from "../records/sales";
import type { Slice } from "../slice";

export interface SalesOrderActions {
  /** Books an order under the next number and returns it. */
  addSalesOrder(order: New<SalesOrder, "no" | "status">): SalesOrder;
  updateSalesOrder(id: string, patch: Partial<SalesOrder>): void;
  deleteSalesOrder(id: string): void;
  /** Marks on an order what an invoice supplied. */
  supplySalesOrder(orderId: string, invoiceId: string, lines: InvoiceItem[]): void;
}

export const salesOrderActions = (_: Slice): SalesOrderActions => ({}) as SalesOrderActions;
