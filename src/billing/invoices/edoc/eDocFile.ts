import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import { einvJson } from "./einvJson";
import { ewbJson } from "./ewbJson";
import type { EDocMode, TransportDetails } from "./transport";

/** The name and the text of the file to upload. */
export function eDocFile(invoice: Invoice, business: Business, transport: TransportDetails, mode: EDocMode) {
  const [kind, write] = mode === "ewb" ? ["ewaybill", ewbJson] : ["einvoice", einvJson];
  return {
    name: `${kind}-${invoice.no.replace(/[^\w-]/g, "_")}.json`,
    text: JSON.stringify(write(invoice, business, transport), null, 2),
  };
}
