import { IS_HATU } from "@/base/config";

/** The way to a new bill in this edition. */
export const NEW_BILL = IS_HATU ? { to: "/invoices", starts: "invoice.new" } : { to: "/sales", starts: "sale.new" };

/** Where dues are collected in this edition. */
export const COLLECTING = IS_HATU ? "/crm?tab=khata" : "/sales";

/** What the way to the very first bill says. */
export const FIRST_BILL = IS_HATU ? "db_new_invoice" : "sh_record_sale";
