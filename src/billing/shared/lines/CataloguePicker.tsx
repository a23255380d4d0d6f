import { useMemo } from "react";
import { inrRate } from "@/base/money";
import { SearchInput } from "@/kit/SearchInput";
import { Suggestion, SuggestionList } from "@/kit/Suggestions";
import { useSuggestions } from "@/kit/useSuggestions";
import { meantPlace } from "@/store/parties/typedName";
import type { Product } from "@/store/records/stock";
import { findItems } from "./lineEdits";

const AT_MOST = 40;

interface CataloguePickerProps {
  products: readonly Product[];
  text: string;
  onText: (text: string) => void;
  onPick: (product: Product) => void;
}

/** Looks through the whole catalogue for the item of a line. */
export function CataloguePicker({ products, text, onText, onPick }: CataloguePickerProps) {
  const found = useMemo(() => findItems(products, text, AT_MOST), [products, text]);
  const { field, list, entry } = useSuggestions({
    entries: found,
    restartOn: text,
    startAt: Math.max(0, meantPlace(found, text)),
    onChoose: onPick,
  });
  return (
    <div className="line-catalogue">
      <SearchInput
        // The user has just asked to search here.
        // eslint-disable-next-line jsx-a11y/no-autofocus
        autoFocus
        {...field}
        value={text}
        onChange={onText}
        placeholder="Search name, SKU or barcode"
        aria-label="Search catalogue"
        data-codes="any"
      />
      <SuggestionList
        {...list}
        label="Catalogue"
        className="mt-1 max-h-60"
        note={found.length === 0 && "No product matches that search."}
      >
        {found.map((product, place) => (
          <Suggestion key={product.id} {...entry(place)}>
            <span className="cut flex-1">{product.name}</span>
            <b className="money">{inrRate(product.price)}</b>
          </Suggestion>
        ))}
      </SuggestionList>
    </div>
  );
}
