/*
 * Draws the controls above the list: status tabs, search, sort order, and chips for godowns and
 * categories. It keeps no filter of its own; each control calls change or chooseGodown of the
 * inventory it is given, and the new filter comes back through the props. Both calls also end the
 * showing of a scanned item. The search field tells a scanner from a hand by the pace of the keys,
 * and asks only for the former to reveal a hidden item.
 */
import { ArrowUpDown, FolderCog, Warehouse } from "lucide-react";
import { useState } from "react";
import { godownList } from "@/billing/shared/godownList";
import { Btn } from "@/kit/Btn";
import { Chip, ChipRule, ChipStrip } from "@/kit/Chip";
import { ListTools } from "@/kit/PageList";
import { createScannerKeys, PAUSE } from "@/kit/scannerKeys";
import { SearchInput } from "@/kit/SearchInput";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import type { InventoryFilter } from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";
import type { Inventory } from "./useInventory";

/**
 * The Record type demands a name for each sort order, and the sequence here is also the one that
 * the sort button steps through.
 */
const SORT_NAMES: Record<InventoryFilter["sort"], string> = {
  recent: "iv_recent",
  name: "sort_az",
  stock: "iv_lowest",
  value: "iv_value",
  margin: "iv_margin",
};
/**
 * Object.keys returns names like these in the order they were written, but types them as plain
 * strings, hence the cast.
 */
const SORT_CYCLE = Object.keys(SORT_NAMES) as InventoryFilter["sort"][];

interface InventoryToolsProps {
  inventory: Inventory;
  /** A tab was chosen, be it the same one. */
  onTab: () => void;
  /**
   * Asks the owner to open a manager; the dialogs themselves are not drawn here.
   */
  onManage: (what: "godowns" | "categories") => void;
}

/** Narrows the list and puts it in order. */
export function InventoryTools({ inventory, onTab, onManage }: InventoryToolsProps) {
  const t = useT();
  const { value, filter, change, reveal } = inventory;
  // Created once and kept in state, because it has to remember earlier keys across the renders
  // that each typed letter causes.
  const [scanAt] = useState(() => createScannerKeys<number>());
  // The remainder leads from the last order to the first: margin is at 4, and (4 + 1) % 5 gives 0,
  // which is recent.
  const nextSort = SORT_CYCLE[(SORT_CYCLE.indexOf(filter.sort) + 1) % SORT_CYCLE.length];

  return (
    <>
      <ListTools>
        <Segmented
          label={t("iv_title")}
          value={filter.status}
          onChange={(status) => {
            change({ status });
            // Clears the rows picked on the chosen tab, so that no bulk action reaches items
            // ticked under another status.
            onTab();
          }}
          options={[
            { value: "all", label: t("inv_all"), badge: value.items },
            { value: "low", label: t("inv_low"), badge: value.low },
            { value: "out", label: t("inv_out"), badge: value.out },
            { value: "archived", label: t("iv_archived") },
          ]}
        />
        <SearchInput
          value={filter.q}
          onChange={(q) => change({ q })}
          placeholder={t("inv_search_ph")}
          enterKeyHint="search"
          data-codes="any"
          onKeyDown={({ nativeEvent, timeStamp, currentTarget }) => {
            // Each key must pass through here, or the pace can't be judged. A finished code counts
            // as scanned if the time since scan.before is at most one PAUSE for each character, so
            // 13 of them for a 13-digit barcode.
            const scan = scanAt(nativeEvent, timeStamp);
            // What a hand types only searches in what is listed.
            if (scan && timeStamp - scan.before <= PAUSE * scan.code.length) reveal(currentTarget.value);
          }}
          autoComplete="off"
        />
        <Btn
          tone="ghost"
          aria-label={`${t("iv_sort_order")}: ${t(SORT_NAMES[filter.sort])}`}
          title={t("iv_sort_order")}
          onClick={() => change({ sort: nextSort })}
        >
          <ArrowUpDown className="max-sm:hidden" />
          {t(SORT_NAMES[filter.sort])}
        </Btn>
        <Btn tone="ghost" aria-label="Godowns" title="Godowns" onClick={() => onManage("godowns")}>
          <Warehouse className="max-sm:m-0" />
          <span className="max-sm:hidden">Godowns</span>
        </Btn>
      </ListTools>
      <InventoryChips inventory={inventory} onManage={onManage} />
    </>
  );
}

function InventoryChips({ inventory, onManage }: Omit<InventoryToolsProps, "onTab">) {
  const t = useT();
  const { categories, filter, change, godown, chooseGodown } = inventory;
  const godowns = useBiz((state) => state.godowns);
  // Stands after the hooks, which must run at every render, and spares the page an empty strip.
  if (godowns.length === 0 && categories.length === 0) return null;
  // The chip for all godowns tests for undefined, since an empty id is a choice too: the main
  // godown. The last chip opens a manager and is no choice, so its aria-pressed is taken away.
  return (
    <ChipStrip>
      {godowns.length > 0 && (
        <>
          <Chip active={godown === undefined} onClick={() => chooseGodown(undefined)}>
            All godowns
          </Chip>
          {godownList(godowns).map(({ id, name }) => (
            <Chip key={id} active={godown === id} onClick={() => chooseGodown(id)}>
              {name}
            </Chip>
          ))}
        </>
      )}
      {godowns.length > 0 && categories.length > 0 && <ChipRule />}
      {categories.length > 0 && (
        <>
          <Chip active={filter.category === "all"} onClick={() => change({ category: "all" })}>
            {t("inv_all")}
          </Chip>
          {categories.map((category) => (
            <Chip key={category} active={filter.category === category} onClick={() => change({ category })}>
              {category}
            </Chip>
          ))}
          <Chip aria-pressed={undefined} onClick={() => onManage("categories")}>
            <FolderCog />
            {t("inv_manage")}
          </Chip>
        </>
      )}
    </ChipStrip>
  );
}
