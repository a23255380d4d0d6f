import { type KeyboardEvent, useId, useMemo, useState } from "react";
import { inr } from "@/base/money";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { stockIn } from "@/store/stock/inventory";
import { Suggestion } from "../Suggestion";
import type { LineActions, LineContext } from "./lineEditor";
import { findItems, named } from "./lineEdits";
import { priceOfPiece } from "./pricing";

const SUGGESTIONS = 8;

interface ItemNameInputProps {
  line: InvoiceItem;
  index: number;
  context: LineContext;
  actions: LineActions;
}

/** The name of a line. While somebody types, it offers the items of the catalogue. */
export function ItemNameInput({ line, index, context, actions }: ItemNameInputProps) {
  const [isOffering, setIsOffering] = useState(false);
  const [marked, setMarked] = useState(0);
  const id = useId();
  const { name, productId } = line;
  const { products } = context;
  const offered = useMemo(
    () => (isOffering && !productId && name.trim() ? findItems(products, name, SUGGESTIONS) : []),
    [isOffering, productId, name, products],
  );
  const isOpen = offered.length > 0;

  const choose = (product: Product) => {
    setIsOffering(false);
    actions.link(index, product);
  };
  const offer = () => {
    setMarked(0);
    setIsOffering(true);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === "Enter" && !event.ctrlKey && !event.metaKey) {
      event.preventDefault();
      if (isOpen) choose(offered[marked] ?? offered[0]);
      else actions.goTo(index, "qty");
    }
    if (!isOpen) return;
    if (event.key === "ArrowDown") setMarked(Math.min(marked + 1, offered.length - 1));
    else if (event.key === "ArrowUp") setMarked(Math.max(marked - 1, 0));
    else if (event.key === "Escape") setIsOffering(false);
    else return;
    // The dialog around the bill would take the same Escape as its own.
    event.preventDefault();
    event.stopPropagation();
  };

  return (
    <div className="line-pick">
      <input
        className="line-name"
        data-field="name"
        value={name}
        onChange={(event) => {
          const typed = event.target.value;
          offer();
          actions.change(index, (current) => named(current, typed));
        }}
        onFocus={() => {
          offer();
          actions.open(index);
        }}
        onBlur={() => setIsOffering(false)}
        onKeyDown={onKeyDown}
        placeholder={`Item ${index + 1} — type to search catalogue`}
        aria-label={`Item ${index + 1} name`}
        role="combobox"
        aria-expanded={isOpen}
        aria-controls={`${id}list`}
        aria-activedescendant={isOpen ? `${id}${marked}` : undefined}
        aria-autocomplete="list"
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
        enterKeyHint="next"
      />
      {isOpen && (
        // The browser's own list would stay closed until it is asked for.
        // eslint-disable-next-line jsx-a11y/prefer-tag-over-role
        <div id={`${id}list`} className="pop line-offers" role="listbox" aria-label="Items of the catalogue">
          {offered.map((product, place) => (
            <Suggestion
              key={product.id}
              id={`${id}${place}`}
              marked={place === marked}
              onPointerMove={() => setMarked(place)}
              // The field keeps the cursor, and with it the list, until the press is over.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => choose(product)}
            >
              <span className="cut">{product.name}</span>
              <b className="money">{inr(priceOfPiece(context, product, line.qty || 1))}</b>
              {product.kind !== "service" && <span className="small">· {stockOf(product, context)} left</span>}
            </Suggestion>
          ))}
        </div>
      )}
    </div>
  );
}

const stockOf = (product: Product, { godown }: LineContext) =>
  godown === undefined ? product.stock : stockIn(product, godown);
