import { uid } from "@/base/ids";
import { changeWhere, dropById, patchById } from "@/base/lists";
import type { Slice } from "../slice";

export interface GodownActions {
  /** Adds a godown, or renames the one with this id. */
  saveGodown(name: string, id?: string): void;
  /** Removes an empty godown. False while goods lie there. */
  deleteGodown(id: string): boolean;
}

export const godownActions = ({ get, set, scheduleSave }: Slice): GodownActions => ({
  saveGodown(typed, id) {
    const name = typed.trim();
    if (!name) return;
    set(({ godowns }) => ({
      godowns: id ? patchById(godowns, id, { name }) : [...godowns, { id: uid("gd"), name }],
    }));
    scheduleSave();
  },

  deleteGodown(id) {
    if (get().products.some((product) => (product.stockAt?.[id] ?? 0) > 0)) return false;
    set(({ godowns, business, products }) => ({
      godowns: dropById(godowns, id),
      business: business.counterGodownId === id ? without(business, "counterGodownId") : business,
      products: changeWhere(
        products,
        (product) => id in (product.stockAt ?? {}),
        (product) => ({ ...product, stockAt: without(product.stockAt ?? {}, id) }),
      ),
    }));
    scheduleSave();
    return true;
  },
});

function without<T extends object, K extends keyof T>(record: T, key: K): Omit<T, K> {
  const { [key]: _, ...rest } = record;
  return rest;
}
