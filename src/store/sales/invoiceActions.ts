import { inOneLine } from "@/base/dotted";
import { uid } from "@/base/ids";
import { changeById, changeEach, dropById, patchById, putFirst } from "@/base/lists";
import { round2 } from "@/base/money";
import { sellerWhenSold, untaxedStatus } from "../gst/gst";
import { billedTo, ownerOf } from "../parties/owners";
import type { Invoice, InvoiceItem, Sale } from "../records/sales";
import type { Slice } from "../slice";
import { invoiceDeleted } from "../stock/billMoves";
import { countedNow } from "../stock/inventory";
import {
  underInvoice,
  keepingTerms,
  linkedToSale,
  saleOfInvoice,
  unbilled,
  type InvoiceSaleOptions,
} from "./invoiceSale";
import { deviceSeries, nextInvoiceNo } from "./numbering";
import { unsupplyOrder } from "./orders";

export type NewInvoice = Omit<Invoice, "id" | "no">;

export interface InvoiceActions {
  /** Numbers and stores an invoice; with options it also records the sale behind it. */
  addInvoice(invoice: NewInvoice, options?: InvoiceSaleOptions): Invoice;
  /** Removes an invoice, and on request its sale with it. Numbers are never used again. */
  deleteInvoice(id: string, withSale?: boolean): void;
  /** Takes back the making of an invoice: a sale that was there before it stays. */
  undoInvoice(id: string): void;
  /** Keeps the numbers of an e-way bill or e-invoice. */
  setInvoiceEDoc(id: string, patch: Partial<Invoice>): void;
}

export const invoiceActions = ({ get, set, scheduleSave, platform, books }: Slice): InvoiceActions => {
  const find = (id: string) => get().invoices.find((invoice) => invoice.id === id);
  const log = (verb: "create" | "delete" | "edoc", id: string, summary: string) =>
    get().addAuditLog({ action: `invoice.${verb}`, module: "sales", entityType: "invoice", entityId: id, summary });

  /** Removes an invoice. Taken back whole, the order that it supplied waits for its goods again. */
  const remove = (invoice: Invoice | undefined, reopenOrder: boolean) => {
    if (invoice) {
      set(({ invoices, salesOrders }) => {
        const order = reopenOrder && salesOrders.find((each) => each.invoiceIds?.includes(invoice.id));
        return {
          invoices: dropById(invoices, invoice.id),
          salesOrders: order
            ? changeById(salesOrders, order.id, () => unsupplyOrder(order, invoice, invoices))
            : salesOrders,
        };
      });
      log("delete", invoice.id, `Deleted invoice ${described(invoice, "of")}`);
    }
    scheduleSave();
  };

  /** Leaves a sale without one of its invoices. Where two devices had each made one, the other now tells who owes. */
  function leaveSale(saleId: string, gone: Invoice, opened: (sale: Sale) => Sale) {
    const isOther = (each: Invoice) => each.saleId === saleId && each.id !== gone.id;
    set(({ sales, invoices, billMoves }) => ({
      sales: changeById(sales, saleId, (sale) => {
        const other = sale.invoiceId === gone.id && invoices.find(isOther);
        return other ? underInvoice(opened(sale), other) : opened(sale);
      }),
      billMoves: [...billMoves, invoiceDeleted(saleId, gone.id)],
    }));
  }

  return {
    addInvoice(fields, options) {
      const series = deviceSeries(platform.storage, get().activeBizId);
      const { no, seq } = nextInvoiceNo(get(), series);
      const { sales, business, products } = get();
      const sold = fields.saleId && sales.find((sale) => sale.id === fields.saleId);
      const seller = sold ? sellerWhenSold(sold, business) : business;
      const owner = ownerOf(books, billedTo(fields));
      const items = sold ? countedAs(sold, fields.items) : countedNow(fields.items, products);
      let invoice: Invoice = { ...fields, ...owner, items, ...untaxedStatus(seller), id: uid("inv"), no };
      if (options && !invoice.saleId) {
        const saleId = get().addSale(saleOfInvoice(invoice, options, get().products));
        const { sales, products } = get();
        invoice = linkedToSale(
          invoice,
          sales.find((sale) => sale.id === saleId)!,
          products,
        );
      }
      set(({ invoices, invoiceSeq, invoiceSeqBy }) => ({
        invoices: putFirst(invoices, invoice),
        ...(series ? { invoiceSeqBy: { ...invoiceSeqBy, [series]: seq + 1 } } : { invoiceSeq: invoiceSeq + 1 }),
      }));
      log("create", invoice.id, `Generated invoice ${described(invoice, "for")}`);
      scheduleSave();
      return invoice;
    },

    deleteInvoice(id, withSale = false) {
      const invoice = find(id);
      const saleId = invoice?.saleId;
      if (saleId && withSale) get().deleteSale(saleId);
      else if (saleId) leaveSale(saleId, invoice, (sale) => unbilled(keepingTerms(sale, invoice), invoice));
      remove(invoice, withSale || Boolean(invoice?.deletedSaleId));
    },

    undoInvoice(id) {
      const invoice = find(id);
      const sale = invoice?.saleId ? get().sales.find((each) => each.id === invoice.saleId) : undefined;
      if (sale && sale.madeWith === id) get().deleteSale(sale.id);
      else if (invoice && sale) {
        const { invoiceId, ...counterSale } = unbilled(sale, invoice);
        leaveSale(sale.id, invoice, () =>
          !invoiceId || invoiceId === id ? counterSale : { ...counterSale, invoiceId },
        );
      }
      remove(invoice, true);
    },

    setInvoiceEDoc(id, patch) {
      if (find(id)) {
        set(({ invoices }) => ({ invoices: patchById(invoices, id, patch) }));
        log("edoc", id, inOneLine("E-way bill / IRN saved", patch.ewbNo && `EWB ${patch.ewbNo}`, patch.irn && "IRN"));
      }
      scheduleSave();
    },
  };
};

/** The lines of an invoice for goods that were sold before, in the units of then. */
const countedAs = ({ lines = [] }: Sale, items: InvoiceItem[]): InvoiceItem[] =>
  changeEach(items, (item) => {
    const { formerUnits } = lines.find(({ productId }) => productId === item.productId) ?? {};
    return formerUnits === item.formerUnits ? item : { ...item, formerUnits };
  });

/** The invoice in one line of the activity log, with its value before discount and tax. */
function described({ no, items, billTo }: Invoice, link: "for" | "of"): string {
  const value = round2(items.reduce((sum, item) => sum + item.qty * item.rate, 0));
  return `${no} ${link} ₹${value} (${billTo || "Walk-in"})`;
}
