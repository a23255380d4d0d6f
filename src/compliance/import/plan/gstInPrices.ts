import { inr, roundPaise } from "@/base/money";
import { DEFAULT_GST } from "@/store/gst/gst";
import type { Product } from "@/store/records/stock";
import type { PriceKey } from "../columns/fields";
import type { Asking } from "../questions";
import type { ParsedItem } from "../rows/records";
import type { Match } from "./matchRecords";
import { isCountedOtherwise } from "./patches";

/**
 * The items with prices as the shop keeps them: an invoice adds the GST to them, and at the counter they are what is paid. So
 * the GST goes out of new prices that have it in them, which only the user knows, or a column of the file. A price that the
 * shop has already is kept so.
 */
export function withoutGst(
  items: readonly ParsedItem[],
  matches: readonly Match<Product>[],
  { ask }: Asking,
): ParsedItem[] {
  const rateOf = (place: number) => items[place].gstRate ?? matches[place].known?.gstRate ?? DEFAULT_GST;
  const net = (price: number, place: number) => roundPaise(price / (1 + rateOf(place) / 100));
  function newOf(place: number, key: PriceKey): number | undefined {
    const { known } = matches[place];
    const before = key === "wholesale" ? known?.prices?.wholesale : known?.[key];
    return items[place][key] === before || isCountedOtherwise(items[place], known) ? undefined : items[place][key];
  }
  const soldAt = (place: number) => newOf(place, "price") ?? newOf(place, "wholesale");
  const open = [...items.keys()].filter((place) => items[place].hasTax === undefined && rateOf(place) > 0);
  // Of several rows, the last price counts.
  const isLast = (place: number) => matches[place].places.findLast((one) => items[one].price) === place;
  const sold = open.find((place) => soldAt(place) !== undefined && (!items[place].price || isLast(place)));
  function askAbout(place: number) {
    const told = soldAt(place)!;
    const billed = (kept: number) => inr(roundPaise(kept * (1 + rateOf(place) / 100)));
    const shown = (kept: number) => `${items[place].name} ${inr(kept)} at the counter, ${billed(kept)} on an invoice`;
    const hasCosts = open.some((one) => newOf(one, "cost"));
    const options = [
      { value: "no", label: `No: ${shown(told)}` },
      { value: "yes", label: `Yes: ${shown(net(told, place))}` },
      { value: "all", label: "Yes, and also in the purchase prices" },
    ];
    return ask({ text: "Is GST already in these prices?", options: options.slice(0, hasCosts ? 3 : 2) })[0];
  }
  const answer = sold === undefined ? undefined : askAbout(sold);
  return items.map((item, place) => {
    if (!(item.hasTax ?? (answer === "yes" || answer === "all"))) return item;
    const without = (key: PriceKey) =>
      item.hasTax || newOf(place, key) ? item[key] && net(item[key], place) : item[key];
    const cost = answer === "all" ? without("cost") : item.cost;
    return { ...item, price: without("price"), wholesale: without("wholesale"), cost };
  });
}
