import { Plus } from "lucide-react";
import { memo } from "react";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { CameraButton } from "../CameraButton";
import { GoodsPicker } from "./GoodsPicker";
import type { SaleLineActions } from "./useSaleLines";

interface AddLineProps {
  sellsGoods: boolean;
  products: readonly Product[];
  actions: SaleLineActions;
}

/** The ways to a new line: from the list of goods, by the camera, by hand. */
export const AddLine = memo(function AddLine({ sellsGoods, products, actions }: AddLineProps) {
  const t = useT();
  return (
    <div className="relative flex items-end gap-2">
      {sellsGoods && (
        <>
          <GoodsPicker products={products} onPick={actions.addProduct} />
          <CameraButton label="Scan a barcode to add an item" onCode={actions.scan} />
        </>
      )}
      <Btn tone="ghost" className={sellsGoods ? "px-3" : "flex-1"} onClick={actions.addManual}>
        <Plus />
        {t(sellsGoods ? "manual_word" : "add_manual_line")}
      </Btn>
    </div>
  );
});
