import { useDeferredValue, useMemo, useState } from "react";
import { todayISO } from "@/base/dates";
import { nameKey } from "@/store/parties/matching";
import {
  categoriesOf,
  categoryOf,
  DEFAULT_FILTER,
  expiringBatches,
  filterInventory,
  inventoryValue,
  isArchived,
  searchText,
  type InventoryFilter,
  stockIn,
  stockStatus,
} from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";

/** What the list shows of the goods, and what they come to. */
export function useInventory() {
  const products = useBiz((state) => state.products);
  const [filter, setFilter] = useState(DEFAULT_FILTER);
  /** Absent: all godowns; empty: the main one. */
  const [godownId, setGodownId] = useState<string>();
  // A godown may be deleted while it is chosen.
  const isKnown = useBiz((state) => !godownId || state.godowns.some((godown) => godown.id === godownId));
  const godown = isKnown ? godownId : undefined;

  const overview = useMemo(
    () => ({
      value: inventoryValue(products),
      expiring: expiringBatches(products, todayISO()),
      categories: categoriesOf(products),
    }),
    [products],
  );
  // Without categories there are no chips, and so no way back to all items.
  if (filter.category !== "all" && overview.categories.length === 0) setFilter({ ...filter, category: "all" });

  const { category, status, sort } = filter;
  // The typed letter shows first, the shorter list right after it.
  const q = useDeferredValue(filter.q);
  // Sorted and spelt out once, so that a key press in the search only has to leave items out.
  const sorted = useMemo(() => {
    const goods = filterInventory(products, { q: "", category, status, sort });
    return godown === undefined ? goods : goods.filter((item) => stockIn(item, godown) !== 0);
  }, [products, category, status, sort, godown]);
  const texts = useMemo(() => sorted.map(searchText), [sorted]);
  const listed = useMemo(() => {
    const wanted = nameKey(q);
    return wanted ? sorted.filter((_, at) => texts[at].includes(wanted)) : sorted;
  }, [sorted, texts, q]);

  /** Tab, category and godown each give way where they hide the item that has a scanned code. */
  function reveal(code: string) {
    const item = useBiz.books.itemByCode(code);
    if (item?.kind !== "product" || sorted.some(({ barcode, sku }) => [barcode, sku].includes(code))) return;
    const tab = isArchived(item) ? "archived" : status === stockStatus(item) ? status : "all";
    setFilter((now) => ({ ...now, status: tab, category: category === categoryOf(item) ? category : "all" }));
    if (godown !== undefined && stockIn(item, godown) === 0) setGodownId(undefined);
  }

  return {
    ...overview,
    reveal,
    listed,
    filter,
    change: (fields: Partial<InventoryFilter>) => setFilter((current) => ({ ...current, ...fields })),
    godown,
    chooseGodown: setGodownId,
  };
}

export type Inventory = ReturnType<typeof useInventory>;
