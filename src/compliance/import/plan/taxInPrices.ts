import { roundPaise } from "@/base/money";
import type { Grid } from "@/documents/sheets/grid";
import { GUESSED_GST } from "@/store/sales/orders";
import type { ColumnMap } from "../columns/fields";
import { wholeHeadings } from "../columns/headings";
import { pricesIn } from "../columns/madePrices";
import { normHeader } from "../columns/matchColumns";
import { inKnownWords, isOfBuying } from "../columns/words";
import { firstOf } from "../firstOf";
import { isBare } from "../rows/nextList";
import type { ParseResult } from "../rows/parseRows";
import type { ParsedItem } from "../rows/records";

/** "Incl. of all taxes", "with 18% GST", "GST included". */
const WITH_TAX =
  /\binc(?:l\w*)?(?: \w+){0,3} (?:gst|tax)|\bwith (?:all )?(?:\d+ )?(?:gst|tax)|\b(?:gst|tax\w*)(?: \w+){0,2} incl/;
const WITHOUT_TAX = /\b(?:not|excl\w*|without|before|extra)\b/;

const wordsOf = (text: string) => inKnownWords(normHeader(text));

/** Whether a text says that prices have GST in them, if it speaks of that. Each MRP has. */
function hasTax(text: string): boolean | undefined {
  if (!/gst|tax|\P{ASCII}/iu.test(text)) return undefined;
  const words = wordsOf(text);
  if (!/gst|tax/.test(words) || /\bm(?:rp|ax retail)\b/.test(words)) return undefined;
  return WITHOUT_TAX.test(words) ? false : WITH_TAX.test(words) || undefined;
}

/** The prices of a file that have GST in them. */
export interface TaxedPrices {
  /** What tells it: "“Rate” has GST in it, as “Tax Type” says". */
  told: string;
  /** The places of the items whose prices have it. */
  places: ReadonlySet<number>;
  /** Whether these have it too. */
  isWholesale: boolean;
  isCost: boolean;
}

const PRICES = ["price", "wholesale", "cost"] as const;

/** Whether prices would go over their MRP with the GST on top. Nobody may sell above it, but a few may be slips. */
function areUpToMrp(items: readonly ParsedItem[], field: (typeof PRICES)[number]): boolean {
  const sold = items.flatMap(({ given, wholesale, mrp = 0, gstRate }) => {
    const price = { ...given, wholesale }[field] ?? 0;
    // Many round a price to whole rupees.
    const least = price - (Number.isInteger(price) ? 0.5 : 0.005);
    return price > 0 && price <= mrp && gstRate ? least * (1 + gstRate / 100) > mrp : [];
  });
  return sold.length > 0 && 3 * sold.filter(Boolean).length >= sold.length;
}

/**
 * Whether the sale prices of a file have GST in them, or the purchase prices where it has no others. Their heading tells
 * it, else a column for each item, a title, the price without GST beside them, or the MRP.
 */
export function taxInPrices(
  grid: Grid,
  headerRow: number,
  map: ColumnMap,
  parsed: ParseResult,
): TaxedPrices | undefined {
  if (parsed.kind !== "items") return undefined;
  const { recs, rows } = parsed;
  const field = PRICES.find((key) => map[key] !== undefined);
  const price = field && map[field];
  const headings = wholeHeadings(grid, headerRow);
  const headingOf = (column = -1) => headings[column] ?? "";
  const heading = headingOf(price);
  if (!field || price === undefined || hasTax(heading) === false) return undefined;
  const records = rows.map((row) => grid[row - 1]);
  function say(how = "", isSo: (cells: readonly string[]) => boolean | undefined = () => true, areAll = false) {
    const places = new Set(recs.flatMap(({ gstRate }, place) => (gstRate !== 0 && isSo(records[place]) ? place : [])));
    const whose = records.every(isSo) ? "" : ` for ${firstOf([...places].map((place) => recs[place].name))}`;
    const told = `“${heading}” has GST in it${whose}${how}`;
    const isWholesale = hasTax(headingOf(map.wholesale)) !== false;
    const isCost = field === "cost" || (hasTax(headingOf(map.cost)) ?? (areAll || areUpToMrp(recs, "cost")));
    return places.size > 0 ? { told, places, isWholesale, isCost } : undefined;
  }
  if (hasTax(heading) || /\bmrp\b/.test(wordsOf(heading))) return say();

  const read = new Set(Object.values({ ...map, gstRate: undefined }));
  const isTaxed = (cells: readonly string[], column: number) => {
    const text = cells[column] ?? "";
    if (!/^(?:[01]|\D+)$|\bincl/i.test(text)) return undefined;
    const isSo = hasTax(`${headings[column]} ${text}`);
    return isSo && /^(?:no?|false|0|nil|-)$/i.test(text) ? false : isSo;
  };
  // Each price may have such a column behind it.
  const beside = [...headings.keys()]
    .filter((column) => !read.has(column) && (field === "cost" || !isOfBuying(normHeader(headings[column]))))
    .sort((a, b) => Number(a < price) - Number(b < price) || a - b);
  const told = beside.find((column) => records.some((cells) => isTaxed(cells, column) !== undefined));
  if (told !== undefined) return say(`, as “${headings[told]}” says`, (cells) => isTaxed(cells, told));
  const title = grid.flatMap((cells, row) =>
    row < headerRow || isBare(cells) ? cells.filter((text) => hasTax(text)) : [],
  )[0];
  if (title) return say(`, as “${title}” says`, undefined, !/\b(?:sale|retail)\b/.test(wordsOf(title)));
  const madeOf = pricesIn(records, headings.map(wordsOf));
  const base = [...headings.keys()].find((column) => madeOf(column, price)?.hasTax);
  const proof = base ?? (areUpToMrp(recs, field) ? map.mrp : undefined);
  return proof === undefined ? undefined : say(`, as “${headings[proof]}” shows`);
}

/**
 * An item with the prices that the shop's bills need: an invoice adds the GST, and at the counter it is in there. Without a
 * rate, that is the usual one.
 */
export function pricedFor(
  sellsBy: "invoice" | "counter",
  item: ParsedItem,
  isTaxed: boolean,
  { isWholesale, isCost }: TaxedPrices,
  rate = GUESSED_GST,
): ParsedItem {
  const withTax = 1 + (item.gstRate ?? rate) / 100;
  function asSold(price: number | undefined, hasIt: boolean) {
    if (!price || hasIt === (sellsBy === "counter")) return price;
    return roundPaise(hasIt ? price / withTax : price * withTax);
  }
  const price = asSold(item.given.price, isTaxed);
  const wholesale = asSold(item.wholesale, isTaxed && isWholesale);
  const cost = sellsBy === "invoice" ? asSold(item.given.cost, isTaxed && isCost) : item.given.cost;
  return {
    ...item,
    price: price ?? wholesale ?? cost ?? 0,
    cost: cost ?? 0,
    wholesale,
    given: { ...item.given, price, cost },
  };
}
