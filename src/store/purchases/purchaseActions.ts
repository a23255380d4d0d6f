import type { New } from "../collection";
import type { PurchaseBill } from "../records/parties";
import type { Slice } from "../slice";

export interface PurchaseActions {
  /** Records a purchase bill: the goods come into stock and their cost is set. Returns its id. */
  addPurchaseBill(bill: New<PurchaseBill>): string;
  /** Removes a purchase bill and takes its goods out again. Costs stay as they are. */
  deletePurchaseBill(id: string): void;
}

export const purchaseActions = (_: Slice): PurchaseActions => ({}) as PurchaseActions;
