import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import type { ColumnMap } from "../columns/fields";
import type { ParseResult } from "../rows/parseRows";
import type { ImportPlan } from "./buildImportBatch";

/** One record of the file in a few words, an item as it will be written. */
export function previewLine(
  parsed: ParseResult,
  { items = [], parties = [] }: ImportPlan,
  place: number,
  map: ColumnMap,
): { name: string; summary: string } {
  if (parsed.kind === "items") {
    const { name, price, cost, stock, unit = "", given, mrp, wholesale } = items[place];
    // A price list changes no stock, and a count no price: a 0 would say that they do.
    const figures = [
      map.price !== undefined && inr(price),
      given.cost !== undefined && `cost ${inr(cost)}`,
      wholesale && `wholesale ${inr(wholesale)}`,
      mrp && `MRP ${inr(mrp)}`,
      given.stock !== undefined && `${stock} ${unit}`.trim(),
    ];
    return { name, summary: inOneLine(...figures) };
  }
  if (parsed.kind === "bills") {
    const { party, date, amount } = parsed.recs[place];
    return { name: party, summary: `${date.slice(8)}/${date.slice(5, 7)} · ${inr(amount)}` };
  }
  const { name, phone, balance } = parties[place];
  return { name, summary: inOneLine(phone, balance && balance > 0 && inr(balance)) };
}
