/*
 * Fills the empty list with a title and hint that fit the filter, and offers to add an item only
 * on the tab for all without a search text.
 */
import { Boxes } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { useT } from "@/language/useT";
import type { InventoryFilter } from "@/store/stock/inventory";

/** Stands where the list would be, and says what to do next. */
export function NoItems({ filter, onAdd }: { filter: InventoryFilter; onAdd: () => void }) {
  const t = useT();
  const { q, category, status } = filter;
  const isAll = status === "all";
  // A search or category goes before the tab: "tea" on the low tab says that nothing matches,
  // while the bare low tab says "No low items".
  const title =
    q.trim() || category !== "all" ? t("iv_nothing_matches") : isAll ? t("iv_no_items") : `No ${status} items`;
  return (
    <Empty
      icon={<Boxes />}
      title={title}
      sub={
        !isAll || q.trim()
          ? t("inv_other_search")
          : "Add what you sell. Loose goods like rice or atta work too — sell them by weight."
      }
      action={
        isAll &&
        !q.trim() && (
          <Btn tone="ghost" onClick={onAdd}>
            {t("inv_first_item")}
          </Btn>
        )
      }
    />
  );
}
