/*
 * Books, changes, deletes and supplies sales orders. The four actions reach the list through
 * `change`, which sets the new list and then schedules a save, so none of them has to ask for a
 * save itself. Booking and deleting also write to the activity log; a patch or a supply leaves no
 * entry there.
 */
import { uid } from "@/base/ids";
import { changeById, dropById, patchById } from "@/base/lists";
import { untaxedStatus } from "../gst/gst";
import { ownerOf } from "../parties/owners";
import type { New } from "../recordList";
import type { InvoiceItem, SalesOrder } from "../records/sales";
import type { Slice } from "../slice";
import { countedNow } from "../stock/inventory";
import { deviceSeries, nextDocNo } from "./numbering";
import { gstOfItems, orderToday, supplyOrder } from "./orders";

export interface SalesOrderActions {
  /** Books an order under the next number and returns it. One that other devices may book too comes with its id. */
  addSalesOrder(order: New<SalesOrder, "no" | "status"> & { id?: string }): SalesOrder;
  updateSalesOrder(id: string, patch: Partial<SalesOrder>): void;
  deleteSalesOrder(id: string): void;
  /** Marks on an order what an invoice supplied. */
  supplySalesOrder(orderId: string, invoiceId: string, lines: InvoiceItem[]): void;
}

export const salesOrderActions = ({ get, set, scheduleSave, platform, books }: Slice): SalesOrderActions => {
  const log = (verb: "create" | "delete", entityId: string, summary: string) =>
    get().addAuditLog({ action: `salesorder.${verb}`, module: "sales", entityType: "salesorder", entityId, summary });
  // `next` gets the orders as they are at the moment of the update, not a list read earlier.
  const change = (next: (orders: SalesOrder[]) => SalesOrder[]) => {
    set((state) => ({ salesOrders: next(state.salesOrders) }));
    scheduleSave();
  };

  return {
    addSalesOrder(newOrder) {
      const { salesOrders, activeBizId, business, products, invoiceSeqBy } = get();
      const numbers = salesOrders.map((order) => order.no);
      const no = nextDocNo("SO-", numbers, deviceSeries(platform.storage, activeBizId), invoiceSeqBy);
      // The order of the fields matters: what stands below the spread replaces what the caller
      // sent, so a new order starts as "open" under the number just worked out. Only a given id is
      // kept.
      const order: SalesOrder = {
        ...newOrder,
        ...ownerOf(books, newOrder),
        items: countedNow(newOrder.items, products),
        ...untaxedStatus(business),
        gstRates: gstOfItems(newOrder.items, products),
        id: newOrder.id ?? uid("so"),
        no,
        status: "open",
      };
      change((orders) => [order, ...orders]);
      log("create", order.id, `Order ${no} booked for ${order.customer}`);
      return order;
    },

    updateSalesOrder: (id, patch) => change((orders) => patchById(orders, id, patch)),

    deleteSalesOrder(id) {
      // Found before it is dropped, because the log entry needs its number and customer. An
      // unknown id ends here, without a save or an entry.
      const gone = get().salesOrders.find((order) => order.id === id);
      if (!gone) return;
      change((orders) => dropById(orders, id));
      log("delete", id, `Deleted order ${gone.no} of ${gone.customer}`);
    },

    // The order first goes through orderToday with the present products, and the invoice lines are
    // set against that result.
    supplySalesOrder: (orderId, invoiceId, lines) =>
      change((orders) =>
        changeById(orders, orderId, (order) => supplyOrder(orderToday(order, get().products), lines, invoiceId)),
      ),
  };
};
