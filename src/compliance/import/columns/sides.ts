import { sumOf } from "@/base/lists";
import type { Grid } from "@/documents/sheets/grid";
import { type Figure, parseNum } from "@/documents/sheets/values";
import type { ColumnMap, ImportKind } from "./fields";
import { inKnownWords } from "./words";

const TO_RECEIVE = /\b(?:to (?:receive|collect|get)|receivable|you\W?(?:ll| will) (?:get|receive)|len[ae](?: hai)?)\b/i;
const TO_PAY = /\b(?:to (?:pay|give)|payable|you\W?(?:ll| will) (?:give|pay)|den[ae](?: hai)?)\b/i;

const asHeading = (words: string) => new RegExp(`^(?:${words})(?: amount)?$`);
/** What the shop gave, and what it got. Customers take on credit and pay back; with suppliers, the shop does. */
const MOVES = {
  parties: [asHeading("udhar|you gave|di(?:ya|ye)"), asHeading("jama|you got|li(?:ya|ye)")],
  suppliers: [asHeading("jama|you gave|di(?:ya|ye)"), asHeading("udhar|you got|li(?:ya|ye)")],
};

/** What is to be received and what is to be paid, side by side, are the debit and the credit of what is due today. */
export function withDrCr(named: readonly string[], kind: "parties" | "suppliers"): string[] {
  const [given, taken] = MOVES[kind].map(
    (word) => new Set(named.filter((heading) => word.test(inKnownWords(heading)))),
  );
  const sideOf = (heading: string) => (given.has(heading) ? "debit" : taken.has(heading) ? "credit" : heading);
  const headings = given.size > 0 && taken.size > 0 ? named.map(sideOf) : named;
  const toReceive = headings.findIndex((heading) => TO_RECEIVE.test(heading));
  const toPay = headings.findIndex((heading) => TO_PAY.test(heading));
  if (toReceive < 0 || toPay < 0 || toReceive === toPay) return [...headings];
  return headings.with(toReceive, "closing debit").with(toPay, "closing credit");
}

/** Nothing is left of what was owed. */
export const PAID = /^(?:(?:fully? )?paid|settled|clear(?:ed)?|received|mil gaya)$/i;

const WORDS: [RegExp, string][] = [
  [PAID, "0"],
  [/^nil\.?$/i, "0"],
  [TO_RECEIVE, "Dr"],
  [TO_PAY, "Cr"],
  // But not "Will pay".
  [/(?<=\d\W*)(?:receive|collect|get)$/i, "Dr"],
  [/(?<=\d\W*)(?:pay|give)$/i, "Cr"],
  [/^([cd]r)\.? *(.*\d.*)$/i, "$2 $1"],
  [/\bdebit\b/i, "Dr"],
  [/\b(?:credit|jama)\b/i, "Cr"],
  [/(?<![a-z])([cd])$|(?<![a-z])(d)b\.?$/i, "$1$2r"],
  [/^due +| *\b(?:only|due|baki)$/i, ""],
  [/^(.*\d.*?) *\badv(?:ance)?\.?(?: (?:paid|given|di(?:ya|ye)?)(?: hai)?)?$|^adv(?:ance)?\b\W*(.*\d.*)$/i, "(-)$1$2"],
];

/** "लेना", but no digits. */
const FOREIGN_WORD = /(?:(?!\p{ASCII})[\p{L}\p{M}])+/gu;

/**
 * What is owed, with the word that says who owes it, in the cell or in the one beside it. It could turn the sides, so an
 * amount with a word that is not understood is none.
 */
export function parseDue(cell: string, beside = ""): Figure {
  const isNamed = /\p{L}/u.test(cell.replace(/rs\.?|inr/i, ""));
  const text = (isNamed || !beside ? cell : `${cell} ${beside}`).replace(FOREIGN_WORD, inKnownWords);
  if (!/\p{L}/u.test(text)) return parseNum(text);
  // "Settled"
  if (!isNamed && parseNum(cell).n === 0) return { n: 0 };
  const plain = WORDS.reduce((so, [word, meaning]) => so.replace(word, meaning), text.trim());
  return /\p{L}/u.test(plain.replace(/rs\.?|inr|[cd]r\.?/gi, "")) ? {} : parseNum(plain);
}

/** Such a column has what was paid of the dues. */
export const CAME_BACK =
  /^(?!.*\blast\b).*\b(?:jama|mila|aaya|paid|received|receipts?|payments?|collect(?:ions?|ed)|recovery|wapas|vasuli|(?<!udhar )di(?:ya|ye))\b/;

/** Such a column has what the shop owes to customers, or has paid to suppliers. */
export const ADVANCE = /\b(?:adv(?:ances?)?|excess|overpaid|un(?:used|applied|adjusted))\b/;

/** Whether a heading or a remark says that an amount makes the debt smaller. */
export const isTakenOff = (text: string) =>
  [CAME_BACK, ADVANCE, /\b(?:returns?|credit notes?|discount|on account)\b/].some((words) =>
    words.test(inKnownWords(text.toLowerCase())),
  );

/** The columns of a list that has what is owed in one, and in another what came back or was paid in advance. */
export function withBoth(map: ColumnMap, back: number, kind: ImportKind): ColumnMap {
  if (kind === "bills") return { ...map, paid: back };
  const { balance, ...others } = map;
  return kind === "suppliers"
    ? { ...others, credit: balance, debit: back }
    : { ...others, debit: balance, credit: back };
}

/** Reads the advances that have a column of their own, where nobody has both an advance and dues. */
export function withAdvances(map: ColumnMap, names: readonly string[], rows: Grid, kind: ImportKind): ColumnMap {
  const { balance = -1, side, debit, credit } = map;
  const advance = names.findIndex((name) => ADVANCE.test(name));
  if (kind === "bills" || balance < 0 || advance < 0 || (side ?? debit ?? credit) !== undefined) return map;
  const figureIn = (cells: readonly string[], column: number) => parseDue(cells[column] ?? "").n ?? 0;
  const isSum = (row: number, column: number) =>
    Math.abs(sumOf(rows.slice(0, row), (cells) => figureIn(cells, column)) - figureIn(rows[row], column)) < 0.005;
  const isApart = rows.every((cells, row) => {
    const both = [balance, advance];
    return both.some((column) => !figureIn(cells, column)) || both.every((column) => isSum(row, column));
  });
  const paid = rows.filter((cells) => figureIn(cells, advance));
  // "Total, Advance, Balance": those who have paid all of it owe nothing.
  const isPart = names.some(
    (_, column) => column !== advance && paid.every((cells) => figureIn(cells, column) === figureIn(cells, advance)),
  );
  return isApart && !isPart ? withBoth(map, advance, kind) : map;
}
