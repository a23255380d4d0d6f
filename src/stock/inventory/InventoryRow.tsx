import { ChevronRight, TrendingDown, TrendingUp } from "lucide-react";
import { memo } from "react";
import { cn } from "@/base/classNames";
import { inrRate } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import type { Godown, Product } from "@/store/records/stock";
import { isArchived, marginOf, stockIn, stockStatus } from "@/store/stock/inventory";
import { fmtPacks, fmtQty } from "@/store/stock/units";
import { ProductThumb } from "@/kit/ProductThumb";
import { StatusBadge } from "../detail/StatusBadge";
import { useSeesCosts } from "@/store/session/useSeesCosts";

interface InventoryRowProps {
  item: Product;
  /** Shows the stock of this place only. */
  godown?: Godown;
  isPicked: boolean;
  onPick: (id: string) => void;
  onOpen: (id: string) => void;
  onAdjust: (id: string) => void;
}

const STOCK_TONES = { out: "neg", low: "warn", ok: "" };

/** One item of the list: what there is of it, and what it earns. */
export const InventoryRow = memo(function InventoryRow({
  item,
  godown,
  isPicked,
  onPick,
  onOpen,
  onAdjust,
}: InventoryRowProps) {
  const t = useT();
  const seesCosts = useSeesCosts();
  const margin = marginOf(item);
  const about = [item.sku || t("dt_no_sku"), item.category?.trim(), item.loose && `Loose · sold by ${fmtQty(1, item)}`];

  return (
    <div
      className={cn("stock-row", item.image && "has-photo", godown && "in-godown", isArchived(item) && "is-archived")}
    >
      <button
        type="button"
        className="stock-pick"
        aria-pressed={isPicked}
        aria-label={`${isPicked ? "Deselect" : "Select"} ${item.name}`}
        onClick={() => onPick(item.id)}
      />
      {item.image && <ProductThumb src={item.image} className="stock-photo size-10 rounded-md" />}
      <button type="button" className="stock-what" onClick={() => onOpen(item.id)}>
        <b className="cut">{item.name}</b>
        <span className="small cut">{about.filter(Boolean).join(" · ")}</span>
      </button>
      <span className="stock-qty">
        <b className={STOCK_TONES[stockStatus(item)]}>
          {fmtPacks(godown ? stockIn(item, godown.id) : item.stock, item)}
        </b>
        {godown && (
          <span className="small">
            <span className="cut">in {godown.name}</span> · {fmtPacks(item.stock, item)} total
          </span>
        )}
      </span>
      <span className="stock-price">
        <b>{inrRate(item.price)}</b>/{item.unit?.toUpperCase() || "pc"}
      </span>
      <span className={cn("stock-margin", margin.abs >= 0 ? "pos" : "neg")}>
        {seesCosts && (
          <>
            {margin.abs >= 0 ? <TrendingUp className="i-s" /> : <TrendingDown className="i-s" />}
            {Math.round(margin.pct)}%
          </>
        )}
      </span>
      <span className="stock-supplier cut">{item.supplier}</span>
      <StatusBadge item={item} quiet={isArchived(item)} />
      <Btn tone="icon" aria-label={`Adjust stock for ${item.name}`} onClick={() => onAdjust(item.id)}>
        <ChevronRight />
      </Btn>
    </div>
  );
});
