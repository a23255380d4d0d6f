import { type BusinessDocument, EMPTY_STATE } from "@/store/records/document";
import type { PurchaseBill } from "@/store/records/parties";
import type { Cheque, Sale, SaleLine } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { aPayment, aSale } from "./builders";

/** Friday, 17 July 2026, in the shop's morning. */
export const NOW = new Date("2026-07-17T10:05");

export const booksOf = (records: Partial<BusinessDocument>): BusinessDocument => ({ ...EMPTY_STATE, ...records });

export const registered = { ...EMPTY_STATE.business, name: "Navrangi Traders", gstin: "27AAPFU0939F1ZV" };

export const onCredit = (customer: string, date: string, amount: number, more: Partial<Sale> = {}) =>
  aSale({ customer, date, amount, mode: "credit", ...more });

export const lineOf = ({ id, name, price, cost }: Product, qty: number): SaleLine => ({
  productId: id,
  name,
  qty,
  price,
  cost,
});

export const aPurchase = (fields: Partial<PurchaseBill>): PurchaseBill => ({
  id: "pb1",
  date: "2026-07-01",
  items: [],
  total: 0,
  ...fields,
});

export const byCheque = (amount: number, cheque: Partial<Cheque>, group?: string) =>
  aPayment({ amount, mode: "cheque", group, cheque: { no: "000123", status: "pending", ...cheque } });
