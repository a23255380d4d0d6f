import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDeletedElsewhere } from "@/kit/useDeletedElsewhere";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { useBiz } from "@/store/useBiz";
import { ItemDetail } from "../detail/ItemDetail";
import { StockAdjustDialog } from "../detail/StockAdjustDialog";
import { ItemEditor } from "../item/ItemEditor";

/** The dialog over the list, with the item it is about; an editor without one adds a new item. */
export type OpenDialog = { kind: "edit"; id?: string } | { kind: "detail" | "adjust"; id: string };

interface InventoryDialogsProps {
  open: OpenDialog | null;
  onOpen: (dialog: OpenDialog | null) => void;
  categories: readonly string[];
}

/** What opens on an item: everything about it, its editor, or a change of its stock. */
export function InventoryDialogs({ open, onOpen, categories }: InventoryDialogsProps) {
  const t = useT();
  const item = useBiz((state) => open?.id && state.products.find((product) => product.id === open.id)) || undefined;
  const addProduct = useBiz((state) => state.addProduct);
  const updateProduct = useBiz((state) => state.updateProduct);
  const adjustStock = useBiz((state) => state.adjustStock);
  const close = () => onOpen(null);

  const isGone = !item && open?.id !== undefined && open.kind !== "detail";
  useDeletedElsewhere(isGone, "This item was deleted on another device.", close);

  const edit = (changed: Partial<Product>, recount?: number) => item && updateProduct(item.id, changed, recount);

  if (open?.kind === "edit" && (item || !open.id))
    return <ItemEditor edit={item} categories={categories} onClose={close} onAdd={addProduct} onEdit={edit} />;
  if (open?.kind === "detail")
    return <Detail key={open.id} shown={item} onClose={close} onEdit={(id) => onOpen({ kind: "edit", id })} />;
  if (!open || !item) return null;
  return (
    <StockAdjustDialog
      p={item}
      onClose={close}
      onApply={(delta, reason, note, godownId) => adjustStock(item.id, delta, reason, note, undefined, godownId)}
      onStored={() => toast(t("mv_saved"))}
    />
  );
}

interface DetailProps {
  shown: Product | undefined;
  onClose: () => void;
  onEdit: (id: string) => void;
}

/** A deleted item stays on the screen until it is gone from the disk too. */
function Detail({ shown, onClose, onEdit }: DetailProps) {
  const t = useT();
  const deleteProduct = useBiz((state) => state.deleteProduct);
  const { book, busy } = useBooking();
  const item = useHeld(shown, busy);
  if (!item) return null;

  const write = () => {
    deleteProduct(item.id);
    return true;
  };
  const remove = () => book({ write, close: onClose, stored: () => toast(t("dt_item_deleted")) });
  return <ItemDetail p={item} onClose={onClose} onEdit={onEdit} onDelete={remove} isDeleting={busy} />;
}
