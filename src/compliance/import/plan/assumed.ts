import { counted } from "@/base/counted";
import type { Product } from "@/store/records/stock";
import { firstOf } from "../firstOf";
import { UNIT_NOTE } from "../rows/itemFigures";
import { PACK_NOTE, PRICE_NOTES, PRICE_OF_PACK } from "../rows/records";
import type { ImportPlan } from "./buildImportBatch";
import { LAST_BATCH } from "./planItems";
import { DUE_OTHERWISE } from "./planBills";

const isAtLoss = ({ price = 0, cost = 0 }: Partial<Product>) => price > 0 && price < cost;

/**
 * What items and bills get that the file does not say of them, and which prices may be for another unit. `isTaxed` says
 * that the shop bills with GST.
 */
export function assumedOf({ batch, notes, fates }: ImportPlan, isTaxed: boolean, today: string): string[] {
  const { add, update } = batch.products;
  const known = update.length > 0 ? fates.filter((fate) => typeof fate === "object") : [];
  const changed = known.map(({ before, patch }) => ({
    before: before as Product,
    after: { ...before, ...patch } as Product,
  }));
  // Remarks in a list may look like items.
  const unpriced = add.filter(({ price }) => price === 0).map(({ name }) => name);
  const [atWholesale, atCost] = [PRICE_NOTES.asWholesale, PRICE_NOTES.asCost].map(
    (note) => notes.filter(({ msg }) => msg === note).length,
  );
  const untaxed = isTaxed ? add.filter(({ gstRate }) => gstRate === undefined).length : 0;
  const tooCheap = [
    ...add.filter(isAtLoss),
    ...changed.flatMap(({ before, after }) => (isAtLoss(after) && !isAtLoss(before) ? after : [])),
  ].map(({ name }) => name);
  const aboveMrp = [...add, ...changed.map(({ after }) => after)]
    .filter(({ price, mrp }) => mrp && price > mrp)
    .map(({ name }) => name);
  const farOff = changed.flatMap(({ before, after }) =>
    before.price > 0 && (after.price > 2 * before.price || 2 * after.price < before.price) ? after.name : [],
  );
  const packed = notes.filter(({ msg }) => msg.endsWith(PACK_NOTE)).length;
  const ofPacks = notes.filter(({ msg }) => msg === PRICE_OF_PACK).length;
  const oddUnits = notes.flatMap(({ msg }) => (msg.endsWith(UNIT_NOTE) ? msg.split('"')[1] : []));
  const inParts = add.filter(({ unit, stock }) => !unit && !Number.isInteger(stock)).map(({ name }) => name);
  const batched = notes.filter(({ msg }) => msg === LAST_BATCH).length;
  const undated = batch.sales.filter(({ date }) => date === today).length;
  const onCredit = batch.sales.length > 0 ? batch.contacts.add.filter(({ creditDays }) => creditDays).length : 0;
  return [
    undated > 0 && `${counted(undated, "bill")} will have today’s date.`,
    onCredit > 0 && `${counted(onCredit, "new customer")} will get credit days, by the due dates of the bills.`,
    notes.some(({ msg }) => msg === DUE_OTHERWISE) &&
      `${onCredit > 0 ? "Other" : "The"} due dates are not taken over: a bill counts as late after its customer’s credit days.`,
    farOff.length > 0 &&
      `Less than half or more than double the price here: ${firstOf(farOff)}. Is it for another unit?`,
    packed > 0 && `${counted(packed, "item")} will have the size of a pack in the name.`,
    ofPacks > 0 && `${counted(ofPacks, "new item")} in bags, boxes or dozens: the price is taken for a whole one.`,
    oddUnits.length > 0 &&
      `${counted(oddUnits.length, "new item")} will be counted in pieces: the app has no ${firstOf([...new Set(oddUnits)])}.`,
    inParts.length > 0 && `No unit in the file, so counted in pieces: ${firstOf(inParts)}.`,
    batched > 0 && `${counted(batched, "item")} with different prices in each batch: that of the last batch counts.`,
    tooCheap.length > 0 && `Sold below the purchase price: ${firstOf(tooCheap)}. Is one of the two for another unit?`,
    aboveMrp.length > 0 && `Sold above the MRP: ${firstOf(aboveMrp)}. Is one of the two for another unit?`,
    unpriced.length > 0 && `${counted(unpriced.length, "new item")} will have no price: ${firstOf(unpriced)}.`,
    atWholesale > 0 && `${counted(atWholesale, "new item")} will sell at the wholesale price.`,
    atCost > 0 && `${counted(atCost, "new item")} will sell at the purchase price.`,
    untaxed > 0 && `${counted(untaxed, "new item")} will have no GST rate, and be billed with 18%.`,
  ].filter((line) => typeof line === "string");
}
