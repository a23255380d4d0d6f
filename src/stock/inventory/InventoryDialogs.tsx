import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import type { NewProduct } from "@/store/stock/productActions";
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

  const save = (fields: NewProduct, edited: Product | undefined) => {
    if (edited) updateProduct(edited.id, fields);
    else addProduct(fields);
    close();
    toast(t(edited ? "inv_updated" : "inv_added"));
  };

  if (open?.kind === "edit" && (item || !open.id))
    return <ItemEditor edit={item} categories={categories} onClose={close} onSave={(fields) => save(fields, item)} />;
  if (!open || !item) return null;
  if (open.kind === "detail")
    return <ItemDetail p={item} onClose={close} onEdit={(id) => onOpen({ kind: "edit", id })} />;
  return (
    <StockAdjustDialog
      p={item}
      onClose={close}
      onApply={(delta, reason, note, godownId) => {
        adjustStock(item.id, delta, reason, note, undefined, godownId);
        close();
        toast(t("mv_saved"));
      }}
    />
  );
}
