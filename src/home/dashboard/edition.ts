import { IS_HATU } from "@/base/config";

/** Where bills are written and dues are collected in this edition. */
export const BILLING = IS_HATU ? "/invoices" : "/sales";
export const COLLECTING = IS_HATU ? "/crm?tab=khata" : "/sales";

/** What the way to the very first bill says. */
export const FIRST_BILL = IS_HATU ? "db_new_invoice" : "sh_record_sale";
