import { groupBy } from "@/base/lists";
import type { ImportPart, Product } from "@/store/records/stock";
import { isArchived } from "@/store/stock/inventory";
import { stockChange } from "@/store/stock/productRecords";
import { normName } from "../rows/cells";
import type { Parsed, RowNote } from "../rows/parseRows";
import type { ParsedItem } from "../rows/records";
import type { Loss } from "../rows/sheetRow";
import type { Shop } from "../shop";
import type { Answers, Fate, ListPlan } from "./buildImportBatch";
import { barcodeOf, itemKeys, matchExisting, skuOf } from "./matchExisting";
import { isOwn, otherNames, ownCodes } from "./ownCodes";
import { withNamesHere, withSizesHere } from "./packsHere";
import { changesOf, isCountedOtherwise, productPatch } from "./patches";
import {
  averageCosts,
  figuresOfRecords,
  inOneUnit,
  rowsOfRecords,
  toldApart,
  withSeveral,
  withSeveralPrices,
  withVariant,
} from "./repeats";
import { pricedFor } from "./taxInPrices";

/** What is said of an item whose batches have different prices. */
export const LAST_BATCH = "Has other prices in a row below, the last ones count";

/** What a list of items would write. */
export function planItems(
  { recs: read, rows, beside }: Parsed<"items", ParsedItem>,
  shop: Shop,
  answers: Answers,
): ListPlan<Product> {
  const { stockFrom, repeats = "add", taxed, sellsBy } = answers;
  const recs = withNamesHere(withSizesHere(read, beside, shop.products), shop.products);
  const remarks: RowNote[] = [];
  const earlierRow = rowsOfRecords(rows);
  const fresh = new Map<number, Omit<Product, "id">>();
  const update: ImportPart<Product>["update"] = [];
  const stocks = new Map<Product, Partial<Product>>();
  const barcodes = ownCodes(recs, shop.products, barcodeOf, true);
  const knownBarcodes = new Set(shop.products.map(barcodeOf).filter(Boolean));
  const skus = ownCodes(recs, shop.products, skuOf).map((own, place) =>
    typeof own === "object" && knownBarcodes.has(barcodeOf(recs[place])) ? true : own,
  );
  const coded = recs.map((item, place) => ({
    ...item,
    barcode: barcodes[place] ? item.barcode : undefined,
    sku: isOwn(skus[place], answers.renamed) ? item.sku : undefined,
  }));
  const together = matchExisting(coded, shop.products, itemKeys, isArchived);
  const isEach = repeats === "each";
  const named = isEach ? toldApart(coded.map(withVariant), beside) : coded;
  const matches = isEach ? matchExisting(named, shop.products, itemKeys, isArchived, true) : together;
  const told = named.map((item, place) => {
    const known = matches[place]?.known;
    // Each program writes a name in its own way.
    const ours = known && normName(known.name) === normName(item.name) ? { ...item, name: known.name } : item;
    return sellsBy && taxed ? pricedFor(sellsBy, ours, taxed.places.has(place), taxed, known?.gstRate) : ours;
  });
  const items = inOneUnit(told, matches);
  const counts = items.map(({ given }) => given.stock);
  const { figureAt } = figuresOfRecords(matches, counts, repeats, "last");
  const costAt = averageCosts(matches, repeats === "add" && !answers.hasBatches ? items : []);
  // Also after the answer, which can be changed.
  const { unclear } = figuresOfRecords(together, counts, repeats, "last");
  const alike = groupBy([...matches.keys()], (place) => normName(items[place].name));
  const isShared = (places: readonly number[]) =>
    new Set(places.flatMap((place) => matches[place]?.known ?? [])).size > 1;
  const shared = new Set([...alike.values()].filter(isShared).flat());
  const fates = matches.map((match, place): Fate => {
    const item = items[place];
    const remark = (msg: string, lost?: Loss) =>
      remarks.push({ row: rows[place], msg, ...(lost && { lost, name: item.name }) });
    const patch = productPatch(item, match?.known);
    if (patch.stock !== undefined) patch.stock = figureAt(place);
    if (patch.cost !== undefined) patch.cost = costAt(place) ?? patch.cost;
    // By their codes, the sizes of a shirt are several items here. Under one name, nobody could tell them apart.
    if (shared.has(place)) delete patch.name;
    const earlier = earlierRow(match, place);
    const isAdded = repeats === "add" && counts[place] !== undefined;
    if (earlier) remark(`Same item as row ${earlier}, ${isAdded ? "stock added up" : "written over it"}`);
    if (!barcodes[place]) remark("Barcode is that of another item too, left out");
    if (!isOwn(skus[place], answers.renamed)) remark("Code is that of another item too, left out");
    if (item !== told[place])
      remark(
        `Counted in ${recs[place].countedIn}, but in another unit below, prices and stock left out`,
        recs[place].given.stock ? true : undefined,
      );
    if (match?.known) {
      if (isCountedOtherwise(item, match.known))
        remark(
          `Counted in ${match.known.unit ?? "pcs"} here, prices and stock in ${item.countedIn} left out`,
          [...Object.values(item.given), item.wholesale, item.mrp].some(Boolean) || undefined,
        );
      const { stock } = patch;
      if (stock !== undefined && !isUncounted(match.known)) stocks.set(match.known, { stock });
      if (stockFrom === "none" || (stockFrom === "books" && stocks.has(match.known))) delete patch.stock;
      update.push({ id: match.known.id, patch });
      return { before: shop.seesCosts ? match.known : { ...match.known, cost: undefined }, patch };
    }
    const first = match?.earlier ?? place;
    const barcode = fresh.get(first)?.barcode;
    if (barcode && patch.barcode && patch.barcode !== barcode)
      remark("Has another barcode in a row above, which is left out", true);
    const soFar = fresh.get(first) ?? newItem(item);
    const after = { ...soFar, ...patch, ...(stockFrom === "none" && { stock: 0 }) };
    // What sells at its purchase or wholesale price still does so after the next row.
    const isAtOther = patch.price === undefined && soFar.price === otherPrice(soFar);
    fresh.set(first, { ...after, price: isAtOther ? otherPrice(after) : after.price });
    return match ? "update" : "new";
  });
  // They may be batches of one, or packs of ₹5 and ₹10.
  const mixed = withSeveralPrices(together, recs);
  // A price list has no stock that could be added up: another design of one name would be lost.
  const designs = recs.map(({ given }, place) => (given.stock === undefined ? beside[place].join("") : ""));
  const different = [recs.map(skuOf), recs.map(({ variant }) => variant), answers.hasBatches ? [] : designs];
  if (answers.hasBatches) for (const place of new Set(mixed)) remarks.push({ row: rows[place], msg: LAST_BATCH });
  const restocked = [...stocks].filter(([known, patch]) => stockChange(known, patch) !== 0).length;
  return {
    add: [...fresh.values()],
    update,
    fates,
    items,
    remarks,
    restocked,
    unclear: answers.hasBatches ? [] : unclear,
    mixed: [...(answers.hasBatches ? [] : mixed), ...different.flatMap((told) => withSeveral(together, told))],
    renamed: otherNames(recs, skus),
    isNews(place) {
      const fate = fates[place];
      return typeof fate !== "object" || changesOf(fate).length > 0;
    },
  };
}

/** Whether nobody has told its stock yet, as after a price list. */
const isUncounted = ({ stock, stockLog }: Product) => stock === 0 && !stockLog?.length;

/** What a new item sells at that has no sale price. */
const otherPrice = ({ prices, cost }: Omit<Product, "id">) => prices?.wholesale ?? cost ?? 0;

function newItem({ name, isService, price, cost, stock }: ParsedItem): Omit<Product, "id"> {
  return {
    kind: isService ? "service" : "product",
    name,
    sku: "",
    price,
    cost,
    stock,
    lowAt: 0,
    duration: "",
    status: "active",
  };
}
