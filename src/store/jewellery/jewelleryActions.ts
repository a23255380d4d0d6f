import { todayISO } from "@/base/dates";
import { editedFields } from "@/base/edited";
import { uid } from "@/base/ids";
import { changeById, patchById } from "@/base/lists";
import { invoiceTax } from "../gst/profit";
import { newOwnerOf, ownerOf } from "../parties/owners";
import type { New } from "../recordList";
import type { JewelleryConfig, JewelleryPayment, JewellerySale } from "../records/jewellery";
import type { Invoice } from "../records/sales";
import type { Slice } from "../slice";
import { DEFAULT_JEWELLERY_CONFIG } from "./config";
import { toInvoiceItem } from "./lines";
import { withStatus } from "./totals";

export type NewJewellerySale = New<JewellerySale, "status" | "createdDate" | "payments"> & {
  payments?: New<JewelleryPayment>[];
};

export interface JewelleryActions {
  /** Stores a bill of the jewellery counter and issues its GST invoice. */
  addJewellerySale(sale: NewJewellerySale): JewellerySale;
  /** Changes a bill, and its invoice with it. */
  updateJewellerySale(id: string, patch: Partial<JewellerySale>): void;
  recordJewelleryPayment(id: string, payment: New<JewelleryPayment>): void;
  setJewellerySaleStatus(id: string, status: JewellerySale["status"]): void;
  setJewelleryConfig(patch: Partial<JewelleryConfig>): void;
}

export const jewelleryActions = ({ get, set, scheduleSave, books }: Slice): JewelleryActions => ({
  addJewellerySale({ payments = [], ...fields }) {
    const bill = withStatus({
      ...fields,
      ...ownerOf(books, fields),
      id: uid("jsale"),
      payments: payments.map((payment) => ({ ...payment, id: uid("jpay") })),
      status: "unpaid",
      createdDate: todayISO(),
    });
    const invoice = bill.lines.length > 0 ? get().addInvoice(invoiceFields(bill)) : undefined;
    const sale = invoice ? { ...bill, invoiceId: invoice.id, invoiceNo: invoice.no } : bill;
    set((state) => ({ jewellerySales: [sale, ...state.jewellerySales] }));
    get().saveBuyers([sale]);
    scheduleSave();
    return sale;
  },

  updateJewellerySale(id, patch) {
    set((state) => {
      const jewellerySales = changeById(state.jewellerySales, id, (sale) =>
        withStatus({ ...sale, ...newOwnerOf(books, sale, patch), ...patch }),
      );
      const sale = jewellerySales.find((candidate) => candidate.id === id);
      if (!sale?.invoiceId) return { jewellerySales };
      return {
        jewellerySales,
        invoices: changeById(state.invoices, sale.invoiceId, (invoice) => rewritten(invoice, sale)),
      };
    });
    // Without a party, what a buyer who was named only now owes would stand in no khata.
    get().saveBuyers(get().jewellerySales.filter((sale) => sale.id === id && !sale.custId));
    scheduleSave();
  },

  recordJewelleryPayment(id, payment) {
    set((state) => ({
      jewellerySales: changeById(state.jewellerySales, id, (sale) =>
        withStatus({ ...sale, payments: [...sale.payments, { ...payment, id: uid("jpay") }] }),
      ),
    }));
    scheduleSave();
  },

  setJewellerySaleStatus(id, status) {
    set((state) => ({ jewellerySales: patchById(state.jewellerySales, id, { status }) }));
    scheduleSave();
  },

  setJewelleryConfig(patch) {
    // Stored purities would make any business a jeweller for good.
    const { purities: _, ...standard } = DEFAULT_JEWELLERY_CONFIG;
    set(({ business }) => ({
      business: { ...business, jewellery: { ...(business.jewellery ?? standard), ...patch } },
    }));
    scheduleSave();
  },
});

/** The GST invoice of a jewellery bill. It moves no stock. */
const invoiceFields = (sale: JewellerySale) => ({
  date: sale.date,
  ...(sale.custId && { custId: sale.custId }),
  billTo: sale.customer,
  billPhone: sale.custPhone || "",
  billAddress: sale.custAddress || "",
  billGstin: sale.custGstin || "",
  billEmail: sale.custEmail || "",
  items: sale.lines.map((line) => toInvoiceItem(line, sale.taxType)),
  taxType: sale.taxType,
  placeOfSupply: sale.placeOfSupply,
  note: sale.note || "",
});

/**
 * The invoice of a bill that was changed. What did not change stays untouched: another device may be correcting just that.
 * One that got GST only now belongs in the returns, whatever its seller was.
 */
function rewritten(invoice: Invoice, sale: JewellerySale): Invoice {
  const edited = editedFields(invoice, { ...invoice, custId: undefined, ...invoiceFields(sale) });
  const { gstStatus, ...taxed } = { ...invoice, ...edited };
  return gstStatus && invoiceTax(taxed) === 0 ? { ...taxed, gstStatus } : taxed;
}
