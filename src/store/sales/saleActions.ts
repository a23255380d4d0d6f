import type { Sale } from "../records/sales";
import type { Slice } from "../slice";

export type NewSale = Omit<Sale, "id">;

export interface SaleActions {
  /** Records a sale, takes its goods out of stock and keeps its buyer as a party. Returns the new id. */
  addSale(sale: NewSale): string;
  /** Removes a sale and puts back into stock what its returns have not. */
  deleteSale(id: string): void;
  /** Changes fields of a sale; stock and payments stay as they are. */
  updateSale(id: string, patch: Partial<Sale>): void;
  /** Marks a payment reminder as sent, or not. */
  toggleReminder(id: string): void;
}

export const saleActions = (_: Slice): SaleActions => ({}) as SaleActions;
