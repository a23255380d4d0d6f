import { Plus } from "lucide-react";
import { memo, useDeferredValue, useMemo } from "react";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { holdsStock } from "@/store/stock/stockMoves";
import { CameraButton } from "../CameraButton";
import type { SaleLineActions } from "./useSaleLines";

interface AddLineProps {
  sellsGoods: boolean;
  products: readonly Product[];
  actions: SaleLineActions;
}

const NOT_YET: readonly Product[] = [];

/** The ways to a new line: from the list of goods, by the camera, by hand. */
export const AddLine = memo(function AddLine({ sellsGoods, products, actions }: AddLineProps) {
  const t = useT();
  // The sheet shows first; thousands of entries follow.
  const listed = useDeferredValue(products, NOT_YET);
  const options = useMemo(
    () => [{ value: "", label: `+ ${t("add_item")}…` }, ...listed.filter(holdsStock).map(entryOf)],
    [listed, t],
  );

  return (
    <div className="flex gap-2">
      {sellsGoods && (
        <>
          <Select
            aria-label="Add product"
            className="min-w-0 flex-1"
            value=""
            options={options}
            onChange={actions.addProduct}
            data-autofocus
          />
          <CameraButton label="Scan a barcode to add an item" onCode={(code) => void actions.scan(code)} />
        </>
      )}
      <Btn tone="ghost" className={sellsGoods ? "px-3" : "flex-1"} onClick={actions.addManual}>
        <Plus />
        {t(sellsGoods ? "manual_word" : "add_manual_line")}
      </Btn>
    </div>
  );
});

const entryOf = ({ id, name, price, stock }: Product) => ({
  value: id,
  label: `${name} · ${inr(price)} (stock ${stock})`,
});
