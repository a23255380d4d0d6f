import type { SalesOrder } from "@/store/records/sales";
import { recountSupplies } from "@/store/sales/orderProgress";
import type { Draft } from "./draft";
import { type Fields, isFields } from "./journalOps";
import { deepEqual } from "./merge3";

/** Counts what all invoices of these orders supplied, on whichever devices they were made. */
export function recountOrders(draft: Draft, orderIds: Iterable<string>): void {
  for (const id of orderIds) {
    const { at, record } = draft.find("salesOrders", id);
    if (!record || !Array.isArray(record.items) || !record.items.every(isFields)) continue;
    if (!isFields(record.supplies) || !Object.values(record.supplies).every(Array.isArray)) continue;
    const isBilled = (invoiceId: string) => draft.find("invoices", invoiceId).record !== undefined;
    const counted = recountSupplies(record as unknown as SalesOrder, isBilled) as unknown as Fields;
    if (!deepEqual(counted, record)) draft.replace("salesOrders", at, counted);
  }
}
