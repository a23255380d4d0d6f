import type { TaxType } from "./sales";

export interface JewelleryPurity {
  metal: string;
  label: string;
  factor: number;
}

export interface MetalRate {
  metal: string;
  purity?: string;
  /** Rupees a gram. */
  rate: number;
  /** The day on which it was last set. */
  updatedAt?: string;
}

export interface JewelleryConfig {
  rates: MetalRate[];
  /** Only a jeweller has purities of its own. */
  purities?: JewelleryPurity[];
  defaultGstRate: number;
  makingMode: "per-gram" | "percent" | "flat";
  makingRate: number;
  wastageDefault: number;
  hallmarkRequired: boolean;
}

/** Weights in grams. */
export interface JewelleryLine {
  id: string;
  name: string;
  code?: string;
  huid?: string;
  hsn?: string;
  metal: string;
  purity: string;
  grossWt: number;
  stoneWt: number;
  pieces: number;
  metalRate: number;
  makingCharge: number;
  wastagePct: number;
  stoneValue: number;
  discount: number;
  gstRate: number;
}

export interface OldGoldExchange {
  metal: string;
  purity: string;
  grossWt: number;
  netWt?: number;
  /** Melting loss, percent of the gross weight. */
  deductionPct?: number;
  rate: number;
  value?: number;
  note?: string;
  ref?: string;
}

export interface JewelleryPayment {
  id: string;
  date: string;
  amount: number;
  mode: string;
  ref?: string;
}

export interface JewellerySale {
  id: string;
  invoiceId?: string;
  invoiceNo?: string;
  date: string;
  time?: string;
  customer: string;
  custPhone?: string;
  custEmail?: string;
  custId?: string;
  custGstin?: string;
  custAddress?: string;
  /** Two-digit state code, where the buyer's GSTIN does not tell it. */
  placeOfSupply?: string;
  salespersonId?: string;
  lines: JewelleryLine[];
  taxType: TaxType;
  oldGold?: OldGoldExchange;
  advanceAdjusted?: number;
  payments: JewelleryPayment[];
  status: "unpaid" | "partial" | "paid" | "cancelled" | "returned";
  note?: string;
  createdDate?: string;
}
