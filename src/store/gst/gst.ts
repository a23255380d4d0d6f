import { checkCharacter } from "@/base/gstin";
import { round2 } from "@/base/money";
import type { Business } from "../records/business";
import type { BillCharges, InvoiceItem, Sale, TaxType } from "../records/sales";

/** The GST rate, in percent, where an item has none of its own. */
export const DEFAULT_GST = 18;

/** The figures of one line of a bill. */
export interface LineTotals {
  gross: number;
  discount: number;
  taxable: number;
  cgst: number;
  sgst: number;
  igst: number;
  cess: number;
  total: number;
}

/** The figures of a whole bill. */
export interface InvoiceTotals {
  taxable: number;
  cgst: number;
  sgst: number;
  igst: number;
  cess: number;
  /** Shipping, packaging and the like; no GST on them. */
  charges: number;
  /** What rounding added or took off. */
  roundOff: number;
  grandTotal: number;
  /** All lines, before charges and round-off. */
  total: number;
  discount: number;
  lines: LineTotals[];
}

type LineToPrice = Partial<Pick<InvoiceItem, "qty" | "rate" | "discount" | "gstRate" | "cessRate">>;

/** A bill, or anything with the lines of one. */
export interface PricedDocument extends BillCharges {
  items?: readonly LineToPrice[];
  taxType?: TaxType;
  roundOff?: boolean;
  roundedBy?: number;
}

const figure = (value: unknown) => (Number.isFinite(value) ? (value as number) : 0);

/** Prices one line. Each step is rounded by itself: the order decides the last paisa. */
export function lineTotals(item: LineToPrice, taxType?: TaxType): LineTotals {
  const gstRate = figure(item.gstRate);
  const gross = round2(figure(item.qty) * figure(item.rate));
  const discount = round2(Math.min(Math.max(figure(item.discount), 0), Math.abs(gross)));
  const taxable = round2(gross - discount);

  const interState = taxType === "igst";
  const half = interState ? 0 : round2((taxable * gstRate) / 200);
  const igst = interState ? round2((taxable * gstRate) / 100) : 0;
  const cess = round2((taxable * figure(item.cessRate)) / 100);
  return {
    gross,
    discount,
    taxable,
    cgst: half,
    sgst: half,
    igst,
    cess,
    total: round2(taxable + half + half + igst + cess),
  };
}

/** Totals a bill: its lines, the charges, and the round-off when the bill asks for it. */
export function invoiceTotals(bill?: PricedDocument | null): InvoiceTotals {
  const lines = (Array.isArray(bill?.items) ? bill.items : []).map((item) => lineTotals(item, bill?.taxType));
  const sum = (field: keyof LineTotals) => round2(lines.reduce((total, line) => total + line[field], 0));
  const charge = (amount: unknown) => round2(Math.max(figure(amount), 0));

  const total = sum("total");
  const charges = round2(charge(bill?.shipping) + charge(bill?.packaging) + charge(bill?.otherCharges));
  const exact = round2(total + charges);
  const roundOff = round2(bill?.roundOff === true ? Math.round(exact) - exact : figure(bill?.roundedBy));
  return {
    taxable: sum("taxable"),
    cgst: sum("cgst"),
    sgst: sum("sgst"),
    igst: sum("igst"),
    cess: sum("cess"),
    charges,
    roundOff,
    grandTotal: round2(exact + roundOff),
    total,
    discount: sum("discount"),
    lines,
  };
}

/** What some lines come to, tax included. */
export function itemsTotal(items: readonly LineToPrice[], taxType?: TaxType): number {
  return round2(items.reduce((total, item) => total + lineTotals(item, taxType).total, 0));
}

/** Tells whether the last character of a GSTIN fits the others, so that a typing error shows. */
export function gstinChecksum(text: string | null | undefined): boolean {
  const gstin = (text ?? "").toUpperCase().replace(/\s/g, "");
  return /^\d{2}[A-Z]{5}\d{4}[A-Z][0-9A-Z]Z[0-9A-Z]$/.test(gstin) && checkCharacter(gstin) === gstin[14];
}

/** The state code at the start of a GSTIN; empty when there is none. */
export function gstinState(text: string | null | undefined): string {
  return /^\d{2}/.exec((text ?? "").replace(/\s/g, ""))?.[0] ?? "";
}

/** How a business stands with GST; one that never chose counts as registered. */
export function gstStatusOf(business?: Partial<Business> | null): NonNullable<Business["gstStatus"]> {
  return business?.gstStatus ?? "registered";
}

/** What a bill notes of a seller who charges no GST: it stays without GST when he registers later. */
export function untaxedStatus(business: Business): Pick<Business, "gstStatus"> {
  return showGstOnDocs(business) ? {} : { gstStatus: gstStatusOf(business) };
}

/** Lines have a rate only where GST was charged, exempt goods 0 %: their own, or that of an invoice which is deleted. */
const tellsGst = ({ tax = 0, lines }: Pick<Sale, "tax" | "lines">) =>
  tax > 0 || lines?.some(({ gst, billed }) => (gst ?? billed) !== undefined) === true;

/** What a sale notes of its seller: that he charges no GST, or that he does, where neither it nor its invoice tells. */
export const statusWhenSold = (
  sale: Pick<Sale, "tax" | "lines" | "invoiceId">,
  business: Business,
): Pick<Business, "gstStatus"> =>
  filesGst(business) && !sale.invoiceId && !tellsGst(sale)
    ? { gstStatus: gstStatusOf(business) }
    : untaxedStatus(business);

/** The seller as he stood with GST when he made a sale: it has its GST, or none, whatever he has become since. */
export function sellerWhenSold<Seller extends Pick<Business, "gstStatus">>(
  sale: Pick<Sale, "tax" | "gstStatus" | "lines">,
  seller: Seller,
): Seller {
  if (sale.gstStatus) return { ...seller, gstStatus: sale.gstStatus };
  return !showGstOnDocs(seller) && tellsGst(sale) ? { ...seller, gstStatus: "registered" } : seller;
}

/**
 * Tells whether a business charges GST under a number of its own, and so files, claims and reports it. A composition dealer
 * has a GSTIN too, which only stands on his bills.
 */
export const filesGst = (business: Partial<Business>): boolean =>
  Boolean(business.gstin?.trim()) && showGstOnDocs(business);

/** Tells whether bills name the GSTIN of the seller, and that of a buyer who has one. A composition dealer's do, too. */
export const showGstinOnDocs = (business?: Partial<Business> | null): boolean =>
  gstStatusOf(business) !== "unregistered";

/** Tells whether bills show GST. Unregistered and composition businesses print plain bills. */
export function showGstOnDocs(business?: Partial<Business> | null): boolean {
  const status = gstStatusOf(business);
  return status === "registered" || status === "unsure";
}
