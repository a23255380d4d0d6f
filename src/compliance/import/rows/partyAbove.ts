import { roundPaise } from "@/base/money";
import type { Cells, Grid } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";
import type { ColumnMap } from "../columns/fields";
import { matchColumns } from "../columns/matchColumns";
import { kindOnlyTitled } from "../columns/partyKinds";
import { isTakenOff } from "../columns/sides";
import { inKnownWords } from "../columns/words";
import { normPhone, parseBillDate, withCell } from "./cells";
import type { WholeRow } from "./cutAmounts";
import { sheetRow } from "./sheetRow";
import { isUnnamedTotal, sumOfRows } from "./totalLines";

const LABELLED = /^([^:]+?) *: *(.+)$/;

/** "Om Medicals, Agra  Ph: 98000 00147", also where the phone has a cell of its own. */
const WITH_PHONE =
  /^(.*?\p{L}.*?)[^\p{L}\p{M}\p{Nd}.)]*(?:\b(?:ph|phone|mob|mobile|tel|contact)(?: no)?\b\W*)?(?<!\p{Nd})(\+?\p{Nd}(?:[ -]?\p{Nd}){9,12})\W*$/iu;

/** Whom a title names: "Account : Gupta" is Gupta. */
function partyIn(title: string): string {
  const [, label = "", name] = LABELLED.exec(title) ?? [];
  return matchColumns([label.replace(/a\/c/i, "account")], "bills").party === undefined ? title : name;
}

/** Whose all bills are, by a title above their heading. "Shop : Om Traders" may be the user's own, and "All" is nobody. */
function partyOfAll(above: Grid): string | undefined {
  return above.flat().find((title) => {
    const [, label = "", name] = LABELLED.exec(title) ?? [];
    return /^(?:party|customer)\b/.test(inKnownWords(label.toLowerCase())) && !kindOnlyTitled(`${name} customers`);
  });
}

/** The days of a list that goes from one to the next do not start again with each party. */
const runOn = (days: readonly string[]) =>
  [days, days.toReversed()].some((all) => all.every((day, at) => at === 0 || all[at - 1] <= day));

/**
 * A list of bills where each one names its party, also where the file names it only once: in the first of its rows, as
 * merged cells do, or in a title above them. `above` has the titles over the whole list. `guessed` are the parties of bills
 * that may be nobody's: a list by date has no rows that belong together.
 */
export function withPartyAbove(
  found: readonly WholeRow[],
  map: ColumnMap,
  above: Grid,
): { rows: readonly WholeRow[]; map: ColumnMap; guessed?: readonly string[] } {
  if (map.party !== undefined && found.every(({ cells = [] }) => cells[map.party!] || !cells.some(Boolean)))
    return { rows: found, map };
  const amountIn = (cells: Cells) => sheetRow(cells, "bills", map).figure("amount").n ?? 0;
  const isDated = (cells: Cells) => {
    const { cell } = sheetRow(cells, "bills", map);
    return /\p{Nd}/u.test(cell("billNo")) || parseBillDate(cell("date")) !== undefined;
  };
  const isBill = (cells: Cells) => {
    // What was paid in a row of its own is to be named.
    const hasAmount = Boolean(amountIn(cells) || sheetRow(cells, "bills", map).figure("paid").n);
    return isDated(cells) && hasAmount && !isUnnamedTotal(cells);
  };
  const isOldDue = (cells: Cells) => amountIn(cells) !== 0 && !cells.some(isTakenOff);
  const titles = map.party === undefined ? partyTitles(found, isBill, amountIn) : undefined;
  const owner = map.party === undefined && !titles ? partyOfAll(above) : undefined;
  if (map.party === undefined && !titles && !owner) return { rows: found, map };

  const partyAt = map.party ?? Math.max(...new Set(found.map(({ cells = [] }) => cells.length)));
  const phoneAt = map.phone ?? partyAt + 1;
  const phones = [...(titles ? [phoneAt] : []), map.phone, map.otherPhone].filter((column) => column !== undefined);
  const rows = found.map((row) => {
    const title = titles?.get(row.cells ?? []);
    if (!title) return row;
    const [, name = title, phone = ""] = WITH_PHONE.exec(title) ?? [];
    return { ...row, cells: withCell(withCell([], partyAt, partyIn(name)), phoneAt, phone) };
  });
  /** What is written once beside the name, in the row `first`, is the phone for each of its bills. */
  function billOf(name: string, row: WholeRow, first: Cells = []): WholeRow {
    const cells = phones.reduce<Cells>(
      (so, column) => withCell(so, column, so[column] || (first[column] ?? "")),
      withCell(row.cells!, partyAt, name),
    );
    return { note: `No party, taken for a bill of "${name}" above`, ...row, cells };
  }
  if (owner)
    return {
      rows: rows.map((row) => (row.cells && isBill(row.cells) ? billOf(partyIn(owner), row) : row)),
      map: { ...map, party: partyAt },
    };
  // A till writes the name of a customer on each of his bills, and none on those of the others.
  const names = rows.flatMap(({ cells = [] }) => (isDated(cells) && cells[partyAt]) || []);
  const areNamedOnce = new Set(names).size === names.length;
  const days = rows.flatMap(({ cells = [] }) => parseBillDate(sheetRow(cells, "bills", map).cell("date")) ?? []);
  // Three may be in order by chance.
  const isByDate = days.length > 3 && runOn(days);
  const guessed: string[] = [];
  const named = [...rows];
  let head: Cells = [];
  let [party, headAt, below] = ["", 0, [] as number[]];
  function nameBills() {
    const sum = roundPaise(below.reduce((all, at) => all + amountIn(rows[at].cells!), 0));
    const isTitle = titles !== undefined || !isDated(head);
    if (!isTitle && !areNamedOnce) return;
    // A party's sum stands above its bills; any other figure there is a bill of its own, and whose the others are is open.
    if (!party || below.length === 0 || (isTitle && !titles && ![0, sum].includes(amountIn(head)))) return;
    if (!isTitle && isByDate) guessed.push(party);
    if (isTitle) named[headAt] = { cells: [] };
    for (const at of below) named[at] = billOf(party, rows[at], head);
  }
  for (const [at, { cells = [] }] of rows.entries()) {
    const name = cells[partyAt];
    if (name || isUnnamedTotal(cells)) {
      nameBills();
      // What stands below a sum may be of anybody.
      [head, party, headAt, below] = [cells, name && !sumOfRows(name) ? partyIn(name) : "", at, []];
    } else if (isBill(cells) || (titles && party && below.length === 0 && isOldDue(cells))) below.push(at);
  }
  nameBills();
  return { rows: named, map: { ...map, party: partyAt, ...(titles && { phone: phoneAt }) }, guessed };
}

/**
 * The titles of a list without a column of parties. Each stands alone in its row, at the top or below the sum of the party
 * before, but for its phone. Every group of bills needs one, else there are none: a remark could be taken for a party.
 */
function partyTitles(
  rows: readonly WholeRow[],
  isBill: (cells: Cells) => boolean,
  amountIn: (cells: Cells) => number,
): Map<Cells, string> | undefined {
  const filled = rows.flatMap(({ cells }) => (cells?.some(Boolean) ? [cells] : []));
  const titles = new Map<Cells, string>();
  for (const [at, cells] of filled.entries()) {
    if (!isBill(cells) || (at > 0 && isBill(filled[at - 1]))) continue;
    // What was owed before them may stand between the title and the first bill.
    const titleAt = at > 1 && amountIn(filled[at - 1]) !== 0 && !isUnnamedTotal(filled[at - 1]) ? at - 2 : at - 1;
    const [name = "", ...others] = filled[titleAt]?.filter(Boolean) ?? [];
    const before = filled[titleAt - 1];
    const isBelowSum =
      !before || isUnnamedTotal(before) || (!isBill(before) && before.some((text) => parseNum(text).n));
    // "Ph: 98000 00147" alone stands below a name.
    const isName = /\p{L}/u.test(name) && !/^(?:ph|phone|mob|mobile|tel|contact)\b/i.test(name);
    if (!others.every(normPhone) || !isBelowSum || !isName) return undefined;
    titles.set(filled[titleAt], [name, ...others].join(" "));
  }
  return titles.size > 0 ? titles : undefined;
}
