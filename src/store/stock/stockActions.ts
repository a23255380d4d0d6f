import type { Slice } from "../slice";

export interface StockActions {
  /** Corrects the stock of an item by hand. The reason is "adjust" unless another is given. */
  adjustStock(id: string, delta: number, reason?: string, note?: string, batch?: string, godownId?: string): void;
  /** Puts goods back into the main stock. */
  restoreStock(id: string, delta: number, reason?: string, note?: string): void;
  /** Moves goods between godowns; an empty id is the main stock. False when the source holds too little. */
  transferStock(id: string, fromGodown: string, toGodown: string, qty: number): boolean;
}

export const stockActions = (_: Slice): StockActions => ({}) as StockActions;
