/*
 * Lets the item form pick a category in use or type a new one. The draft holds both answers:
 * newCategory is undefined while one is picked, and a string, even an empty one, while one is
 * typed.
 */
import { asOptions } from "@/kit/asOptions";
import { fieldCls, FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import type { ItemDraft } from "./itemDraft";

interface CategoryFieldProps {
  draft: ItemDraft;
  change: (fields: Partial<ItemDraft>) => void;
  categories: readonly string[];
}

// No category can have this name: its ends are blank.
const NEW = " new ";
/**
 * Kept outside the component so that the ref stays the same function; an inline one would run
 * again at each render and pull the focus back.
 */
const focusIt = (input: HTMLInputElement | null) => input?.focus();

/** The category of an item: one that is in use, or a new one. */
export function CategoryField({ draft, change, categories }: CategoryFieldProps) {
  const t = useT();
  const { category, newCategory } = draft;
  // Adds the draft's own category, which may not be in the list, and drops doubles and blanks: Tea
  // and Bath with Soap give Bath, Soap, Tea.
  const known = [...new Set([...categories, category])].filter(Boolean).sort((one, other) => one.localeCompare(other));
  return (
    <FormField label={t("category")} className="span-long" hint="Pick one you already use, or type a new one">
      <Select
        value={newCategory === undefined ? category : NEW}
        onChange={(value) => change(value === NEW ? { newCategory: "" } : { category: value, newCategory: undefined })}
        options={[
          { value: "", label: "No category" },
          ...asOptions(known),
          { value: NEW, label: "Type a new category…" },
        ]}
      />
      {newCategory !== undefined && (
        <input
          ref={focusIt}
          className={fieldCls}
          value={newCategory}
          onChange={(event) => change({ newCategory: event.target.value })}
          placeholder="Grocery"
          aria-label="New category"
          autoComplete="off"
        />
      )}
    </FormField>
  );
}
