import { Pencil, Trash2 } from "lucide-react";
import { useState } from "react";
import { inOneLine } from "@/base/dotted";
import { inr, inrRate } from "@/base/money";
import { GodownPanel } from "@/billing/shared/GodownPanel";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { DetailSheet, Facts } from "@/kit/DetailSheet";
import { Modal } from "@/kit/Modal";
import { InfoNote } from "@/kit/Note";
import { Figures, Stat } from "@/kit/Stat";
import { toast } from "@/kit/Toaster";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { marginOf } from "@/store/stock/inventory";
import { holdsStock } from "@/store/stock/stockMoves";
import { fmtPacks, fmtQty } from "@/store/stock/units";
import { useBiz } from "@/store/useBiz";
import { ProductThumb } from "@/kit/ProductThumb";
import { StatusBadge } from "./StatusBadge";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { BatchesPanel } from "./BatchesPanel";
import { RecentSales } from "./RecentSales";
import { StockAdjustDialog } from "./StockAdjustDialog";
import { StockHistory } from "./StockHistory";
import { SupplierLine } from "./SupplierLine";

interface ItemDetailProps {
  p: Product;
  onClose: () => void;
  onEdit: (id: string) => void;
  /** The user has confirmed that the item goes. */
  onDelete: () => void;
  isDeleting: boolean;
}

/** Everything about one item: what is there, what it earns, where it went. */
export function ItemDetail({ p: item, onClose, onEdit, onDelete, isDeleting }: ItemDetailProps) {
  const t = useT();
  const adjustStock = useBiz((state) => state.adjustStock);
  const [asking, setAsking] = useState<"adjust" | "delete" | null>(null);
  const moves = item.stockLog?.length ?? 0;

  return (
    <Modal open size="lg" onClose={onClose} title={item.name}>
      <DetailSheet
        past={
          <>
            <SupplierLine item={item} />
            <RecentSales item={item} />
            <StockHistory item={item} />
          </>
        }
        note={
          <InfoNote className="note-plain text-xs">
            Stock here has moved {moves} time{moves !== 1 && "s"} since it was added. Every sale, wastage and correction
            is recorded, so the number on the shelf is always explainable.
          </InfoNote>
        }
        actions={
          <>
            <Btn onClick={() => setAsking("adjust")}>{t("dt_adjust_stock")}</Btn>
            <Btn tone="ghost" onClick={() => onEdit(item.id)}>
              <Pencil />
              {t("dt_edit")}
            </Btn>
            <Btn
              tone="icon"
              className="neg"
              aria-label={fill(t("dt_delete_named"), { name: item.name })}
              onClick={() => setAsking("delete")}
            >
              <Trash2 />
            </Btn>
          </>
        }
      >
        <ItemHead item={item} />
        <ItemFigures item={item} />
        {item.batchTrack && <BatchesPanel p={item} />}
        {holdsStock(item) && <GodownPanel p={item} />}
      </DetailSheet>
      {asking === "adjust" && (
        <StockAdjustDialog
          p={item}
          onClose={() => setAsking(null)}
          onApply={(delta, reason, note, godownId) => adjustStock(item.id, delta, reason, note, undefined, godownId)}
          onStored={() => toast(t("dt_stock_updated"))}
        />
      )}
      <DeleteQuestion
        item={item}
        open={asking === "delete"}
        busy={isDeleting}
        onKeep={() => setAsking(null)}
        onDelete={onDelete}
      />
    </Modal>
  );
}

function ItemHead({ item }: { item: Product }) {
  const t = useT();
  return (
    <div className="flex items-start gap-3">
      {item.image && <ProductThumb src={item.image} className="size-16 rounded-lg" iconSize={24} />}
      <div className="min-w-0">
        <div className="flex flex-wrap gap-1">
          <StatusBadge item={item} />
          {item.status === "archived" && <Badge>{t("dt_archived")}</Badge>}
        </div>
        <p className="small mt-1">{inOneLine(item.sku || t("dt_no_sku"), item.category, item.barcode)}</p>
        {item.loose && <p className="small">Loose · sold by {fmtQty(1, item)}</p>}
      </div>
    </div>
  );
}

function ItemFigures({ item }: { item: Product }) {
  const t = useT();
  const { price, cost = 0, stock, lowAt = 0 } = item;
  const seesCosts = useSeesCosts();
  const margin = marginOf(item);
  const tone = !seesCosts ? "ink" : margin.abs >= 0 ? "pos" : "neg";
  const ofOwner = (figure: string) => (seesCosts ? figure : "—");
  const lines = [
    [t("dt_selling_price"), inrRate(price)],
    [t("dt_purchase_price"), ofOwner(inrRate(cost))],
    [fill(t("dt_profit_per"), { unit: item.unit ?? t("sh_pcs") }), ofOwner(inrRate(margin.abs)), tone],
    [t("dt_value_if_sold"), inr(stock * price)],
    [t("dt_warn_below"), lowAt > 0 ? fmtQty(lowAt, item) : t("dt_never")],
  ] as const;
  return (
    <div className="grid grid-cols-1 gap-3">
      <Figures className="grid-cols-[1.5fr_1.2fr_0.8fr]">
        <Stat label={t("dt_on_shelf")} value={fmtPacks(stock, item)} />
        <Stat label={t("dt_cost_value")} value={ofOwner(inr(stock * cost))} />
        <Stat label={t("dt_margin")} value={ofOwner(`${Math.round(margin.pct)}%`)} tone={tone} />
      </Figures>
      <Facts lines={lines} />
    </div>
  );
}

interface DeleteQuestionProps {
  item: Product;
  open: boolean;
  busy: boolean;
  onKeep: () => void;
  onDelete: () => void;
}

function DeleteQuestion({ item, open, busy, onKeep, onDelete }: DeleteQuestionProps) {
  const t = useT();
  return (
    <ConfirmDialog
      open={open}
      onClose={onKeep}
      onConfirm={onDelete}
      busy={busy}
      danger
      title={`Delete "${item.name}"?`}
      body={`This cannot be undone. Past sales keep the name and price they were rung up at, so your reports stay correct — but ${fmtQty(item.stock, item)} of stock and its movement history are removed with it. Archiving is safer if you may sell it again.`}
      confirmLabel={t("dt_delete_item")}
      cancelLabel={t("dt_keep")}
    />
  );
}
