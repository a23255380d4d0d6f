import { recordList, type New } from "../recordList";
import type { Ingredient, RecipeLine } from "../records/workspace";
import type { Slice } from "../slice";

export interface RestaurantActions {
  addIngredient(ingredient: New<Ingredient>): void;
  updateIngredient(id: string, patch: Partial<Ingredient>): void;
  deleteIngredient(id: string): void;
  /** Sets what goes into one unit of a dish. */
  setRecipe(productId: string, lines: RecipeLine[]): void;
}

export const restaurantActions = (slice: Slice): RestaurantActions => {
  const ingredients = recordList(slice, "ingredients", "ing");
  return {
    addIngredient: (ingredient) => void ingredients.add(ingredient),
    updateIngredient: ingredients.update,
    deleteIngredient: ingredients.remove,
    setRecipe(productId, lines) {
      slice.set((state) => ({ recipes: { ...state.recipes, [productId]: lines } }));
      slice.scheduleSave();
    },
  };
};
