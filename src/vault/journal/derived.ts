import type { Invoice, Sale } from "@/store/records/sales";
import { paidInvoice } from "@/store/sales/invoiceSale";
import type { Draft } from "./draft";
import { type Fields, isFields } from "./journalOps";

/** Writes into the invoice of a credit sale what the sale has received, on whichever devices. */
export function showPaid(draft: Draft, sale: Fields | undefined): void {
  if (typeof sale?.invoiceId !== "string" || typeof sale.amount !== "number") return;
  const { at, record } = draft.find("invoices", sale.invoiceId);
  const { payments = [] } = sale;
  if (!record || !Array.isArray(payments) || !payments.every(isFields)) return;
  const paid = paidInvoice(record as unknown as Invoice, sale as unknown as Sale) as unknown as Fields;
  if (paid !== record) draft.replace("invoices", at, paid);
}

/** Goods in a godown that another device deleted count as main stock, which is all that lies in no godown. */
export function emptyLostGodowns(draft: Draft): void {
  const [godowns, products] = [draft.get("godowns"), draft.get("products")];
  if (!Array.isArray(godowns) || !Array.isArray(products)) return;
  const known = new Set(godowns.map((godown) => godown?.id));
  products.forEach((product, at) => {
    if (!isFields(product?.stockAt) || Object.keys(product.stockAt).every((id) => known.has(id))) return;
    const stockAt = Object.fromEntries(Object.entries(product.stockAt).filter(([id]) => known.has(id)));
    draft.replace("products", at, { ...product, stockAt });
  });
}
