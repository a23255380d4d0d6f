import type { SalesOrder } from "@/store/records/sales";
import { recountSupplies } from "@/store/sales/orderProgress";
import type { Draft } from "./draft";
import { type Fields, type JournalOp, isFields } from "./journalOps";
import { deepEqual } from "./merge3";

/** The orders that these changes touch, or whose deleted invoices they may have brought back. */
export function ordersOf(draft: Draft, ops: JournalOp[]): Set<string> {
  const idsOf = (list: string) => new Set(ops.flatMap(({ k, id }) => (k === list && id !== undefined ? id : [])));
  const [orders, invoices, all] = [idsOf("salesOrders"), idsOf("invoices"), draft.get("salesOrders")];
  if (invoices.size > 0 && Array.isArray(all))
    for (const order of all.filter(isFields))
      if (isFields(order.takenBack) && Object.keys(order.takenBack).some((id) => invoices.has(id)))
        orders.add(order.id as string);
  return orders;
}

/** Counts what all invoices of these orders supplied, on whichever devices they were made. */
export function recountOrders(draft: Draft, orderIds: Iterable<string>): void {
  for (const id of orderIds) {
    const { at, record } = draft.find("salesOrders", id);
    if (!record || !Array.isArray(record.items) || !record.items.every(isFields)) continue;
    const { supplies, takenBack = {} } = record;
    const areNotes = (notes: unknown) => isFields(notes) && Object.values(notes).every(Array.isArray);
    if (!areNotes(supplies) || !areNotes(takenBack)) continue;
    const isBilled = (invoiceId: string) => draft.find("invoices", invoiceId).record !== undefined;
    const counted = recountSupplies(record as unknown as SalesOrder, isBilled) as unknown as Fields;
    if (!deepEqual(counted, record)) draft.replace("salesOrders", at, counted);
  }
}
