import { numberOf, type Typed } from "@/base/figures";
import { indexById } from "@/base/lists";
import { round2 } from "@/base/money";
import type { Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import type { Ingredient, RecipeLine } from "@/store/records/workspace";
import { soldToday } from "@/store/stock/units";

const toThousandths = (quantity: number) => Math.round(quantity * 1000) / 1000;

/** Whether an ingredient has run out, runs low, or neither. */
export const shortageOf = ({ stock, lowAt = 0 }: Ingredient) =>
  stock <= 0 ? "OUT" : stock <= lowAt ? "LOW" : undefined;

/** The stock after one unit was used. It stops at nothing; what sales took lower stays as it is. */
export const oneLess = (stock: number) => toThousandths(Math.max(Math.min(stock, 0), stock - 1));

/** The stock after one unit came in. */
export const oneMore = (stock: number) => toThousandths(stock + 1);

/** A line of a recipe while it is typed. */
export interface TypedLine {
  key: number;
  ingredientId: string;
  qty: Typed;
}

/** The lines with an empty one below them. */
export const withEmptyLine = (lines: readonly TypedLine[]): TypedLine[] => [
  ...lines,
  { key: (lines.at(-1)?.key ?? -1) + 1, ingredientId: "", qty: undefined },
];

/** A recipe opened for typing; a dish without one starts with an empty line. */
export const typedLines = (recipe: readonly RecipeLine[] = []): TypedLine[] =>
  recipe.length > 0 ? recipe.map((line, key) => ({ ...line, key })) : withEmptyLine([]);

/** The recipe to save: the lines that have an ingredient and a quantity. */
export const recipeOf = (lines: readonly TypedLine[]): RecipeLine[] =>
  lines
    .map(({ ingredientId, qty }) => ({ ingredientId, qty: numberOf(qty) }))
    .filter(({ ingredientId, qty }) => ingredientId && qty > 0);

/** A recipe in one line: "Paneer 150g + Oil 1tbsp". */
export const recipeText = (recipe: readonly RecipeLine[], ingredients: ReadonlyMap<string, Ingredient>) =>
  recipe
    .map(({ ingredientId, qty }) => {
      const { name = "?", unit = "" } = ingredients.get(ingredientId) ?? {};
      return `${name} ${qty}${unit}`;
    })
    .join(" + ");

interface SoldDish {
  key: string;
  name: string;
  qty: number;
  revenue: number;
}

/** What the menu has brought in over all sales, and its five most and three least sold dishes. */
export function menuFigures(sales: readonly Sale[], products: readonly Product[]) {
  const dishes = soldDishes(sales, products);
  const revenue = dishes.reduce((sum, dish) => sum + dish.revenue, 0);
  const most = Math.max(dishes[0]?.qty ?? 0, 1);
  return {
    revenue: round2(revenue),
    averageBill: sales.length > 0 ? round2(revenue / sales.length) : 0,
    best: dishes.slice(0, 5).map((dish) => ({ ...dish, percent: Math.max(4, Math.round((dish.qty / most) * 100)) })),
    least: dishes.length >= 2 ? dishes.slice(-3).toReversed() : [],
  };
}

function soldDishes(sales: readonly Sale[], products: readonly Product[]): SoldDish[] {
  const menu = indexById(products);
  const dishes = new Map<string, SoldDish>();
  for (const { lines = [] } of sales)
    for (const { productId, name, ...line } of lines) {
      const key = productId || name;
      const { qty, price } = soldToday(line, menu.get(key));
      let dish = dishes.get(key);
      if (!dish) dishes.set(key, (dish = { key, name: menu.get(key)?.name ?? name, qty: 0, revenue: 0 }));
      dish.qty += qty;
      dish.revenue += qty * price;
    }
  for (const dish of dishes.values()) dish.qty = toThousandths(dish.qty);
  return [...dishes.values()].sort((a, b) => b.qty - a.qty);
}
