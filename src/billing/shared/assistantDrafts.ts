import type { KeyValues } from "@/platform/platform";
import type { InvoiceItem } from "@/store/records/sales";

/** Where the assistant leaves what it prepared, for the form that takes it over. */
export const BILL_DRAFT = "ravelkit.ai.billDraft";
export const PURCHASE_DRAFT = "ravelkit.ai.purchaseDraft";

export interface BillDraft {
  party?: string;
  partyId?: string;
  items: InvoiceItem[];
}

export interface PurchaseDraft {
  supplier?: string;
  supplierId?: string;
  /** No supplier has that name. */
  newSupplier?: boolean;
  items: InvoiceItem[];
}

interface Drafts {
  [BILL_DRAFT]: BillDraft;
  [PURCHASE_DRAFT]: PurchaseDraft;
}

/** The draft that waits under a key. A damaged one is none. */
export function readDraft<Key extends keyof Drafts>(session: KeyValues, key: Key): Drafts[Key] | undefined {
  try {
    const draft = JSON.parse(session.get(key) ?? "null") as Drafts[Key] | null;
    return draft && Array.isArray(draft.items) ? draft : undefined;
  } catch {
    return undefined;
  }
}

/** Forgets a draft that was taken over, so that the next visit starts empty. */
export const dropDraft = (session: KeyValues, key: keyof Drafts): void => session.remove(key);
