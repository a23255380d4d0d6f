import { groupBy } from "@/base/lists";
import { round2 } from "@/base/money";
import type { InvoiceItem, TaxType } from "@/store/records/sales";
import { pieces, roundQty4 } from "@/store/sales/returns";
import { lineFactor, measuredThen } from "@/store/stock/units";
import {
  addAmounts,
  noAmounts,
  roundedAmounts,
  rowUnder,
  sumAmounts,
  type FiledLine,
  type Gstr1Amounts,
  type ProductIndex,
} from "./filedLines";
import { fullHsn, isService, uqc } from "./goodsCodes";

/** The lines of one document summed by GST rate, the lowest first. */
const rateTotals = (lines: readonly FiledLine[]) =>
  [...groupBy(lines, (line) => line.rt)]
    .sort(([a], [b]) => a - b)
    .map(([rt, group]) => ({ rt, sum: sumAmounts(group) }));

/** A rate with its amounts. The portal wants only the taxes of the supply's own kind. */
function rateDetails(rt: number, sum: Gstr1Amounts, taxType: TaxType) {
  const { txval, iamt, camt, samt, csamt } = roundedAmounts(sum);
  return taxType === "igst" ? { rt, txval, iamt, csamt } : { rt, txval, camt, samt, csamt };
}

/** The entries of an invoice or note, one for each GST rate. */
export const rateItems = (lines: readonly FiledLine[], taxType: TaxType) =>
  rateTotals(lines).map(({ rt, sum }) => ({ num: Math.round(rt * 100) + 1, itm_det: rateDetails(rt, sum, taxType) }));

/** Small sales to consumers, summed by kind of supply, state and rate. */
export function b2csTable() {
  const buckets = new Map<string, { taxType: TaxType; pos: string; rt: number; sum: Gstr1Amounts }>();
  return {
    add(lines: readonly FiledLine[], taxType: TaxType, pos: string, sign = 1) {
      for (const { rt, sum } of rateTotals(lines)) {
        const key = `${taxType === "igst"}|${pos}|${rt}`;
        addAmounts(rowUnder(buckets, key, () => ({ taxType, pos, rt, sum: noAmounts() })).sum, sum, sign);
      }
    },
    /** A rate of which everything came back has no row. */
    rows: () =>
      [...buckets.values()]
        .map(({ taxType, pos, rt, sum }) => ({
          sply_ty: taxType === "igst" ? "INTER" : "INTRA",
          pos,
          typ: "OE",
          ...rateDetails(rt, sum, taxType),
        }))
        .filter((row) => row.txval !== 0),
  };
}

/** Goods summed by HSN code, rate and unit, so that kilos are never added to packets. */
export function hsnTable(products: ProductIndex) {
  const table = new Map<
    string,
    { hsn: string; desc: string; code: string; rt: number; qty: number; sum: Gstr1Amounts }
  >();

  /** Packs are counted in their item's own unit, as that was then. */
  function unitCode(line: InvoiceItem) {
    const item = products.get(line.productId);
    return uqc(line.unit && lineFactor(line) === 1 ? line.unit : item && measuredThen(item, line).unit);
  }

  return {
    /** A return has the sign -1. It is counted as its bill counted the goods, also once the item is gone. */
    add(lines: readonly FiledLine[], sign = 1) {
      for (const line of lines) {
        const { item, billed = item, rt } = line;
        const hsn = fullHsn(item, products.get(item.productId));
        const code = isService(hsn) ? "NA" : unitCode(billed);
        const open = () => ({ hsn, desc: item.name, code, rt, qty: 0, sum: noAmounts() });
        const row = rowUnder(table, `${hsn}|${rt}|${code}`, open);
        row.qty += sign * pieces(item);
        addAmounts(row.sum, line, sign);
      }
    },
    /** The codes of which more came back than was sold. */
    overReturned: () => [...table.values()].filter(({ qty }) => roundQty4(qty) < 0).map(({ hsn }) => hsn),
    hsnRows: () =>
      [...table.values()].map(({ hsn, desc, code, rt, qty, sum }, place) => ({
        num: place + 1,
        hsn_sc: hsn,
        desc: desc.slice(0, 30),
        uqc: code,
        qty: isService(hsn) ? 0 : Math.max(0, round2(qty)),
        rt,
        ...roundedAmounts(sum),
      })),
  };
}

/** The series of numbers in use: INV-0009 to INV-0011 is one, CASH-1 opens another. A cancelled number counts in its own. */
export function docRanges(
  documents: readonly { id: string; no: string }[],
  cancelled: ReadonlySet<string | undefined> = new Set(),
) {
  const numbers = documents.map(({ id, no }) => {
    const prefix = no.replace(/\d+$/, "");
    return { no, prefix, sequence: Number(no.slice(prefix.length)), isCancelled: cancelled.has(id) };
  });
  return [...groupBy(numbers, ({ prefix }) => prefix).values()].map((series, place) => {
    series.sort((a, b) => a.sequence - b.sequence);
    const totnum = series.length;
    const cancel = series.filter(({ isCancelled }) => isCancelled).length;
    return {
      num: place + 1,
      from: series[0].no,
      to: series[totnum - 1].no,
      totnum,
      cancel,
      net_issue: totnum - cancel,
    };
  });
}
