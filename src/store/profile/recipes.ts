import type { Product } from "../records/stock";
import type { Ingredient, RecipeLine } from "../records/workspace";

/** An ingredient that does not last for a dish. */
export interface Shortage {
  itemName: string;
  ingredientName: string;
  need: number;
  have: number;
  unit: string;
}

/** What is missing in the kitchen for the dishes of an order, dish by dish. */
export function checkRecipes(
  lines: readonly { productId?: string; name: string; qty: number }[],
  products: readonly Pick<Product, "id" | "name">[],
  recipes: Readonly<Record<string, RecipeLine[]>>,
  ingredients: readonly Ingredient[],
): Shortage[] {
  return lines.flatMap(({ productId, name, qty }) => {
    const recipe = (productId && recipes[productId]) || [];
    const itemName = products.find((product) => product.id === productId)?.name || name;
    return recipe.flatMap((part) => {
      const ingredient = ingredients.find((candidate) => candidate.id === part.ingredientId);
      const need = part.qty * qty;
      if (!ingredient || ingredient.stock >= need) return [];
      const { name: ingredientName, stock: have, unit } = ingredient;
      return [{ itemName, ingredientName, need, have, unit }];
    });
  });
}
