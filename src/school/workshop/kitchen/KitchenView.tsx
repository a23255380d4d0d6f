import { useState } from "react";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { Tabs } from "../parts/Tabs";
import { IngredientForm, IngredientList, NO_INGREDIENT } from "./Ingredients";
import { recipeOf, typedLines } from "./kitchen";
import { MenuAnalytics } from "./MenuAnalytics";
import { NO_RECIPE, RecipeForm, RecipeList } from "./Recipes";

const TABS = ["Ingredients", "Recipes", "Analytics"] as const;

/** The workspace of a restaurant: what is in the kitchen, what goes into each dish, and what sells. */
export function KitchenView() {
  const [tab, setTab] = useState<(typeof TABS)[number]>("Ingredients");
  // Held here, so that a recipe waits while a forgotten ingredient is added.
  const ingredient = useDraft(NO_INGREDIENT);
  const recipe = useDraft(NO_RECIPE);
  const { productId, lines } = recipe.draft;
  const saved = useBiz((state) => state.recipes[productId]);

  return (
    <>
      <Tabs tabs={TABS} value={tab} onChange={setTab} />
      <Unsaved draft={{ ...ingredient.draft, unit: "" }} question="Discard this ingredient?" />
      {productId && (
        <Unsaved draft={recipeOf(lines)} saved={recipeOf(typedLines(saved))} question="Discard this recipe?" />
      )}
      {tab === "Ingredients" && (
        <>
          <IngredientForm {...ingredient} />
          <IngredientList />
        </>
      )}
      {tab === "Recipes" && (
        <>
          <RecipeForm {...recipe} />
          <RecipeList />
        </>
      )}
      {tab === "Analytics" && <MenuAnalytics />}
    </>
  );
}
