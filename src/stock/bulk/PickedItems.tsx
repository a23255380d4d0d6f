import { useMemo, useState } from "react";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { toast } from "@/kit/Toaster";
import { sayWhenStored, useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { isArchived } from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";
import { BulkBar } from "./BulkBar";
import { BulkEditDialog } from "./BulkEditDialog";
import type { Selection } from "./useSelection";

interface PickedItemsProps {
  selection: Selection;
  /** What "Select all" picks. */
  listed: readonly Product[];
  categories: readonly string[];
}

/** The bar of the picked items with its dialogs. Place it only while some are picked: the dialogs go with it. */
export function PickedItems({ selection: { ids, replace, clear }, listed, categories }: PickedItemsProps) {
  const t = useT();
  const products = useBiz((state) => state.products);
  const bulkUpdateProducts = useBiz((state) => state.bulkUpdateProducts);
  const deleteProduct = useBiz((state) => state.deleteProduct);
  const { book, busy } = useBooking();
  const [isEditing, setIsEditing] = useState(false);
  const [isAsking, setIsAsking] = useState(false);
  const areArchived = useMemo(() => {
    const picked = products.filter((item) => ids.has(item.id));
    return picked.length > 0 && picked.every(isArchived);
  }, [products, ids]);
  const items = counted(ids.size, "item");

  function apply(patch: Partial<Product>, said: string) {
    bulkUpdateProducts([...ids], patch);
    void sayWhenStored(said);
    clear();
  }
  const shelve = () =>
    areArchived
      ? apply({ status: "active" }, `${ids.size} restored`)
      : apply({ status: "archived" }, `${ids.size} archived`);

  function remove() {
    const write = () => {
      for (const id of ids) deleteProduct(id);
      return true;
    };
    book({ write, close: clear, stored: () => toast(`${items} deleted`) });
  }

  return (
    <>
      <BulkBar
        count={ids.size}
        total={listed.length}
        onClear={clear}
        onSelectAll={() => replace(listed.map((item) => item.id))}
      >
        <Btn tone="ghost" onClick={() => setIsEditing(true)}>
          {t("inv_cat_sup")}
        </Btn>
        <Btn tone="ghost" onClick={shelve}>
          {t(areArchived ? "iv_restore" : "iv_archive")}
        </Btn>
        <Btn tone="danger" onClick={() => setIsEditing(true)}>
          {t("inv_delete")}
        </Btn>
      </BulkBar>
      {isEditing && (
        <BulkEditDialog
          count={ids.size}
          categories={categories}
          areArchived={areArchived}
          onApply={apply}
          onShelve={shelve}
          onDelete={() => setIsAsking(true)}
          onClose={() => setIsEditing(false)}
        />
      )}
      <ConfirmDialog
        open={isAsking}
        danger
        busy={busy}
        title={`Delete ${items} for good?`}
        body="This cannot be undone. Past sales keep the name and price they were rung up at, so your reports stay correct, but the items and their stock history are removed. Archiving is safer if you may sell them again."
        cancelLabel={t("bk_keep")}
        confirmLabel={`Delete ${items}`}
        onConfirm={remove}
        onClose={() => !busy && setIsAsking(false)}
      />
    </>
  );
}
