import { X } from "lucide-react";
import { memo, useMemo } from "react";
import { indexById } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { FormField } from "@/kit/Field";
import { Form } from "@/kit/Form";
import { NumberInput } from "@/kit/NumberInput";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { Select } from "@/kit/Select";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { byName } from "../parts/wording";
import { recipeOf, recipeText, type TypedLine, typedLines, withEmptyLine } from "./kitchen";

export const NO_RECIPE = { productId: "", lines: [] as TypedLine[] };

/** Says what goes into one serving of a dish. */
export function RecipeForm({ draft: { productId, lines }, change }: Drafting<typeof NO_RECIPE>) {
  const t = useT();
  const products = useBiz((state) => state.products);
  const menu = useMemo(
    () =>
      byName(
        "Pick a menu item…",
        products.filter(({ kind }) => kind !== "service"),
      ),
    [products],
  );

  function save() {
    useBiz.getState().setRecipe(productId, recipeOf(lines));
    change(NO_RECIPE);
  }

  return (
    <Card>
      <Form onSave={save} className="max-w-xl">
        <FormField label="Menu item" hint={menu.length === 1 && t("ws_menu_hint")}>
          <Select
            options={menu}
            value={productId}
            onChange={(id) => change({ productId: id, lines: typedLines(useBiz.getState().recipes[id]) })}
          />
        </FormField>
        {productId && (
          <>
            {lines.map((line, place) => (
              <LineFields
                key={line.key}
                line={line}
                onChange={(fields) => change({ lines: lines.with(place, { ...line, ...fields }) })}
                onRemove={() => change({ lines: lines.toSpliced(place, 1) })}
              />
            ))}
            <div className="flex justify-between gap-2">
              <Btn tone="ghost" onClick={() => change({ lines: withEmptyLine(lines) })}>
                + Ingredient
              </Btn>
              <Btn type="submit">Save recipe</Btn>
            </div>
          </>
        )}
      </Form>
    </Card>
  );
}

interface LineFieldsProps {
  line: TypedLine;
  onChange: (fields: Partial<TypedLine>) => void;
  onRemove: () => void;
}

function LineFields({ line, onChange, onRemove }: LineFieldsProps) {
  const t = useT();
  const ingredients = useBiz((state) => state.ingredients);
  const options = useMemo(() => {
    const known = byName(
      "Ingredient…",
      ingredients.map(({ id, name, unit }) => ({ id, name: `${name} (${unit})` })),
    );
    const isDeleted = !known.some(({ value }) => value === line.ingredientId);
    return isDeleted ? [...known, { value: line.ingredientId, label: "?" }] : known;
  }, [ingredients, line.ingredientId]);

  return (
    <div className="grid grid-cols-[minmax(0,1fr)_5.5rem_auto] gap-2">
      <Select
        aria-label="Ingredient"
        options={options}
        value={line.ingredientId}
        onChange={(ingredientId) => onChange({ ingredientId })}
      />
      <NumberInput
        label="Quantity per serving"
        placeholder={t("qty")}
        value={line.qty}
        onChange={(qty) => onChange({ qty })}
      />
      <Btn tone="icon" aria-label={t("ca_remove_line")} onClick={onRemove}>
        <X />
      </Btn>
    </div>
  );
}

/** The dishes that have a recipe, in the order in which they got it. */
export const RecipeList = memo(function RecipeList() {
  const t = useT();
  const recipes = useBiz((state) => state.recipes);
  const products = useBiz((state) => state.products);
  const ingredients = useBiz((state) => state.ingredients);
  const dishes = useMemo(() => indexById(products), [products]);
  const stock = useMemo(() => indexById(ingredients), [ingredients]);
  const saved = Object.entries(recipes).filter(([, recipe]) => recipe.length > 0);

  return (
    <PageList label="Recipes" items={saved} keyOf={([id]) => id}>
      {([id, recipe]) => <RecordRow title={dishes.get(id)?.name ?? t("item_word")} facts={recipeText(recipe, stock)} />}
    </PageList>
  );
});
