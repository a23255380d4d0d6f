import type { Cells } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";
import type { ColumnMap, FieldKey } from "../columns/fields";
import { isNoCode } from "./cells";
import { FIGURE_FIELDS } from "./cutAmounts";

const TOTAL = "kul|कुल(?: योग)?|योग|जोड़|एकूण|মোট|કુલ|ਕੁੱਲ|மொத்தம்|మొత్తం|ಒಟ್ಟು|ആകെ";

/** What the total lines of a report are called, and where the rows stand that they add up. */
const SUMS: [RegExp, "above" | "below" | "elsewhere"][] = [
  [new RegExp(`^(?:(?:grand |sub ?|net |page )?totals?|total amount|${TOTAL})$`, "i"), "above"],
  [/^sundry (?:debtors|creditors)$/i, "below"],
  [/^(?:opening balance|closing balance|\(?as per details\)?)$/i, "elsewhere"],
  [/^cont(?:inue)?d(?: (?:on|from) .*)?$/i, "elsewhere"],
];
/** What a total line of a report leaves empty. */
const OWN_CELLS: readonly FieldKey[] = ["sku", "barcode", "unit", "hsn", "phone", "email", "gstin", "address", "date"];

const MAY_BE_SUM = new RegExp(`total|balance|sundry|details|^cont|${TOTAL}`, "i");

/** Where the rows stand whose sum has this name: "GRAND TOTAL :" or "Sub-Total". "Colgate Total" is sold. */
export function sumOfRows(name = "") {
  if (!MAY_BE_SUM.test(name)) return undefined;
  const plain = name
    .replace(/[.:=*-]+/g, " ")
    .replace(/ +/g, " ")
    .trim();
  return SUMS.find(([called]) => called.test(plain))?.[1];
}

/** The name of a total may stand in another column than those of the records. */
export const isUnnamedTotal = (cells: Cells) => cells.some((text) => sumOfRows(text) === "above");

/** Of these names, the only one that an item or a party may have. */
export const isCalledTotal = (name: string) => /^total$/i.test(name);

/** Whether a row holds what only an item or a party has. */
export const hasOwnCells = (cells: readonly string[], map: ColumnMap) =>
  !OWN_CELLS.every((key) => isNoCode(cells[map[key] ?? -1] ?? ""));

/** Tells the total lines of a report from an item or a party that is called "Total". */
export function totalLines(rows: readonly Cells[], map: ColumnMap, nameAt: number) {
  const isCalledSo = (cells: readonly string[]) => sumOfRows(cells[nameAt]) !== undefined;

  /** One "Total" within the list that holds less than a row above it: no sum is below one of its parts. */
  function findRecord() {
    const last = rows.findLastIndex((cells) => cells[nameAt] && !isCalledSo(cells));
    const within = rows.slice(0, last);
    const totals = within.filter((cells) => isCalledTotal(cells[nameAt]));
    // Several are the sums of groups.
    if (totals.length !== 1) return undefined;

    const above = within.slice(0, within.indexOf(totals[0])).filter((cells) => !isCalledSo(cells));
    const figureIn = (cells: readonly string[], key: FieldKey) => parseNum(cells[map[key] ?? -1] ?? "").n ?? 0;
    const figures = FIGURE_FIELDS.filter((key) => figureIn(totals[0], key));
    const isNoSum = (key: FieldKey) => {
      const parts = above.map((cells) => figureIn(cells, key));
      return parts.every((part) => part >= 0) && parts.some((part) => part > figureIn(totals[0], key));
    };
    return figures.length > 0 && figures.every(isNoSum) ? totals[0] : undefined;
  }

  const record = findRecord();
  return (cells: readonly string[]) => isCalledSo(cells) && cells !== record && !hasOwnCells(cells, map);
}
