import type { Cells } from "@/documents/sheets/grid";
import { isPack, unitOf } from "@/documents/sheets/unitWords";
import { parseNum } from "@/documents/sheets/values";
import type { Product } from "@/store/records/stock";
import type { ColumnQuestion } from "./columnQuestions";
import type { ColumnMap } from "./fields";
import { matchColumns, normHeader } from "./matchColumns";
import { isOpening } from "./periods";
import { priceQuestion, tradeQuestion } from "./priceQuestion";
import { inKnownWords, measureIn } from "./words";

/** "Tea, 250 gm, 140" is the price of a pack, or of a gram. What is weighed, as gold, is hardly ever in whole grams. */
function whatIsWeighed(rows: readonly Cells[], map: ColumnMap, headings: readonly string[]): ColumnQuestion[] {
  const { stock, unit, ...others } = map;
  const price = map.price ?? map.cost;
  if (stock === undefined || price === undefined || (map.value ?? map.per) !== undefined) return [];
  // Beside a column of units, it is open only where another one may be the stock, as "Inventory" beside "Quantity".
  const { stock: counted } = unit === undefined ? {} : matchColumns(headings.with(stock, ""), "items");
  if (unit !== undefined && (counted === undefined || isOpening(normHeader(headings[counted])))) return [];
  const small = rows
    .map((cells) => ({ text: `${cells[stock] ?? ""} ${cells[unit ?? -1] ?? ""}`.trim(), price: cells[price] ?? "" }))
    .map(({ text, price }) => ({ text, ...parseNum(text), price: parseNum(price) }))
    .filter(({ unit }) => unit === "g" || unit === "ml");
  const isClear = small.some(({ n, price: { unit } }) => unit || !Number.isInteger(n)) || measureIn(headings[price]);
  if (small.length === 0 || isClear) return [];
  const answers = [
    { label: "The size of a pack", map: { ...others, ...(unit === undefined ? { unit: stock } : { stock: counted }) } },
    { label: "What is in stock", map },
  ];
  return [{ label: `“${small[0].text}” under “${headings[stock]}”: what is that?`, answers }];
}

/** What is counted in packs, as below "Cases" or "Box Qty". */
const isOfPacks = (heading: string) =>
  isPack(unitOf(inKnownWords(normHeader(heading)).replace(/\b(?:qty|stock|closing|balance|total|full|no)\b/g, "")));

/** Beside "Cases", "Pcs" may be all of the stock, or only the loose ones. All of it is so many for each case. */
function whatIsLoose(rows: readonly Cells[], map: ColumnMap, headings: readonly string[]): ColumnQuestion[] {
  const { stock, ...others } = map;
  const read = Object.values(map);
  const called = headings[stock ?? -1] ?? "";
  // "Stock" is all of it, but "Stock (Pcs)" may be one part.
  const isWhole = measureIn(called) ? /\btotal\b/ : /\b(?:stock|total|balance|available)\b/;
  if (isWhole.test(inKnownWords(normHeader(called)))) return [];
  const mayComeOnTop = (heading: string, column: number) => {
    if (stock === undefined || read.includes(column) || !isOfPacks(heading)) return false;
    const counts = rows.map((cells) => [column, stock].map((at) => parseNum(cells[at] ?? "").n ?? 0));
    return counts.some(([packs, all]) => packs > 0 && (all === 0 || all % packs !== 0));
  };
  const packs = headings.find(mayComeOnTop);
  if (stock === undefined || packs === undefined) return [];
  const answers = [
    { label: "Yes, all of it", map },
    { label: `No, “${packs}” comes on top`, map: others },
  ];
  return [{ label: `Is “${called}” all of the stock?`, answers }];
}

/** What the packs and prices in a list of items leave open. */
export const itemQuestions = (
  rows: readonly Cells[],
  map: ColumnMap,
  headings: readonly string[],
  products: readonly Product[],
): ColumnQuestion[] => [
  ...whatIsWeighed(rows, map, headings),
  ...whatIsLoose(rows, map, headings),
  ...tradeQuestion(rows, map, headings),
  ...priceQuestion(rows, map, headings, products),
];
