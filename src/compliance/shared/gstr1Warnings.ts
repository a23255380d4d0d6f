import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { groupBy, idOf } from "@/base/lists";
import { gstinChecksum } from "@/store/gst/gst";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { invoiceGstin } from "./buyer";
import type { FiledLine, ProductIndex } from "./filedLines";
import { fullHsn, hasValidHsn } from "./goodsCodes";

const NAMED_BILLS = 6;

/** As much of a document's number as the portal takes. */
export const portalNo = (no: string) => no.slice(0, 16);

/** Why the portal would refuse an invoice supplied to the state `pos` by a business in the state `own`. */
export function invoiceWarnings(invoice: Invoice, pos: string, own: string): string[] {
  const { no } = invoice;
  const isIgst = invoice.taxType === "igst";
  const gstin = invoiceGstin(invoice);
  const warnings: string[] = [];
  if (own && pos !== own && !isIgst)
    warnings.push(
      `supplied to state ${pos} but billed CGST+SGST. The portal rejects this; cancel it with a credit note and bill again (it will be IGST).`,
    );
  if (pos === own && isIgst)
    warnings.push(
      "supplied in your own state but billed IGST. Cancel it with a credit note and bill again as CGST+SGST.",
    );
  if (gstin && !gstinChecksum(gstin)) warnings.push(`buyer GSTIN ${gstin} is not valid.`);
  if (no !== portalNo(no)) warnings.push(`invoice no is longer than 16 characters, cut to ${portalNo(no)}.`);
  if (/[^A-Za-z0-9/-]/.test(no)) warnings.push("invoice no may hold only letters, digits, / and -.");
  return warnings.map((warning) => `${no}: ${warning}`);
}

/**
 * The papers of a month whose number another one of the year has, as two devices can give it that have not met. The portal
 * takes each number once.
 */
export function doubledNumbers<Paper extends { id: string; no: string; date: string }>(
  ofMonth: readonly Paper[],
  ofYear: readonly Paper[],
  partyOf: (paper: Paper) => string,
): string[] {
  const numberOf = ({ no }: Paper) => portalNo(no).toUpperCase();
  const wanted = new Set(ofMonth.map(numberOf));
  const papers = groupBy(
    ofYear.filter((paper) => wanted.has(numberOf(paper))),
    numberOf,
  );
  return [...papers.values()]
    .filter((group) => new Set(group.map(idOf)).size > 1)
    .map((group) => {
      const parties = group.map((paper) => `${partyOf(paper) || "no name"}, ${fmtDate(paper.date)}`).join("; ");
      return `${portalNo(group[0].no)}: ${group.length} of this number (${parties}). The portal takes it once: delete one and make it again.`;
    });
}

/** What the items of the month's counter sales and invoices lack. */
export function itemWarnings(
  counter: readonly FiledLine[],
  invoices: readonly Invoice[],
  products: ProductIndex,
): string[] {
  const unrated = counter.filter((line) => line.isUnrated).length;
  const isCoded = (item: InvoiceItem) => hasValidHsn({ hsn: fullHsn(item, products.get(item.productId)) });
  const numbers = invoices.filter(({ items }) => !items.every(isCoded)).map(({ no }) => no);
  const named = numbers.slice(0, NAMED_BILLS).join(", ") + (numbers.length > NAMED_BILLS ? "…" : "");
  const warnings: string[] = [];
  if (unrated > 0)
    warnings.push(
      `${counted(unrated, "counter-sale line has", "counter-sale lines have")} an item with no GST rate, filed at 0%. Set GST % on those items in Inventory.`,
    );
  if (!counter.every((line) => hasValidHsn(line.item)))
    warnings.push("Counter sales have items without a valid HSN. Add HSN on the items in Inventory.");
  if (numbers.length > 0)
    warnings.push(
      `${counted(numbers.length, "bill has", "bills have")} an item without a valid HSN (4, 6 or 8 digits): ${named}. Add HSN on the items in Inventory; the HSN table needs it.`,
    );
  return warnings;
}
