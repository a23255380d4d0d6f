import { useVirtualizer } from "@tanstack/react-virtual";
import { Plus } from "lucide-react";
import { useMemo, useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { round2, inrRate } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Stepper } from "@/kit/Stepper";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { holdsStock } from "@/store/stock/stockMoves";
import { useBiz } from "@/store/useBiz";
import { OwnerMoney } from "../OwnerMoney";
import { BLANK_PRODUCT, draftOf, type ProductDraft } from "./productDraft";
import { QuickProductDialog } from "./QuickProductDialog";

const CARD_WIDTH = 224;

/** The shop's goods in one band: price, margin, a piece in or out, and a short form for a new one. */
export function CounterProductStrip() {
  const t = useT();
  const products = useBiz((state) => state.products);
  const goods = useMemo(() => products.filter(holdsStock), [products]);
  const [form, setForm] = useState({ isOpen: false, draft: BLANK_PRODUCT });
  const open = (draft: ProductDraft) => setForm({ isOpen: true, draft });

  return (
    <section className="min-w-0">
      <SectionHead
        title={t("your_products")}
        action={
          <Btn tone="quiet" onClick={() => open(BLANK_PRODUCT)}>
            <Plus />
            {t("add_item")}
          </Btn>
        }
      />
      {goods.length > 0 ? (
        <Band goods={goods} onEdit={(product) => open(draftOf(product))} />
      ) : (
        <button
          type="button"
          className="w-full rounded-lg border border-dashed border-line-2 p-4 hover:bg-soft"
          onClick={() => open({ ...form.draft, id: undefined })}
        >
          <b className="block">{t("first_product")}</b> <span className="small">{t("auto_reduce")}</span>
        </button>
      )}
      {form.isOpen && <QuickProductDialog start={form.draft} onClose={(draft) => setForm({ isOpen: false, draft })} />}
    </section>
  );
}

/** Scrolls sideways, and draws only the cards in view. */
function Band({ goods, onEdit }: { goods: readonly Product[]; onEdit: (product: Product) => void }) {
  const t = useT();
  const scroller = useRef<HTMLDivElement>(null);
  // eslint-disable-next-line react/incompatible-library -- only this part reads it, and is drawn anew with it
  const band = useVirtualizer({
    horizontal: true,
    count: goods.length,
    estimateSize: () => CARD_WIDTH,
    getScrollElement: () => scroller.current,
    overscan: 3,
  });
  const shown = band.getVirtualItems();

  return (
    <Card ref={scroller} pad="none" className="overflow-x-auto [scrollbar-width:thin]">
      <ul
        className="flex min-h-28"
        aria-label={t("your_products")}
        style={{ width: band.getTotalSize(), paddingLeft: shown[0]?.start }}
      >
        {shown.map(({ index }) => (
          <li
            key={goods[index]!.id}
            className="grid flex-none grid-cols-1 content-between gap-2 border-e p-3"
            style={{ width: CARD_WIDTH }}
            aria-setsize={goods.length}
            aria-posinset={index + 1}
          >
            <ProductCard product={goods[index]!} onEdit={onEdit} />
          </li>
        ))}
      </ul>
    </Card>
  );
}

function ProductCard({ product, onEdit }: { product: Product; onEdit: (product: Product) => void }) {
  const t = useT();
  const adjustStock = useBiz((state) => state.adjustStock);
  const { id, name, price, cost = 0, stock, lowAt } = product;
  return (
    <>
      <p>
        <b className="cut block font-semibold" title={name}>
          {name}
        </b>{" "}
        <span className="small">
          {inrRate(price)} · {t("margin_word")} <OwnerMoney value={round2(price - cost)} />
        </span>
      </p>
      <div className="flex items-center justify-between">
        <Stepper less="Stock out" more={t("dt_stock_in")} onStep={(step) => adjustStock(id, step)}>
          <b className={cn("min-w-10 text-center", lowAt !== undefined && stock <= lowAt && "neg")}>{stock}</b>
        </Stepper>
        <Btn tone="quiet" className="-me-2 px-2" onClick={() => onEdit(product)}>
          {t("edit")}
        </Btn>
      </div>
    </>
  );
}
