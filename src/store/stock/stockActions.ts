import { todayISO } from "@/base/dates";
import { changeById } from "@/base/lists";
import type { Product } from "../records/stock";
import type { Slice } from "../slice";
import { batchesOnShelf } from "./inventory";
import { applyMove, knownGodown, leftInGodowns, transferMove } from "./stockMoves";

export interface StockActions {
  /**
   * Corrects the stock of an item by hand. The reason is "adjust" unless another is given. Without a godown the main
   * stock changes; goods of a named batch leave from where they lie.
   */
  adjustStock(id: string, delta: number, reason?: string, note?: string, batch?: string, godownId?: string): void;
  /** Puts goods back into the main stock. */
  restoreStock(id: string, delta: number, reason?: string, note?: string): void;
  /** Moves goods between godowns; an empty id is the main stock. False when the source holds too little. */
  transferStock(id: string, fromGodown: string, toGodown: string, qty: number): boolean;
}

export const stockActions = ({ get, set, scheduleSave }: Slice): StockActions => {
  const change = (id: string, move: (product: Product) => Partial<Product>) =>
    set((state) => ({
      products: changeById(state.products, id, (product) => ({
        ...product,
        ...move(product),
        updatedDate: new Date().toISOString(),
      })),
    }));
  const find = (id: string) => get().products.find((product) => product.id === id);

  return {
    adjustStock(id, delta, reason = "adjust", note, batch, godownId) {
      if (!delta) return;
      const before = find(id);
      const godown = knownGodown(get().godowns, godownId);
      // Goods that are missing are missing somewhere: a main stock that has too few cannot have lost them.
      const leavesAnywhere = delta < 0 && !godown;
      change(id, (product) => ({
        ...applyMove(
          { ...product, batches: batchesOnShelf(product, todayISO()) },
          { delta, reason, note, batch, godown, takesExpired: true },
        ),
        ...(leavesAnywhere && product.stockAt && { stockAt: leftInGodowns(product, -delta) }),
      }));
      if (before)
        get().addAuditLog({
          action: "inventory.stock_adjust",
          module: "inventory",
          entityType: "product",
          entityId: id,
          summary: `Adjusted stock for "${before.name}": ${delta > 0 ? "+" : ""}${delta} (${reason})`,
          diff: { stock: { old: before.stock, new: find(id)!.stock } },
          reason: note,
        });
      scheduleSave();
    },

    restoreStock(id, delta, reason = "return", note) {
      if (!delta) return;
      change(id, (product) => applyMove(product, { delta, reason, note }));
      scheduleSave();
    },

    transferStock(id, fromGodown, toGodown, qty) {
      const product = find(id);
      const { godowns } = get();
      const names = new Map(godowns.map((godown) => [godown.id, godown.name]));
      const known = (godown: string) => knownGodown(godowns, godown) ?? "";
      const moved = product && transferMove(product, known(fromGodown), known(toGodown), qty, names);
      if (!moved) return false;

      change(id, () => moved);
      get().addAuditLog({
        action: "inventory.transfer",
        module: "inventory",
        entityType: "product",
        entityId: id,
        summary: `${product.name}: ${moved.stockLog.at(-1)?.note}`,
      });
      scheduleSave();
      return true;
    },
  };
};
