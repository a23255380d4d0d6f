import { useMemo } from "react";
import { inr } from "@/base/money";
import { SearchInput } from "@/kit/SearchInput";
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
  return (
    <div className="line-catalogue">
      <SearchInput
        // The user has just asked to search here.
        // eslint-disable-next-line jsx-a11y/no-autofocus
        autoFocus
        value={text}
        onChange={onText}
        placeholder="Search name, SKU or barcode"
        aria-label="Search catalogue"
      />
      {found.length === 0 ? (
        <p className="small">No product matches that search.</p>
      ) : (
        <ul>
          {found.map((product) => (
            <li key={product.id}>
              <button type="button" onClick={() => onPick(product)}>
                <span className="cut">{product.name}</span>
                <b className="money">{inr(product.price)}</b>
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}
