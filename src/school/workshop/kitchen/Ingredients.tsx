import { Minus, Plus, Wheat } from "lucide-react";
import { memo, useRef } from "react";
import { cn } from "@/base/classNames";
import { inOneLine } from "@/base/dotted";
import { numberOf, type Typed } from "@/base/figures";
import { idOf } from "@/base/lists";
import { asOptions } from "@/kit/asOptions";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { ListField } from "@/kit/fields";
import { Form, FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { TextField } from "@/kit/TextField";
import { focusForKeys } from "@/kit/useDialog";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Ingredient } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { DeleteButton } from "../parts/buttons";
import { oneLess, oneMore, shortageOf } from "./kitchen";

const UNITS = asOptions<string>(["g", "kg", "ml", "L", "pcs", "tbsp", "cup"]);

export const NO_INGREDIENT = { name: "", unit: "g", stock: undefined as Typed, lowAt: undefined as Typed };

/** Adds one ingredient after another; the unit stays for the next. */
export function IngredientForm({ draft, field, change }: Drafting<typeof NO_INGREDIENT>) {
  const t = useT();
  const name = draft.name.trim();
  const nameField = useRef<HTMLInputElement>(null);
  function add() {
    const { unit, stock, lowAt } = draft;
    useBiz.getState().addIngredient({ name, unit, stock: numberOf(stock), lowAt: numberOf(lowAt) });
    change({ ...NO_INGREDIENT, unit });
    focusForKeys(nameField.current);
  }

  return (
    <Card>
      <Form onSave={add}>
        <FormGrid columns={4}>
          <TextField label="Ingredient" placeholder="e.g. Paneer" ref={nameField} {...field("name")} />
          <ListField label="Unit" options={UNITS} {...field("unit")} />
          <NumberField label={t("stock")} placeholder="0" {...field("stock")} />
          <NumberField label="Low alert at" placeholder="0" {...field("lowAt")} />
        </FormGrid>
        <Btn type="submit" className="sm:self-end" disabled={!name}>
          <Plus />
          Add ingredient
        </Btn>
      </Form>
    </Card>
  );
}

/** What is in the kitchen, newest first. */
export const IngredientList = memo(function IngredientList() {
  const ingredients = useBiz((state) => state.ingredients);
  return (
    <PageList
      label="Ingredients"
      items={ingredients}
      keyOf={idOf}
      empty={
        <Empty icon={<Wheat />} title="No ingredients yet" sub="Add flour, paneer, oil… then link them in Recipes." />
      }
    >
      {(ingredient) => <IngredientRow ingredient={ingredient} />}
    </PageList>
  );
});

const MARKS = { OUT: "border-s-neg", LOW: "border-s-warn" };

function IngredientRow({ ingredient }: { ingredient: Ingredient }) {
  const { id, name, stock, unit, lowAt = 0 } = ingredient;
  const { updateIngredient, deleteIngredient } = useBiz.getState();
  const shortage = shortageOf(ingredient);
  return (
    <div className={cn("my-1 border-s-3", shortage ? MARKS[shortage] : "border-s-transparent")}>
      <RecordRow
        title={
          <>
            {name} {shortage && <Badge tone={shortage === "OUT" ? "red" : "amber"}>{shortage}</Badge>}
          </>
        }
        facts={inOneLine(`${stock} ${unit} in hand`, lowAt > 0 && `alert at ${lowAt}`)}
        end={
          <div className="flex">
            <Btn tone="icon" aria-label="Use 1" onClick={() => updateIngredient(id, { stock: oneLess(stock) })}>
              <Minus />
            </Btn>
            <Btn tone="icon" aria-label="Add 1" onClick={() => updateIngredient(id, { stock: oneMore(stock) })}>
              <Plus />
            </Btn>
            <DeleteButton label="Delete ingredient" onClick={() => deleteIngredient(id)} />
          </div>
        }
      />
    </div>
  );
}
