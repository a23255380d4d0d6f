import { round2 } from "@/base/money";
import type { AuditEntry } from "@/store/records/activity";
import { saleRef } from "@/store/sales/saleLines";
import type { Bill } from "./sales";
import { momentOf, type Shop } from "./shop";

/** The log keeps 1,000 entries, and a bill makes two. */
export const LOGGED_BILLS = 500;

/** Writes the making of a bill into the activity log. */
export function logBill(shop: Shop, { invoice, sale }: Bill): void {
  const entry = (entityType: string, entityId: string, summary: string): AuditEntry => ({
    id: shop.id("aud"),
    businessId: "default",
    actorType: "owner",
    actorId: "owner",
    actorName: shop.books.business.owner,
    action: `${entityType}.create`,
    module: "sales",
    entityType,
    entityId,
    summary,
    timestamp: momentOf(shop),
    source: "web",
    outcome: "success",
    correlationId: shop.id("op"),
  });
  const value = round2(invoice.items.reduce((sum, item) => sum + item.qty * item.rate, 0));
  shop.books.auditLogs.push(
    entry("sale", sale.id, `Created sale ${saleRef(sale.id)} of ₹${sale.amount} for ${sale.customer}`),
    entry("invoice", invoice.id, `Generated invoice ${invoice.no} for ₹${value} (${invoice.billTo})`),
  );
}
