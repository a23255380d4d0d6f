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
import type { Product } from "@/store/records/stock";
import { useBiz } from "@/store/useBiz";

/** What the list shows of the goods, and what they come to. */
export function useInventory() {
  const products = useBiz((state) => state.products);
  const [chosen, setFilter] = useState(DEFAULT_FILTER);
  /** Absent: all godowns; empty: the main one. */
  const [godownId, setGodownId] = useState<string>();
  // A godown may be deleted while it is chosen.
  const isKnown = useBiz((state) => !godownId || state.godowns.some((godown) => godown.id === godownId));
  /** The scanned item, which shows whatever tab, category and godown are chosen, until something else is wanted. */
  const [scanned, setScanned] = useState<Product>();
  const filter = scanned ? showing(scanned, chosen) : chosen;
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
  if (chosen.category !== "all" && overview.categories.length === 0) setFilter({ ...chosen, category: "all" });

  const { category, status, sort } = filter;
  // The typed letter shows first, the shorter list right after it.
  const q = useDeferredValue(filter.q);
  // Sorted and spelt out once, so that a key press in the search only has to leave items out.
  const sorted = useMemo(() => {
    const goods = filterInventory(products, { q: "", category, status, sort });
    // A scan leaves only what has its code.
    return godown === undefined || scanned ? goods : goods.filter((item) => stockIn(item, godown) !== 0);
  }, [products, category, status, sort, godown, scanned]);
  const texts = useMemo(() => sorted.map(searchText), [sorted]);
  const listed = useMemo(() => {
    const wanted = nameKey(q);
    return wanted ? sorted.filter((_, at) => texts[at].includes(wanted)) : sorted;
  }, [sorted, texts, q]);

  return {
    ...overview,
    reveal(code: string) {
      const item = useBiz.books.itemByCode(code);
      // What came back at another price has the barcode of the former item, and that one may be meant.
      const isListed = filterInventory(products, { ...chosen, q: code }).some(
        (one) => [one.barcode, one.sku].includes(code) && (godownId === undefined || stockIn(one, godownId) !== 0),
      );
      if (item?.kind === "product" && !isListed) setScanned(item);
    },
    listed,
    filter,
    /** A scan shows another tab than the chosen one. */
    hasOtherTab: filter.status !== chosen.status,
    change(fields: Partial<InventoryFilter>) {
      setScanned(undefined);
      setFilter((current) => ({ ...current, ...fields }));
    },
    godown,
    chooseGodown(id?: string) {
      setScanned(undefined);
      setGodownId(id);
    },
  };
}

/** The filter without what hides an item. */
const showing = (item: Product, { status, category, ...rest }: InventoryFilter): InventoryFilter => ({
  ...rest,
  status: isArchived(item) ? "archived" : status === stockStatus(item) ? status : "all",
  category: category === categoryOf(item) ? category : "all",
});

export type Inventory = ReturnType<typeof useInventory>;
