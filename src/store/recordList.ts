import { uid } from "@/base/ids";
import { dropById, patchById } from "@/base/lists";
import type { BizState } from "./bizState";
import type { BusinessDocument } from "./records/document";
import type { Slice } from "./slice";

/** A record to be added: the store gives the id and, where named, other fields. */
export type New<T, Given extends keyof T = never> = Omit<T, "id" | Given>;

type ListKey = {
  [K in keyof BusinessDocument]: BusinessDocument[K] extends { id: string }[] ? K : never;
}[keyof BusinessDocument];

/** Adds, changes and removes the records of a list that nothing else depends on. New records go to the front. */
export function recordList<K extends ListKey>({ set, scheduleSave }: Slice, key: K, prefix: string) {
  type Item = BusinessDocument[K][number];
  const change = (next: (list: Item[]) => Item[]) => {
    set((state) => ({ [key]: next(state[key] as Item[]) }) as Partial<BizState>);
    scheduleSave();
  };

  return {
    add(record: New<Item>, id = uid(prefix)): string {
      change((list) => [{ ...record, id } as Item, ...list]);
      return id;
    },
    update: (id: string, patch: Partial<Item>) => change((list) => patchById(list, id, patch)),
    remove: (id: string) => change((list) => dropById(list, id)),
  };
}
