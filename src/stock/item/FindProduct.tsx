import { ChevronRight, RefreshCw, ScanBarcode } from "lucide-react";
import { inOneLine } from "@/base/dotted";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { FormField } from "@/kit/Field";
import { SearchInput } from "@/kit/SearchInput";
import { Suggestion, SuggestionList } from "@/kit/Suggestions";
import { useSuggestions } from "@/kit/useSuggestions";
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

  const hits = found?.hits ?? [];
  const { field, list, entry } = useSuggestions({
    entries: hits,
    restartOn: found,
    onChoose: onPick,
    onEnter() {
      // A gun types its code and Enter faster than any catalogue answers.
      if (isBarcode(text.trim())) onCode(text.trim());
      else if (found && text.trim()) onUnknown(text.trim());
    },
  });

  return (
    <FormField label="Find a product" className="span-all">
      <div className="grid grid-cols-1 gap-2">
        <div className="flex gap-2">
          <SearchInput
            value={text}
            onChange={find.type}
            placeholder="Type a name, or scan the pack"
            aria-label={t("ed_find_hint")}
            {...field}
            enterKeyHint="search"
            data-codes="any"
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
        {hits.length > 0 && (
          <SuggestionList {...list} label="Products found" className="rounded-lg border p-1">
            {hits.map((hit, place) => (
              <Suggestion key={hit.barcode} {...entry(place)}>
                <ProductThumb src={hit.image} />
                <span className="min-w-0 flex-1">
                  <b className="cut block font-semibold">{hit.name}</b>
                  <span className="small cut block">{inOneLine(hit.brand, hit.quantity) || t("ed_no_brand")}</span>
                </span>
                <Badge>{hit.sourceLabel}</Badge>
                <ChevronRight className="i-s text-muted" />
              </Suggestion>
            ))}
          </SuggestionList>
        )}
        <p className="hint">Name, photo, unit and barcode fill in by themselves. You type the price.</p>
      </div>
    </FormField>
  );
}
