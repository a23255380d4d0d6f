import { changeById, changeWhere, dropById, patchById } from "@/base/lists";
import { computeAuditDiff } from "../activity/redaction";
import type { AuditDiff } from "../records/activity";
import type { Product } from "../records/stock";
import { costSoldGoods } from "../sales/firstCosts";
import type { Slice } from "../slice";
import { editProduct, newProduct } from "./productRecords";
import { recountOf } from "./recounts";
import { roundQty } from "./units";

export type NewProduct = Omit<Product, "id">;

export interface ProductActions {
  addProduct(product: NewProduct): void;
  /**
   * Changes an item. A new stock or cost is noted in its history. `recount` is how much one of its former unit is in a new
   * one, where the user was asked for that.
   */
  updateProduct(id: string, patch: Partial<Product>, recount?: number): void;
  /** Hides an item from the lists, or brings it back. */
  archiveProduct(id: string, archived: boolean): void;
  /** Removes an item; bills keep their lines. */
  deleteProduct(id: string): void;
  /** Changes the same fields of many items. */
  bulkUpdateProducts(ids: string[], patch: Partial<Product>): void;
}

export const productActions = ({ get, set, scheduleSave }: Slice): ProductActions => {
  const log = (verb: "create" | "update" | "delete", id: string, summary: string, diff?: AuditDiff) =>
    get().addAuditLog({
      action: `inventory.product_${verb}`,
      module: "inventory",
      entityType: "product",
      entityId: id,
      summary,
      diff,
    });
  const find = (id: string) => get().products.find((product) => product.id === id);

  return {
    addProduct(fields) {
      const product = newProduct(fields, new Date());
      set(({ products }) => ({ products: [...products, product] }));
      const { id, name, stock, price } = product;
      log("create", id, `Added product "${name}" (stock: ${stock || 0}, price: ₹${price || 0})`);
      scheduleSave();
    },

    updateProduct(id, patch, recount) {
      const state = get();
      const before = find(id);
      set(({ products }) => ({
        products: changeById(products, id, (product) => editProduct(product, patch, recount)),
      }));
      const by = before && recountOf(before, patch, recount);
      const recipe = by && state.recipes[id]?.map((part) => ({ ...part, qty: roundQty(part.qty / by, 9) }));
      if (recipe) get().setRecipe(id, recipe);
      costSoldGoods({ get, set }, state);
      if (before) log("update", id, `Updated product "${patch.name || before.name}"`, computeAuditDiff(before, patch));
      scheduleSave();
    },

    archiveProduct(id, archived) {
      const patch = { status: archived ? "archived" : "active", updatedDate: new Date().toISOString() };
      set(({ products }) => ({ products: patchById(products, id, patch) }));
      scheduleSave();
    },

    deleteProduct(id) {
      const gone = find(id);
      set(({ products }) => ({ products: dropById(products, id) }));
      if (gone) log("delete", id, `Deleted product "${gone.name}"`);
      scheduleSave();
    },

    bulkUpdateProducts(ids, patch) {
      if (ids.length === 0) return;
      const chosen = new Set(ids);
      const changes = { ...patch, updatedDate: new Date().toISOString() };
      set(({ products }) => ({
        products: changeWhere(
          products,
          (product) => chosen.has(product.id),
          (product) => ({ ...product, ...changes }),
        ),
      }));
      scheduleSave();
    },
  };
};
