import { uid } from "@/base/ids";
import { changeById, changeWhere, dropById, putFirst } from "@/base/lists";
import { statusWhenSold } from "../gst/gst";
import { newOwnerOf, ownerOf } from "../parties/owners";
import { moveForBill } from "../stock/billMoves";
import { countedNow } from "../stock/inventory";
import { moveProducts } from "../stock/stockMoves";
import { computeAuditDiff } from "../activity/redaction";
import type { AuditDiff } from "../records/activity";
import type { BusinessDocument } from "../records/document";
import type { Invoice, Sale, SalesOrder } from "../records/sales";
import type { Slice } from "../slice";
import { openAgain } from "../workspace/bookingSale";
import { notingCosts } from "./firstCosts";
import { underInvoice, paidOnInvoice } from "./invoiceSale";
import { unsupplyOrder } from "./orders";
import { cookedFrom, ingredientsAfter, saleMoves, saleRef, saleReturnMoves, withCounterTax } from "./saleLines";

export type NewSale = Omit<Sale, "id">;

export interface SaleActions {
  /**
   * Records a sale, takes its goods out of stock and keeps its buyer as a party. Returns its id. One that other devices
   * may record too comes with its id.
   */
  addSale(sale: NewSale & { id?: string }): string;
  /** Removes a sale and puts back into stock what its returns have not. */
  deleteSale(id: string): void;
  /**
   * Changes fields of a sale; stock and payments stay. Its invoice, also one newly linked, shows what was received, and
   * names who owes.
   */
  updateSale(id: string, patch: Partial<Sale>): void;
  /** Marks a payment reminder as sent, or not. */
  toggleReminder(id: string): void;
}

export const saleActions = ({ get, set, scheduleSave, books }: Slice): SaleActions => {
  const find = (id: string) => get().sales.find((sale) => sale.id === id);
  const log = (verb: "create" | "update" | "delete", id: string, summary: string, diff?: AuditDiff) =>
    get().addAuditLog({ action: `sale.${verb}`, module: "sales", entityType: "sale", entityId: id, summary, diff });

  return {
    addSale(fields) {
      const { business, products } = get();
      const { counterGodownId } = business;
      const atCounter = fields.godownId === undefined && !fields.invoiceId && counterGodownId;
      const lines = fields.lines && countedNow(fields.lines, products);
      const taxed = withCounterTax({ ...fields, ...(lines && { lines }) }, get());
      const sold: Sale = {
        ...taxed,
        ...ownerOf(books, fields),
        ...statusWhenSold(taxed, business),
        ...(atCounter && { godownId: counterGodownId }),
        ...cookedFrom(get(), fields.lines),
        id: fields.id ?? uid("sale"),
      };
      const sale = notingCosts(sold, get());
      set((state) => {
        const { products, sources } = moveProducts(state, saleMoves(sale));
        const lines = sale.lines?.map((line, index) => ({ ...line, ...sources[index] }));
        return {
          products,
          ingredients: ingredientsAfter(state.ingredients, sale),
          sales: putFirst(state.sales, { ...sale, ...(lines && { lines }) }),
        };
      });
      log("create", sale.id, `Created sale ${saleRef(sale.id)} of ₹${sale.amount} for ${sale.customer || "Walk-in"}`);
      if (!sale.invoiceId || sale.mode === "credit") get().saveBuyers([sale]);
      scheduleSave();
      return sale.id;
    },

    deleteSale(id) {
      const sale = find(id);
      if (sale) {
        const { invoiceId } = sale;
        const notes = get().creditNotes.filter(
          (note) => note.saleId === id || (invoiceId && note.invoiceId === invoiceId),
        );
        set((state) => ({
          ...moveForBill(
            state,
            { kind: "saleDeleted", billId: id },
            saleReturnMoves(sale, notes, state.products),
            notes,
            // A sale from before the kitchen was noted gives back what its dishes take now.
            ingredientsAfter(state.ingredients, { ...cookedFrom(state, sale.lines), ...sale }, -1),
          ),
          sales: dropById(state.sales, id),
          invoices: unlinked(state.invoices, id),
          salesOrders: waitingAgain(state, sale),
          appointments: openAgain(state.appointments, id),
        }));
        log("delete", id, `Deleted sale ${saleRef(id)} of ₹${sale.amount} (${sale.customer || "Walk-in"})`);
      }
      scheduleSave();
    },

    updateSale(id, patch) {
      const before = find(id);
      if (before) {
        const { invoiceId } = patch;
        const isLinked = invoiceId && invoiceId !== before.invoiceId;
        const invoice = isLinked && get().invoices.find((each) => each.id === invoiceId);
        const after = {
          ...(invoice ? underInvoice(before, invoice) : before),
          ...newOwnerOf(books, before, patch),
          ...patch,
        };
        set((state) => ({
          sales: changeById(state.sales, id, () => after),
          invoices: paidOnInvoice(state.invoices, after),
        }));
        const { customer } = after;
        log("update", id, `Updated sale ${saleRef(id)}`, computeAuditDiff(before, { customer, ...patch }));
        if (invoice && after.mode === "credit") get().saveBuyers([after]);
      }
      scheduleSave();
    },

    toggleReminder(id) {
      set(({ sales }) => ({
        sales: changeById(sales, id, (sale) => ({ ...sale, reminderSent: !sale.reminderSent })),
      }));
      scheduleSave();
    },
  };
};

/** The invoices after a sale is gone: its own remembers that it had one. */
function unlinked(invoices: Invoice[], saleId: string): Invoice[] {
  return changeWhere(
    invoices,
    (invoice) => invoice.saleId === saleId,
    ({ saleId: _, ...rest }) => ({ ...rest, deletedSaleId: saleId }),
  );
}

/** The orders after the goods of a sale came back into stock: what its invoices had supplied is open again. */
function waitingAgain(
  { salesOrders, invoices }: Pick<BusinessDocument, "salesOrders" | "invoices">,
  { invoiceId, beforeInvoice }: Sale,
): SalesOrder[] {
  return [invoiceId, beforeInvoice?.invoiceId].reduce((orders, id) => {
    if (!id) return orders;
    const invoice = invoices.find((each) => each.id === id);
    return changeWhere(
      orders,
      (order) => order.supplies?.[id] !== undefined || Boolean(invoice && order.invoiceIds?.includes(id)),
      (order) => unsupplyOrder(order, invoice ?? { id, items: [] }, invoices),
    );
  }, salesOrders);
}
