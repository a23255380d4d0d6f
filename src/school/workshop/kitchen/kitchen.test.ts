import { expect, it } from "vitest";
import type { SaleLine } from "@/store/records/sales";
import { aProduct, aSale } from "@/test/builders";
import { menuFigures, oneLess, oneMore, recipeOf, recipeText, shortageOf, typedLines, withEmptyLine } from "./kitchen";

const paneer = { id: "paneer", name: "Paneer", unit: "g", stock: 0 };

it("tells what has run out from what runs low, and counts without long fractions", () => {
  const levels = [
    [-2, 0],
    [0, 5],
    [5, 5],
    [5.001, 5],
    [0.1, 0],
  ] as const;
  expect(levels.map(([stock, lowAt]) => shortageOf({ ...paneer, stock, lowAt }))).toEqual([
    "OUT",
    "OUT",
    "LOW",
    undefined,
    undefined,
  ]);
  expect([oneLess(0.5), oneLess(1.1), oneLess(-3), oneMore(-0.9)]).toEqual([0, 0.1, -3, 0.1]);
});

it("saves a reopened recipe as it was, without its unfinished lines", () => {
  const recipe = [
    { ingredientId: "paneer", qty: 150 },
    { ingredientId: "deleted", qty: 0.5 },
  ];
  const unfinished = [
    { key: 7, ingredientId: "paneer", qty: 0 },
    { key: 8, ingredientId: "", qty: 2 },
  ];
  expect(recipeOf([...withEmptyLine(typedLines(recipe)), ...unfinished])).toStrictEqual(recipe);
  expect(recipeText(recipe, new Map([["paneer", paneer]]))).toBe("Paneer 150g + ? 0.5");
});

const sold = (name: string, qty: number, price: number, productId?: string): SaleLine => ({
  name,
  qty,
  price,
  productId,
});

it("ranks the menu by quantity, and counts a bill without lines in the average", () => {
  // Chai was sold by the flask of ten cups, and since then by the cup.
  const chai = aProduct({ id: "chai", name: "Masala chai", recounts: [{ by: 10, stock: 0 }] });
  const cups = { ...sold("Chai", 10, 12.5, "chai"), formerUnits: 1 };
  const sales = [
    aSale({ lines: [sold("Chai", 4, 150, "chai"), sold("Lassi", 2, 60, "deleted"), sold("Barfi", 0.1, 900)] }),
    aSale({ lines: [cups, sold("Sweet lassi", 9, 60, "deleted"), sold("Barfi", 0.2, 900)] }),
    aSale({ lines: [sold("Dosa", 11, 80), sold("Idli", 3, 40), sold("Vada", 1, 30)] }),
    ...Array.from({ length: 4 }, () => aSale({ lines: undefined, amount: 500 })),
  ];
  const { revenue, averageBill, best, least } = menuFigures(sales, [chai]);
  expect([revenue, averageBill]).toEqual([2685, 383.57]);
  expect(best.map((dish) => [dish.name, dish.qty, dish.revenue, dish.percent])).toEqual([
    ["Masala chai", 50, 725, 100],
    ["Lassi", 11, 660, 22],
    ["Dosa", 11, 880, 22],
    ["Idli", 3, 120, 6],
    ["Vada", 1, 30, 4],
  ]);
  expect(least.map(({ name, qty }) => `${name} ${qty}`)).toEqual(["Barfi 0.3", "Vada 1", "Idli 3"]);
});

it("names no least sold dish before there are two", () => {
  const least = (...lines: SaleLine[]) => menuFigures([aSale({ lines })], []).least.map(({ name }) => name);
  expect([least(sold("Chai", 2, 15)), least(sold("Chai", 2, 15), sold("Vada", 1, 30))]).toEqual([[], ["Vada", "Chai"]]);
  expect(menuFigures([], [])).toEqual({ revenue: 0, averageBill: 0, best: [], least: [] });
});
