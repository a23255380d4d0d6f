import type { Product } from "../records/stock";
import type { Slice } from "../slice";

export type NewProduct = Omit<Product, "id">;

export interface ProductActions {
  addProduct(product: NewProduct): void;
  /** Changes an item. A new stock or cost is noted in its history. */
  updateProduct(id: string, patch: Partial<Product>): void;
  /** Hides an item from the lists, or brings it back. */
  archiveProduct(id: string, archived: boolean): void;
  /** Removes an item; bills keep their lines. */
  deleteProduct(id: string): void;
  /** Changes the same fields of many items. */
  bulkUpdateProducts(ids: string[], patch: Partial<Product>): void;
}

export const productActions = (_: Slice): ProductActions => ({}) as ProductActions;
