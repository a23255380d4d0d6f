import type { DraftedGoods, DraftKey } from "@/billing/shared/assistantDrafts";

/** A supplier's bill that the assistant prepared. */
export interface PurchaseDraft extends DraftedGoods {
  supplier: string;
  supplierId?: string;
  /** No supplier has that name. */
  newSupplier: boolean;
}

export const PURCHASE_DRAFT: DraftKey<PurchaseDraft> = "ravelkit.ai.purchaseDraft";
