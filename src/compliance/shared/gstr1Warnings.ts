import { counted } from "@/base/counted";
import { gstinChecksum } from "@/store/gst/gst";
import type { Invoice } from "@/store/records/sales";
import { invoiceGstin } from "./buyer";
import type { FiledLine } from "./filedLines";
import { hasValidHsn } from "./goodsCodes";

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

/** What the items of the month's counter sales and invoices lack. */
export function itemWarnings(counter: readonly FiledLine[], invoices: readonly Invoice[]): string[] {
  const unrated = counter.filter((line) => line.isUnrated).length;
  const numbers = invoices.filter(({ items }) => !items.every(hasValidHsn)).map(({ no }) => no);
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
