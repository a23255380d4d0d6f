import type { Business } from "./business";
import type { Cheque, MovedItem, Payment, ReturnedItem } from "./sales";

export type PriceTier = "retail" | "wholesale" | "distributor";

/** A party of the khata. What it owes is worked out from its bills, never stored. */
export interface Contact {
  id: string;
  name: string;
  phone?: string;
  email?: string;
  /** Separated by commas. */
  tags?: string;
  notes?: string;
  createdDate?: string;
  gstin?: string;
  address?: string;
  priceTier?: PriceTier;
  creditLimit?: number;
  creditDays?: number;
  extraDiscount?: number;
  openingBalance?: number;
  openingPayments?: Payment[];
  salesmanId?: string;
  beat?: string;
  visitDay?: number;
  remindedAt?: string;
  webId?: string;
}

export interface Supplier {
  id: string;
  name: string;
  phone?: string;
  gstin?: string;
  address?: string;
  createdDate?: string;
  /** What it was owed before its first bill here. Owner only. */
  openingBalance?: number;
}

/** Owner only. */
export interface PurchaseBill {
  id: string;
  supplierId?: string;
  name?: string;
  phone?: string;
  gstin?: string;
  billNo?: string;
  date: string;
  items: MovedItem[];
  total: number;
  /** `total` is in whole rupees, as the supplier rounded it. */
  roundOff?: boolean;
  /** How the dealer stood with GST, on a bill whose tax he could not claim. */
  gstStatus?: Business["gstStatus"];
  /** The ids of the items whose cost nobody had told before it. */
  firstOf?: string[];
  paidNow?: number;
  paidMode?: string;
  note?: string;
  godownId?: string;
}

/** Owner only. */
export interface SupplierPayment {
  id: string;
  supplierId: string;
  date: string;
  amount: number;
  mode: string;
  /** Ties the money to the TDS that was held back of it. */
  group?: string;
  note?: string;
  cheque?: Cheque;
  section?: string;
  bankDate?: string;
}

/** Goods returned to a supplier. Owner only. */
export interface DebitNote {
  id: string;
  no: string;
  date: string;
  supplierId?: string;
  billId?: string;
  items: ReturnedItem[];
  total: number;
  refund?: number;
  refundMode?: string;
  reason?: string;
}

export interface Lead {
  id: string;
  name: string;
  phone?: string;
  email?: string;
  website?: string;
  source?: string;
  status?: string;
  note?: string;
  createdDate?: string;
  custom?: Record<string, string>;
  followUp?: string;
}

export interface Feedback {
  id: string;
  customer: string;
  rating: number;
  note?: string;
  date: string;
  source?: string;
  webId?: string;
}
