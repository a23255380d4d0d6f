import type { InvoiceTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { PrintStyle } from "../page/printSettings";

/** Everything that the parts of one bill's page share. */
export interface Bill {
  invoice: Invoice;
  business: Business;
  style: PrintStyle;
  totals: InvoiceTotals;
  /** The business prints GST: its GSTIN, rates and tax rows. */
  gst: boolean;
  /** A size in pixels at the shop's font scale. */
  px: (size: number) => number;
  label: (key: string) => string;
}
