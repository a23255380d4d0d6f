/*
 * Puts the inventory page together around a single useInventory call, whose result goes to the
 * alerts, the tools and the list, so that a filter changed in one shows in the others. Scans enter
 * here as well: they become a search, and then a reveal if the chosen tab, category or godown
 * hides the item. Rows and alerts do not change goods themselves; they set which dialog is open,
 * and InventoryDialogs draws it. Picked rows are kept apart for the chosen tab and for a tab that
 * a scan shows.
 */
import { Plus, ScanLine, Upload } from "lucide-react";
import { useCallback, useMemo, useRef, useState } from "react";
import { Link } from "react-router";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { godownList } from "@/billing/shared/godownList";
import { GodownManager } from "@/billing/shared/GodownManager";
import { Btn } from "@/kit/Btn";
import { PageHead } from "@/kit/PageHead";
import { PageList } from "@/kit/PageList";
import { Figures, Stat } from "@/kit/Stat";
import { useScans } from "@/kit/useScans";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { CategoryManager } from "../bulk/CategoryManager";
import { PickedItems } from "../bulk/PickedItems";
import { useSelection } from "../bulk/useSelection";
import { StockCountDialog } from "../count/StockCountDialog";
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
  // Without the right to see costs, the stock value below is a dash, while the value at retail
  // stays.
  const seesCosts = useSeesCosts();
  const inventory = useInventory();
  const { value, listed, filter, godown, categories } = inventory;
  const picked = useSelection();
  const pickedAfterScan = useSelection();
  // What was picked on the chosen tab waits for it while a scan shows another one.
  const selection = inventory.hasOtherTab ? pickedAfterScan : picked;
  const [tab, setTab] = useState(filter.status);
  // Compares with the tab of the last render, and sets state while rendering so that no old ticks
  // are painted on the new tab. The condition keeps this from looping. With Out chosen and a scan
  // showing All, ticks made on All are dropped once Out returns, and those of Out are there again.
  if (tab !== filter.status) {
    setTab(filter.status);
    pickedAfterScan.clear();
  }
  const godowns = useBiz((state) => state.godowns);
  // Undefined while all godowns are shown, as no id equals undefined then.
  const place = useMemo(() => godownList(godowns).find(({ id }) => id === godown), [godowns, godown]);
  // A single value holds the open dialog, so detail, edit and adjust replace each other and can't
  // be open together.
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const [tool, setTool] = useState<"count" | "godowns" | "categories">();
  const closeTool = () => setTool(undefined);
  const add = () => setDialog({ kind: "edit" });
  // The empty dependency list is enough because a state setter never changes, so rows get the same
  // function at each render.
  const open = useCallback((id: string) => setDialog({ kind: "detail", id }), []);
  const adjust = useCallback((id: string) => setDialog({ kind: "adjust", id }), []);
  // After a delivery, the Enter of the next scan would open the item that was booked last.
  const page = useRef<HTMLSpanElement>(null);
  useScans(page, {
    onCode(code) {
      // A short code stands in the barcodes of other items, too.
      const item = code.length < 8 ? useBiz.books.itemByCode(code) : undefined;
      // For a short code the name, sku and barcode are searched together: a scan of 1000 that
      // belongs to Cup looks for "Cup" and its codes. A long or unknown code is searched as it is.
      inventory.change({ q: item ? `${item.name} ${item.sku ?? ""} ${item.barcode ?? ""}` : code });
      // Has to follow change, which forgets the item scanned before; the other way round it would
      // wipe what reveal has just set. It gets the bare code, since it looks for an equal barcode
      // or sku.
      inventory.reveal(code);
    },
  });

  // The count dialog is mounted only while it is open, so each count starts with fresh state. The
  // two managers stay mounted and are told by a prop.
  return (
    <>
      <span ref={page} hidden />
      <PageHead
        title={t("iv_title")}
        sub={value.items > 0 ? fill(t("sh_tracked"), { n: value.items }) : t("iv_none_tracked")}
        action={
          <>
            <Btn tone="ghost" onClick={() => setTool("count")}>
              <ScanLine />
              Count
            </Btn>
            <Link className="btn btn-ghost" to="/import">
              <Upload />
              Import
            </Link>
            <Btn onClick={add}>
              <Plus />
              {t("inv_add_item")}
            </Btn>
          </>
        }
      />
      <Figures>
        <Stat label={t("iv_stock_value")} value={seesCosts ? inr(value.atCost) : "—"} />
        <Stat label={t("iv_if_retail")} value={inr(value.atRetail)} />
        <Stat label={t("iv_low_stock")} value={value.low} tone={value.low > 0 ? "amber" : "ink"} />
        <Stat label={t("iv_out_stock")} value={value.out} tone={value.out > 0 ? "red" : "ink"} />
      </Figures>
      <StockAlerts inventory={inventory} onOpen={open} />
      <InventoryTools inventory={inventory} onTab={picked.clear} onManage={setTool} />
      {selection.ids.size > 0 && <PickedItems selection={selection} listed={listed} categories={categories} />}
      <PageList
        items={listed}
        keyOf={idOf}
        label={t("iv_title")}
        // Beside the menu of a small laptop, too, the lines are as high as on a phone.
        rowHeights={[80, matchMedia("(min-width: 1250px)").matches ? 53 : 80]}
        empty={<NoItems filter={filter} onAdd={add} />}
      >
        {(item) => (
          <InventoryRow
            item={item}
            godown={place}
            isPicked={selection.ids.has(item.id)}
            onPick={selection.toggle}
            onOpen={open}
            onAdjust={adjust}
          />
        )}
      </PageList>
      <InventoryDialogs open={dialog} onOpen={setDialog} categories={categories} />
      <GodownManager open={tool === "godowns"} onClose={closeTool} />
      <CategoryManager open={tool === "categories"} onClose={closeTool} categories={categories} />
      {tool === "count" && <StockCountDialog onClose={closeTool} />}
    </>
  );
}
