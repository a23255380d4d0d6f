import { useMemo, useRef, useState } from "react";
import { inr } from "@/base/money";
import { Suggestion, SuggestionList } from "@/kit/Suggestions";
import { useSuggestions } from "@/kit/useSuggestions";
import { meantPlace } from "@/store/parties/typedName";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { stockIn } from "@/store/stock/inventory";
import type { LineActions, LineContext } from "./lineEditor";
import { findItems } from "./lineEdits";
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
  const isTyped = useRef(false);
  const { name, productId } = line;
  const { products } = context;
  const offered = useMemo(
    () => (isOffering && !productId && name.trim() ? findItems(products, name, SUGGESTIONS) : []),
    [isOffering, productId, name, products],
  );

  const { field, list, entry } = useSuggestions({
    entries: offered,
    restartOn: isOffering && name,
    startAt: Math.max(0, meantPlace(offered, name)),
    onChoose(product) {
      setIsOffering(false);
      isTyped.current = false;
      actions.link(index, product);
    },
    onClose: () => setIsOffering(false),
    onEnter: () => actions.goTo(index, "qty"),
  });

  return (
    <div className="line-pick">
      <input
        className="line-name"
        data-field="name"
        data-codes={offered.some(({ barcode, sku }) => [barcode, sku].includes(name)) ? "typed" : undefined}
        value={name}
        onChange={(event) => {
          setIsOffering(true);
          isTyped.current = true;
          actions.rename(index, event.target.value);
        }}
        onFocus={() => {
          setIsOffering(true);
          actions.come(index);
        }}
        onBlur={() => {
          setIsOffering(false);
          if (isTyped.current) actions.settleName(index);
          isTyped.current = false;
        }}
        {...field}
        placeholder={`Item ${index + 1} — type to search catalogue`}
        aria-label={`Item ${index + 1} name`}
        enterKeyHint="next"
      />
      {offered.length > 0 && (
        <SuggestionList {...list} label="Items of the catalogue" floats className="line-offers">
          {offered.map((product, place) => (
            // By its place, so that a key changes texts and does not build the list anew.
            <Suggestion key={place} {...entry(place)}>
              <span className="cut">{product.name}</span>
              <b className="money">{inr(priceOfPiece(context, product, line.qty || 1))}</b>
              {product.kind !== "service" && <span className="small">· {stockOf(product, context)} left</span>}
            </Suggestion>
          ))}
        </SuggestionList>
      )}
    </div>
  );
}

const stockOf = (product: Product, { godown }: LineContext) =>
  godown === undefined ? product.stock : stockIn(product, godown);
