import { counted } from "@/base/counted";
import { inOneLine } from "@/base/dotted";
import { groupBy, sumOf } from "@/base/lists";
import { inrRate } from "@/base/money";
import { remembered } from "@/base/remembered";
import type { Product } from "@/store/records/stock";
import { roundQty4 } from "@/store/sales/returns";
import { stockChange } from "@/store/stock/productRecords";
import type { Asking } from "../questions";
import { remark } from "../rows/listRows";
import type { ParsedItem } from "../rows/records";
import { withoutGst } from "./gstInPrices";
import { itemKeys, itemName, matchRecords } from "./matchRecords";
import { withoutOthersCodes } from "./otherNames";
import { changesOf, isCountedOtherwise, productPatch, unitHere } from "./patches";
import type { ImportMode, Planning, Written } from "./planImport";
import { withRepeats } from "./repeats";

/** What a list of items would write, one record for each item. */
export function planItems(
  read: readonly ParsedItem[],
  { map, mode, shop, asking, notes }: Planning,
): Written<Product>[] {
  const matchAll = remembered((items: readonly ParsedItem[]) => matchRecords(items, shop.products, itemKeys, true));
  const context = { map, kind: "items", existing: shop.products } as const;
  const own = withoutOthersCodes(read, matchAll(read), "code", asking, itemName);
  const { recs, matches, repeats } = withRepeats(own, matchAll, context, asking);
  const items = shop.isTaxed ? withoutGst(recs, matches, asking) : recs;
  const records = [...new Set(matches)];
  const called = groupBy(records, ({ places }) => itemName(items[places.at(-1)!].name));
  const namesakes = groupBy(shop.products, ({ name }) => itemName(name));
  const matched = new Set(records.map(({ known }) => known));

  const written = records.map(({ places, known }): Written<Product> => {
    const rows = places.map((place) => items[place]);
    const [{ row }, last] = [rows[0], rows.at(-1)!];
    // Pieces and boxes have no sum.
    const fitting = rows.findLast((one) => known && !unitHere(known, one)) ?? last;
    const unit = known && unitHere(known, fitting);
    const counted = { unit: unit ?? fitting.countedIn };
    const alike = rows.filter((one) => !isCountedOtherwise(one, counted));
    const figured = alike.flatMap(({ stock }) => stock ?? []);
    const stock = repeats === "add" ? roundQty4(sumOf(figured, (one) => one)) : figured.at(-1);
    for (const other of rows) {
      const isAdded = repeats === "add" && other.stock !== undefined;
      if (other !== rows[0])
        remark(notes, other, `Same item as row ${row}, ${isAdded ? "stock added up" : "written over it"}`);
      if (isCountedOtherwise(other, counted))
        remark(notes, other, `Counted in ${counted.unit} here, prices and stock in ${other.countedIn} left out`, true);
    }
    const patch: Partial<Product> = Object.assign(
      {},
      ...(unit ? rows : alike).map((item) => productPatch(item, known)),
    );
    if (patch.stock !== undefined) patch.stock = stock;
    if (known) {
      const isTold = () => itemKeys(known).filter((key) => itemKeys(last).includes(key)).length > 1;
      if (namesakes.get(itemName(last.name))?.some((one) => !matched.has(one)) && !isTold())
        remark(notes, last, `Several have this name here, taken for the one at ${inrRate(known.price)}`, true);
      // Each program writes a name in its own way. And by their codes, the sizes of a shirt are several items here: under
      // one name, nobody could tell them apart.
      if (itemName(known.name) === itemName(last.name) || called.get(itemName(last.name))!.length > 1)
        delete patch.name;
      return { row, known, patch: { ...patch, name: patch.name ?? known.name } };
    }
    const { price = patch.prices?.wholesale ?? patch.cost ?? 0, cost = 0 } = patch;
    if (patch.price === undefined) {
      const instead = price ? `No sale price, used ${patch.prices ? "wholesale" : "purchase"} price` : "No price";
      // Others have one: it may stand in a cell that is merged over several rows.
      remark(notes, last, instead, map.price !== undefined || undefined);
    }
    const blank: Partial<Product> = { kind: "product", sku: "", stock: 0, lowAt: 0, duration: "", status: "active" };
    return { row, patch: { ...blank, ...patch, price, cost } };
  });
  return withStocks(written, mode, asking);
}

/** Whether nobody has told its stock yet, as after a price list. */
const isUncounted = ({ stock, stockLog }: Product) => stock === 0 && !stockLog?.length;

/** Asks which stock counts where the file has another one than the shop. It may also be that of a supplier. */
function withStocks(all: Written<Product>[], mode: ImportMode, { ask }: Asking): Written<Product>[] {
  const isOther = ({ known, patch: { stock } }: Written<Product>) =>
    known !== undefined && stock !== undefined && !isUncounted(known) && stockChange(known, { stock }) !== 0;
  const restocked = new Set(mode === "update" ? all.filter(isOther) : []);
  if (restocked.size === 0) return all;

  const options = [
    { value: "books", label: "The stock in the app is right" },
    { value: "file", label: "The stock in the file is right" },
    { value: "none", label: "It is not our stock: leave it out" },
  ].slice(0, all.some(({ known }) => !known) ? 3 : 2);
  const [answer] = ask({ text: `The file has another stock of ${counted(restocked.size, "item")}`, options });
  return all.map((one) => {
    if (answer !== "none" && (answer !== "books" || !restocked.has(one))) return one;
    const { stock: _, ...patch } = one.patch;
    return { ...one, patch: one.known ? patch : { ...patch, stock: 0 } };
  });
}

/** An item in a few words: its price and its stock, as far as the file has them. */
export function itemLine({ known, patch: { price, cost, stock, unit = known?.unit ?? "" } }: Written<Product>): string {
  const isAtCost = cost && (!price || price === cost);
  const hasStock = stock || (known && stock === 0);
  return inOneLine(isAtCost ? `cost ${inrRate(cost)}` : price && inrRate(price), hasStock && `${stock} ${unit}`.trim());
}

/** Whether the import changes anything of a record. */
export const isNews = <T extends object>({ known, patch }: Written<T>): boolean =>
  !known ||
  ((Object.keys(patch) as (keyof T)[]).some((key) => patch[key] !== known[key]) &&
    changesOf({ before: known, patch }).length > 0);
