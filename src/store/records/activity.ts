import type { Contact, Supplier } from "./parties";
import type { Product } from "./stock";

/** What it takes to undo a spreadsheet import. Owner only: it holds purchase costs. */
export interface ImportUndo {
  label: string;
  at: string;
  added: { products: string[]; contacts: string[]; suppliers: string[]; sales: string[] };
  /** The changed records as they were. An item whose stock stayed may lack its stock log. */
  prev: { products: Product[]; contacts: Contact[]; suppliers: Supplier[] };
  /** Product id to the stock that the import itself added or took off. */
  stockMoved?: Record<string, number>;
}

export type AuditDiff = Record<string, { old?: unknown; new?: unknown } | "[REDACTED]">;

type AuditModule = "sales" | "inventory" | "crm" | "finance" | "staff" | "security" | "settings" | "clinic";

/** One entry of the activity log. */
export interface AuditEntry {
  id: string;
  businessId: string;
  actorType: "owner" | "staff" | "system" | "integration";
  actorId: string;
  actorName: string;
  /** Area and verb, such as "sale.create". */
  action: string;
  module: AuditModule;
  entityType: string;
  entityId: string;
  summary: string;
  timestamp: string;
  source: "mobile" | "desktop" | "web";
  outcome: "success" | "failure" | "denied";
  diff?: AuditDiff;
  failureReason?: string;
  correlationId?: string;
  reason?: string;
  undo?: { importData?: ImportUndo; paymentId?: string };
  undoneAt?: string;
  undoneBy?: string;
}

/** An entry on its way to or from the server, where texts may be sealed. */
export type SentEntry = Omit<AuditEntry, "diff"> & { diff?: AuditDiff | string };
