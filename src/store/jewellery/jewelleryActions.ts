import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { changeById, patchById } from "@/base/lists";
import type { New } from "../collection";
import type { JewelleryConfig, JewelleryPayment, JewellerySale } from "../records/jewellery";
import type { Slice } from "../slice";
import { configOf } from "./config";
import { toInvoiceItem } from "./lines";
import { deriveSaleTotals } from "./totals";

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

export const jewelleryActions = ({ get, set, scheduleSave }: Slice): JewelleryActions => ({
  addJewellerySale({ payments = [], ...fields }) {
    const sale = withStatus({
      ...fields,
      id: uid("jsale"),
      payments: payments.map((payment) => ({ ...payment, id: uid("jpay") })),
      status: "unpaid",
      createdDate: todayISO(),
    });
    if (sale.lines.length > 0) {
      const invoice = get().addInvoice(invoiceFields(sale));
      sale.invoiceId = invoice.id;
      sale.invoiceNo = invoice.no;
    }
    set((state) => ({ jewellerySales: [sale, ...state.jewellerySales] }));
    get().saveBuyers([sale]);
    scheduleSave();
    return sale;
  },

  updateJewellerySale(id, patch) {
    set((state) => {
      const jewellerySales = changeById(state.jewellerySales, id, (sale) => withStatus({ ...sale, ...patch }));
      const sale = jewellerySales.find((candidate) => candidate.id === id);
      if (!sale?.invoiceId) return { jewellerySales };
      return { jewellerySales, invoices: patchById(state.invoices, sale.invoiceId, invoiceFields(sale)) };
    });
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
    set(({ business }) => ({
      business: { ...business, jewellery: { ...configOf(business.jewellery), ...patch } },
    }));
    scheduleSave();
  },
});

const withStatus = (sale: JewellerySale): JewellerySale => ({ ...sale, status: deriveSaleTotals(sale).status });

/** The GST invoice of a jewellery bill. It moves no stock. */
const invoiceFields = (sale: JewellerySale) => ({
  date: sale.date,
  billTo: sale.customer,
  billPhone: sale.custPhone || "",
  billAddress: sale.custAddress || "",
  billGstin: sale.custGstin || "",
  billEmail: sale.custEmail || "",
  items: sale.lines.map((line) => toInvoiceItem(line, sale.taxType)),
  taxType: sale.taxType,
  note: sale.note || "",
});
