import { History } from "lucide-react";
import type { KeyboardEvent } from "react";
import { belongsToWord } from "@/kit/belongsToWord";
import { Card } from "@/kit/Card";
import { Chip } from "@/kit/Chip";
import { Field, FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { LEAD_CATEGORIES, toggleCategory } from "./categories";
import { type RecentSearch, searchKey, type Wish } from "./recentSearches";

const RADII = ["1", "2", "3", "5", "10", "20", "50"].map((value) => ({ value, label: `${value} km` }));

interface WishCardProps {
  wish: Drafting<Wish>;
  recent: readonly RecentSearch[];
  onRepeat: (search: RecentSearch) => void;
  onSearch: () => void;
}

/** Which businesses are looked for, where, and how far around. */
export function WishCard({ wish: { draft, change, field }, recent, onRepeat, onSearch }: WishCardProps) {
  const t = useT();
  const searching = {
    enterKeyHint: "search",
    onKeyDown: (event: KeyboardEvent) => event.key === "Enter" && !belongsToWord(event) && onSearch(),
  } as const;

  return (
    <Card className="grid grid-cols-1 gap-4">
      <FormField label={t("lf_which")}>
        <div className="flex flex-wrap gap-2">
          {LEAD_CATEGORIES.map(({ id, label }) => (
            <Chip
              key={id}
              active={draft.cats.includes(id)}
              onClick={() => change({ cats: toggleCategory(draft.cats, id) })}
            >
              {draft.cats.includes(id) ? `✓ ${label}` : label}
            </Chip>
          ))}
        </div>
      </FormField>
      {recent.length > 0 && (
        <div className="flex flex-wrap gap-2 border-t pt-4">
          {recent.map((search) => (
            <button key={searchKey(search)} type="button" className="chip max-w-full" onClick={() => onRepeat(search)}>
              <History />
              <span className="cut">
                {search.place} · {search.cats.length} types
              </span>
            </button>
          ))}
        </div>
      )}
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
        <TextField label="Area / Locality" placeholder="e.g. Sigra, Andheri West" {...searching} {...field("area")} />
        <TextField label={t("ob_city")} placeholder="e.g. Varanasi, Mumbai" {...searching} {...field("city")} />
      </div>
      <div className="flex flex-wrap items-center gap-3">
        <p className="small grow basis-64">
          Enter the locality and the city separately — that pinpoints the right place. Only the phone number and website
          present on the map are shown.
        </p>
        <Field label={t("lf_radius")} className="w-28">
          <Select options={RADII} {...field("radius")} />
        </Field>
      </div>
    </Card>
  );
}
