import { ChevronRight, RefreshCw, ScanBarcode } from "lucide-react";
import type { KeyboardEvent } from "react";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { FormField } from "@/kit/Field";
import { SearchInput } from "@/kit/SearchInput";
import { useT } from "@/language/useT";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { ProductThumb } from "@/kit/ProductThumb";
import { isBarcode, type useFindProduct } from "./useFindProduct";

interface FindProductProps {
  find: ReturnType<typeof useFindProduct>;
  onPick: (hit: CatalogueHit) => void;
  onScan: () => void;
  /** Gets a code that was read by a scanner gun. */
  onCode: (code: string) => void;
  /** Gets a name that no catalogue knows. */
  onUnknown: (name: string) => void;
  /** The cursor begins here. */
  isFirst: boolean;
}

/** Finds a product in the public catalogues, so that most of the form fills itself. */
export function FindProduct({ find, onPick, onScan, onCode, onUnknown, isFirst }: FindProductProps) {
  const t = useT();
  const { text, isLooking, found } = find;

  const goOn = () => {
    const [first] = found?.hits ?? [];
    if (first) onPick(first);
    // A gun types its code and Enter faster than any catalogue answers.
    else if (isBarcode(text.trim())) onCode(text.trim());
    else if (found && text.trim()) onUnknown(text.trim());
  };

  /** Down leads from the field into the list and through it; Enter in the field takes what was found, or goes on without. */
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const inField = event.target instanceof HTMLInputElement;
    if (inField && event.key === "Enter" && !event.ctrlKey && !event.metaKey) {
      event.preventDefault();
      goOn();
    }
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    const stops = [...event.currentTarget.querySelectorAll<HTMLElement>("input, .item-hits button")];
    const next = stops[stops.indexOf(event.target as HTMLElement) + step];
    if (!next) return;
    event.preventDefault();
    next.focus();
  };

  return (
    <FormField label="Find a product" className="span-all">
      {/* The keys belong to the field and to the buttons below it. */}
      {/* eslint-disable-next-line jsx-a11y/no-static-element-interactions */}
      <div className="grid grid-cols-1 gap-2" onKeyDown={onKeyDown}>
        <div className="flex gap-2">
          <SearchInput
            value={text}
            onChange={find.type}
            placeholder="Type a name, or scan the pack"
            aria-label={t("ed_find_hint")}
            autoComplete="off"
            enterKeyHint="search"
            data-autofocus={isFirst || undefined}
          />
          <Btn tone="ghost" className="px-3" aria-label={t("ed_scan_barcode")} onClick={onScan}>
            <ScanBarcode />
          </Btn>
        </div>
        <output className="hint flex items-center gap-2 empty:hidden">
          {isLooking ? (
            <>
              <RefreshCw className="i-s spin" aria-hidden />
              Looking for products…
            </>
          ) : (
            found?.note
          )}
        </output>
        {!isLooking && found && found.hits.length > 0 && (
          <ul className="item-hits rows">
            {found.hits.map((hit) => (
              <li key={hit.barcode}>
                <button type="button" className="row" onClick={() => onPick(hit)}>
                  <ProductThumb src={hit.image} />
                  <span className="grow">
                    <b className="cut block">{hit.name}</b>
                    <span className="small cut block">
                      {[hit.brand, hit.quantity].filter(Boolean).join(" · ") || t("ed_no_brand")}
                    </span>
                  </span>
                  <Badge>{hit.sourceLabel}</Badge>
                  <ChevronRight className="i-s text-muted" />
                </button>
              </li>
            ))}
          </ul>
        )}
        <p className="hint">Name, photo, unit and barcode fill in by themselves. You type the price.</p>
      </div>
    </FormField>
  );
}
