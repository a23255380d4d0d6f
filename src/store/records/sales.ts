import type { Business } from "./business";

/** How a bill's tax is split: CGST and SGST within the state, IGST between states. */
export type TaxType = "cgst-sgst" | "igst";

/** One line of an invoice, purchase bill, order, credit note or debit note. */
export interface InvoiceItem {
  name: string;
  desc?: string;
  hsn?: string;
  qty: number;
  /** A stock unit's id, or the pack's unit when the line is sold in packs. */
  unit?: string;
  /** Base units in one billed unit. Absent: 1. */
  packSize?: number;
  /** How many base units its item had had before the one of this line. Absent: none. */
  formerUnits?: number;
  /** Price of one billed unit before tax. */
  rate: number;
  gstRate: number;
  cessRate?: number;
  /** Rupees off the whole line. */
  discount?: number;
  /** A percentage that is turned into `discount` whenever the line changes. */
  discPct?: number;
  /** Given without charge. */
  free?: boolean;
  /** Added by the product's free-goods scheme; made again, never edited. */
  scheme?: boolean;
  productId?: string;
  batch?: string;
  /** Expiry month, "YYYY-MM". */
  exp?: string;
  mrp?: number;
  /** On a sales order: the quantity already billed. */
  supplied?: number;
  /** On the invoice of a sales order: the place there of the line that it supplies. */
  orderLine?: number;
  metal?: string;
  purity?: string;
  huid?: string;
  certificate?: string;
  grossWt?: number;
  stoneWt?: number;
  netWt?: number;
  metalRate?: number;
  makingCharge?: number;
  wastagePct?: number;
  wastageValue?: number;
  stoneValue?: number;
}

export interface Cheque {
  no: string;
  bank?: string;
  /** Date on the cheque; a future date means post-dated. */
  date?: string;
  status: "pending" | "cleared" | "bounced";
  /** Date of the last change of status. */
  on?: string;
}

/** Money received on a sale or on a party's opening balance. */
export interface Payment {
  id: string;
  date: string;
  amount: number;
  mode: string;
  /** Ties the parts of one receipt together. */
  group?: string;
  /** Of money that two devices may book: how this one spread it over the dues. One such placing counts. */
  placing?: string;
  cheque?: Cheque;
  /** Date on which the money reached the bank. */
  bankDate?: string;
  /** TDS section, when the amount is tax deducted at source. */
  section?: string;
  note?: string;
}

/** A quantity taken out of one batch. */
export interface BatchTaken {
  no: string;
  qty: number;
}

/** Where the goods of a line came from when they left the stock, so that a delete puts them back there. */
export interface GoodsSource {
  taken?: BatchTaken[];
  /** What the bill's godown did not hold. */
  fromMain?: number;
  /** What neither that nor the main stock held, by godown. */
  fromGodowns?: Record<string, number>;
  /** The base units that moved, where stock could not hold the quantity: half a piece, say. */
  moved?: number;
}

export interface SaleLine extends GoodsSource {
  productId?: string;
  name: string;
  /** In the product's base unit. */
  qty: number;
  /** Per base unit: tax included at the counter, before tax on an invoice's sale. */
  price: number;
  /** Owner only. */
  cost?: number;
  /** Its cost was not known when it was sold: the books tell it. */
  costLater?: true;
  batch?: string;
  gst?: number;
  /** At the counter: the item's code then, for when the item is gone. */
  hsn?: string;
  packSize?: number;
  /** How many units its item had had before the one of this line. Absent: none. */
  formerUnits?: number;
  free?: boolean;
  /** How its invoice billed the line, kept when only the invoice is deleted. */
  billed?: Pick<InvoiceItem, "gstRate" | "cessRate" | "discount" | "hsn">;
}

/** A counter sale, or the sale behind an invoice. */
export interface Sale {
  id: string;
  date: string;
  time: string;
  /** The party it belongs to, whatever name and phone say. Absent: the party that these mean. */
  custId?: string;
  customer: string;
  custPhone?: string;
  custEmail?: string;
  lines?: SaleLine[];
  /** Sales of one product, from before bills had lines. */
  productId?: string;
  qty?: number;
  amount: number;
  /** GST inside the amount; absent when it was not worked out. */
  tax?: number;
  /** How the seller stood with GST, on a sale that could have none. */
  gstStatus?: Business["gstStatus"];
  /** An unpaid bill that came over from the shop's former program. */
  broughtForward?: boolean;
  /** Cost of the goods. Owner only. */
  cost: number;
  /** Without lines: its cost was not known when it was sold, so the books tell it. */
  costLater?: true;
  /** "credit" is udhar; any other mode was paid at the sale. */
  mode: string;
  payments?: Payment[];
  collected?: boolean;
  collectedMode?: string;
  collectedDate?: string;
  note?: string;
  /** In a restaurant: how much of each ingredient it was cooked from, since recipes change. */
  kitchen?: Record<string, number>;
  /** Empty text: the main stock. Absent: the counter's godown. */
  godownId?: string;
  invoiceId?: string;
  /** The invoice that it was made with, also once that is deleted. Absent: it was there before any invoice. */
  madeWith?: string;
  /** What its present invoice has changed, for when that is deleted: who owed, and the deleted invoice it had. */
  beforeInvoice?: Pick<Sale, "custId" | "customer" | "custPhone" | "custEmail" | "reminderSent" | "invoiceId" | "note">;
  reminderSent?: boolean;
  /** The charges beside its lines, kept when only its invoice is deleted. */
  billed?: BillCharges;
  /** Value of the goods that came back. */
  returned?: number;
  /** Money paid back for goods that came back. */
  refunded?: number;
}

/** What a bill charges beside its goods, without GST. */
export interface BillCharges {
  shipping?: number;
  packaging?: number;
  otherCharges?: number;
}

/** A GST tax invoice. */
export interface Invoice extends BillCharges {
  id: string;
  no: string;
  date: string;
  /** The party it belongs to, whatever name and phone say. Absent: the party that these mean. */
  custId?: string;
  billTo: string;
  billPhone?: string;
  billAddress?: string;
  billGstin?: string;
  billEmail?: string;
  items: InvoiceItem[];
  taxType: TaxType;
  note?: string;
  shipTo?: string;
  /** Financial year, such as "2026-27". */
  fy?: string;
  /** Two-digit state code. */
  placeOfSupply?: string;
  bankAccountId?: string;
  saleId?: string;
  /** The sale that it had until that was deleted. */
  deletedSaleId?: string;
  paidAmount?: number;
  /** On paper only: the value of the goods that came back, and the money paid back for them. */
  returned?: number;
  refunded?: number;
  /** Only `true` rounds the total to whole rupees. */
  roundOff?: boolean;
  /** What was added or taken off beside that, so that it comes to what was paid at the counter. */
  roundedBy?: number;
  ewbNo?: string;
  ewbValidTill?: string;
  irn?: string;
  ackNo?: string;
  ackDate?: string;
  signedQr?: string;
  reverseCharge?: boolean;
  /** How the seller stood with GST, on a bill that could show none. */
  gstStatus?: Business["gstStatus"];
  title?: string;
  dueDate?: string;
  payments?: { id?: string; mode: string; amount: number; ref?: string; date?: string }[];
  paymentTerms?: string;
  paymentStatus?: string;
  exchange?: { metal?: string; grossWt?: number; purity?: string; rate?: number; value?: number; note?: string };
  exchangeCredit?: number;
  exchangeDesc?: string;
  advanceAdjusted?: number;
}

/** Goods that a customer returned. */
export interface CreditNote {
  id: string;
  no: string;
  date: string;
  saleId?: string;
  invoiceId?: string;
  /** The party it belongs to, whatever name and phone say. Absent: the party that these mean. */
  custId?: string;
  customer: string;
  custPhone?: string;
  custGstin?: string;
  taxType: TaxType;
  items: CreditNoteItem[];
  total: number;
  /** What it counts for in the khata, where its sale came to less or was rounded off. Absent: the total. */
  credited?: number;
  /** Cost of the goods put back into stock. Owner only. */
  cost: number;
  restock: boolean;
  refund?: number;
  refundMode?: string;
  reason?: string;
}

/** A line of a bill whose goods moved. */
export type MovedItem = InvoiceItem & Pick<GoodsSource, "moved">;

/** A line of a credit or debit note. */
export interface ReturnedItem extends InvoiceItem, GoodsSource {
  /** The place on the bill of the line that the goods belong to. */
  billLine?: number;
}

export interface CreditNoteItem extends ReturnedItem {
  /** Return of a counter sale: the GST rate inside the tax-inclusive price. */
  soldGst?: number;
}

/** An order taken by a salesman or sent by a party. */
export interface SalesOrder {
  id: string;
  no: string;
  status: "open" | "part" | "done" | "cancelled";
  date: string;
  /** The party it belongs to, whatever name and phone say. Absent: the party that these mean. */
  custId?: string;
  customer: string;
  custPhone?: string;
  salesmanId?: string;
  deliverBy?: string;
  /** How the seller stood with GST, on an order that could have none. */
  gstStatus?: Business["gstStatus"];
  /** The GST that its items had when it was booked, by id: a line with another one was typed. */
  gstRates?: Record<string, number>;
  items: InvoiceItem[];
  note?: string;
  invoiceIds?: string[];
  /** By invoice id: how much of each line that invoice supplied. */
  supplies?: Record<string, number[]>;
  /** The same where the goods came back with the deleted sale. It counts again when another device's payment revives it. */
  takenBack?: Record<string, number[]>;
}
