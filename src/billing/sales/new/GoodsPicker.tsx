import { type KeyboardEvent, useMemo, useState } from "react";
import { idOf } from "@/base/lists";
import { inrRate } from "@/base/money";
import { Select } from "@/kit/Select";
import { SuggestField } from "@/kit/Suggestions";
import { useT } from "@/language/useT";
import { nameKey } from "@/store/parties/matching";
import { firstMatches, meantPlace } from "@/store/parties/typedName";
import type { Product } from "@/store/records/stock";
import { holdsStock } from "@/store/stock/stockMoves";

/** A drop-down list draws all its entries, and nobody finds anything in a longer one. */
const LONGEST_LIST = 300;
const SUGGESTED = 20;

const entryOf = ({ name, price, stock }: Product) => `${name} · ${inrRate(price)} (stock ${stock})`;

/** On a closed list each arrow is a choice, and would put on the bill what one only passes by. */
function openList(event: KeyboardEvent<HTMLSelectElement>) {
  if (!/^(Arrow|Page|Home$|End$)/.test(event.key) || !("showPicker" in HTMLSelectElement.prototype)) return;
  event.preventDefault();
  event.currentTarget.showPicker();
}

/** Chooses one of the shop's goods: from a list of all, or by typing, as always in a large shop. */
export function GoodsPicker({
  products,
  onPick,
}: {
  products: readonly Product[];
  onPick: (product: Product) => void;
}) {
  const t = useT();
  const goods = useMemo(() => products.filter(holdsStock), [products]);
  const [text, setText] = useState("");
  const [isSearching, setSearching] = useState(false);
  const invitation = `+ ${t("add_item")}…`;

  /** An open list would swallow what a scanner types, and choose by it. */
  function search(event: KeyboardEvent) {
    if (event.ctrlKey || event.metaKey || event.altKey || !/^\S$/.test(event.key)) return;
    event.preventDefault();
    setText(event.key);
    setSearching(true);
  }

  if (goods.length <= LONGEST_LIST && !isSearching)
    return (
      <Select
        aria-label="Add product"
        className="min-w-0 flex-1"
        value=""
        options={[{ value: "", label: invitation }, ...goods.map((item) => ({ value: item.id, label: entryOf(item) }))]}
        onChange={(id) => goods.filter((item) => item.id === id).forEach(onPick)}
        onKeyDown={(event) => {
          openList(event);
          search(event);
        }}
        data-autofocus
      />
    );

  const typed = nameKey(text);
  // Typed after an item as on an invoice, a figure is its quantity.
  const isQty = Number(typed) < 100;
  const isMeant = ({ name, sku, barcode }: Product) =>
    [name, sku, barcode].some((text) => nameKey(text) === typed) || (!isQty && nameKey(name).includes(typed));
  const found = typed ? firstMatches(goods, typed, SUGGESTED, isMeant) : [];
  return (
    <SuggestField
      label="Add product"
      // Its list is as wide as the row of buttons.
      className="static flex-1"
      placeholder={invitation}
      value={text}
      onChange={setText}
      entries={found}
      startAt={Math.max(0, meantPlace(found, typed))}
      none={typed && "No product matches that search."}
      keyOf={idOf}
      // A quantity that found nothing must not begin the name of the next item.
      onKeyDownCapture={({ key, currentTarget }) => isQty && key === "Enter" && currentTarget.select()}
      onChoose={(item) => {
        setText("");
        onPick(item);
      }}
      // A key on the list has opened the search.
      // eslint-disable-next-line jsx-a11y/no-autofocus
      autoFocus={isSearching}
      data-autofocus
    >
      {entryOf}
    </SuggestField>
  );
}
