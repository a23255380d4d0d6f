import { useMemo, useState } from "react";
import { counted } from "@/base/counted";
import { groupBy } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { Form } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextInput } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { sayWhenStored } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { categoryOf } from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";
import { CategoryLine, MergeForm, RenameForm } from "./CategoryLine";

interface CategoryManagerProps {
  open: boolean;
  onClose: () => void;
  categories: readonly string[];
}

/** A renaming or merging under way. */
interface Move {
  from: string;
  to: string;
}

/** Renames, merges and removes categories. A category is only a word on its items, so each of these changes the items. */
export function CategoryManager({ open, onClose, categories }: CategoryManagerProps) {
  const t = useT();
  const products = useBiz((state) => (open ? state.products : undefined));
  const bulkUpdateProducts = useBiz((state) => state.bulkUpdateProducts);
  const [newName, setNewName] = useState("");
  const [renaming, setRenaming] = useState<Move>();
  const [merging, setMerging] = useState<Move>();
  const filed = useMemo(() => groupBy(products ?? [], categoryOf), [products]);
  if (!open) return null;

  const idsOf = (name: string) => filed.get(name)?.map((item) => item.id) ?? [];
  function refile(from: string, category: string | undefined, said: string) {
    bulkUpdateProducts(idsOf(from), { category });
    void sayWhenStored(said);
  }

  function add() {
    toast(`${newName.trim()} ready — pick it while adding an item`);
    setNewName("");
    // A renaming under way is still there when it opens again.
    onClose();
  }

  function discard() {
    setNewName("");
    setRenaming(undefined);
    onClose();
  }

  function lineOf(from: string) {
    const count = idsOf(from).length;
    if (renaming?.from === from) {
      const rename = () => {
        const to = renaming.to.trim();
        if (to && to !== from) refile(from, to, `${from} renamed to ${to}`);
        setRenaming(undefined);
      };
      const onType = (to: string) => setRenaming({ from, to });
      return <RenameForm {...renaming} onType={onType} onSave={rename} onCancel={() => setRenaming(undefined)} />;
    }
    if (merging?.from === from) {
      const merge = () => {
        refile(from, merging.to, `${count} moved to ${merging.to}`);
        setMerging(undefined);
      };
      return (
        <MergeForm
          count={count}
          others={categories.filter((other) => other !== from)}
          // The chosen one may have been renamed or removed since.
          target={categories.includes(merging.to) ? merging.to : ""}
          onChoose={(to) => setMerging({ from, to })}
          onSave={merge}
          onCancel={() => setMerging(undefined)}
        />
      );
    }
    return (
      <CategoryLine
        name={from}
        count={count}
        canMerge={categories.length > 1}
        onRename={() => setRenaming({ from, to: from })}
        onMerge={() => setMerging({ from, to: "" })}
        onRemove={() => refile(from, undefined, `${from} removed from ${counted(count, "item")}`)}
      />
    );
  }

  return (
    <Modal open title={t("bk_manage_cats")} onClose={discard}>
      <SectionHead title={t("bk_add_cat")} sub={t("bk_add_cat_sub")} />
      <div>
        <Form className="flex-row gap-2" onSave={add}>
          <Unsaved draft={{ newName }} question="Discard this category?" />
          <TextInput aria-label={t("bk_add_cat")} placeholder="Beverages" value={newName} onChange={setNewName} />
          <Btn type="submit" tone="ghost" disabled={!newName.trim()}>
            {t("add")}
          </Btn>
        </Form>
      </div>
      <p className="small mt-2 mb-5">
        A category only exists while an item is filed under it. To file one, use Set category on the inventory list or
        pick it while editing an item.
      </p>
      <SectionHead title={t("bk_your_cats")} sub={`${categories.length} in use`} />
      {categories.length === 0 ? (
        <Empty title="No categories yet." sub='Items you file under "Grocery" or "Stationery" show up here.' />
      ) : (
        <ul className="rows bleed border-y" aria-label={t("bk_your_cats")}>
          {categories.map((name) => (
            <li key={name} aria-label={name} className="px-(--card-pad) py-3">
              {lineOf(name)}
            </li>
          ))}
        </ul>
      )}
      <p className="small mt-3">
        Renaming and merging change the items straight away — there is no separate list to keep in sync, so a category
        can never exist without the items that use it.
      </p>
    </Modal>
  );
}
