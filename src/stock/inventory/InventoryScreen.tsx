import { Plus } from "lucide-react";
import { useCallback, useMemo, useState } from "react";
import { inr } from "@/base/money";
import { godownList } from "@/billing/shared/godownList";
import { GodownManager } from "@/billing/shared/GodownManager";
import { Btn } from "@/kit/Btn";
import { PageHead } from "@/kit/PageHead";
import { PageList } from "@/kit/PageList";
import { Figures, Stat } from "@/kit/Stat";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { InventoryDialogs, type OpenDialog } from "./InventoryDialogs";
import { InventoryRow } from "./InventoryRow";
import { InventoryTools } from "./InventoryTools";
import { NoItems } from "./NoItems";
import { StockAlerts } from "./StockAlerts";
import { useInventory } from "./useInventory";
import "./inventory.css";

/** The page /inventory: the goods, what they are worth, and what runs out. */
export function InventoryScreen() {
  const t = useT();
  const seesCosts = useSeesCosts();
  const inventory = useInventory();
  const { value, listed, filter, godown } = inventory;
  const godowns = useBiz((state) => state.godowns);
  const place = useMemo(() => godownList(godowns).find(({ id }) => id === godown), [godowns, godown]);
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const [managing, setManaging] = useState(false);
  const add = () => setDialog({ kind: "edit" });
  const open = useCallback((id: string) => setDialog({ kind: "detail", id }), []);
  const adjust = useCallback((id: string) => setDialog({ kind: "adjust", id }), []);

  return (
    <>
      <PageHead
        title={t("iv_title")}
        sub={value.items > 0 ? fill(t("sh_tracked"), { n: value.items }) : t("iv_none_tracked")}
        action={
          <Btn onClick={add}>
            <Plus />
            {t("inv_add_item")}
          </Btn>
        }
      />
      <Figures>
        <Stat label={t("iv_stock_value")} value={seesCosts ? inr(value.atCost) : "—"} />
        <Stat label={t("iv_if_retail")} value={inr(value.atRetail)} />
        <Stat label={t("iv_low_stock")} value={value.low} tone={value.low > 0 ? "amber" : "ink"} />
        <Stat label={t("iv_out_stock")} value={value.out} tone={value.out > 0 ? "red" : "ink"} />
      </Figures>
      <StockAlerts inventory={inventory} onOpen={open} />
      <InventoryTools inventory={inventory} onGodowns={() => setManaging(true)} />
      <PageList
        items={listed}
        keyOf={(item) => item.id}
        label={t("iv_title")}
        rowHeights={[80, 53]}
        empty={<NoItems filter={filter} onAdd={add} />}
      >
        {(item) => <InventoryRow item={item} godown={place} onOpen={open} onAdjust={adjust} />}
      </PageList>
      <InventoryDialogs open={dialog} onOpen={setDialog} categories={inventory.categories} />
      <GodownManager open={managing} onClose={() => setManaging(false)} />
    </>
  );
}
