import { sumOf } from "@/base/lists";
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

/** Tells what the rows of a list of bills are. */
function billReader(map: ColumnMap) {
  const figureIn = (cells: Cells, key: "amount" | "paid") => sheetRow(cells, "bills", map).figure(key).n ?? 0;
  const amountIn = (cells: Cells) => figureIn(cells, "amount");
  const dayIn = (cells: Cells) => parseBillDate(sheetRow(cells, "bills", map).cell("date"));
  const isDated = (cells: Cells) =>
    /\p{Nd}/u.test(sheetRow(cells, "bills", map).cell("billNo")) || dayIn(cells) !== undefined;
  // What was paid in a row of its own is to be named.
  const isBill = (cells: Cells) =>
    isDated(cells) && Boolean(amountIn(cells) || figureIn(cells, "paid")) && !isUnnamedTotal(cells);
  return { amountIn, dayIn, isDated, isBill };
}

type BillReader = ReturnType<typeof billReader>;

interface NamedBills {
  rows: readonly WholeRow[];
  map: ColumnMap;
  /** The parties of bills that may be nobody's: a list by date has no rows that belong together. */
  guessed?: readonly string[];
}

/**
 * A list of bills where each one names its party, also where the file names it only once: in the first of its rows, as
 * merged cells do, or in a title above them. `above` has the titles over the whole list.
 */
export function withPartyAbove(rows: readonly WholeRow[], map: ColumnMap, above: Grid): NamedBills {
  const read = billReader(map);
  if (map.party !== undefined) {
    const areNamed = rows.every(({ cells = [] }) => cells[map.party!] || !cells.some(Boolean));
    return areNamed ? { rows, map } : withPartyOfGroup(rows, map, read);
  }
  const party = Math.max(...new Set(rows.map(({ cells = [] }) => cells.length)));
  const titles = partyTitles(rows, read);
  if (titles) {
    const columns = { ...map, party, phone: map.phone ?? party + 1 };
    return withPartyOfGroup(withTitles(rows, columns, titles), columns, read, true);
  }
  const owner = partyOfAll(above);
  if (!owner) return { rows, map };
  const columns = { ...map, party };
  return {
    rows: rows.map((row) => (row.cells && read.isBill(row.cells) ? billOf(partyIn(owner), row, columns) : row)),
    map: columns,
  };
}

/** What is written once beside the name, in the row `first`, is the phone for each of its bills. */
function billOf(name: string, row: WholeRow, { party, phone, otherPhone }: ColumnMap, first: Cells = []): WholeRow {
  const phones = [phone, otherPhone].filter((column) => column !== undefined);
  const cells = phones.reduce<Cells>(
    (so, column) => withCell(so, column, so[column] || (first[column] ?? "")),
    withCell(row.cells!, party!, name),
  );
  return { note: `No party, taken for a bill of "${name}" above`, ...row, cells };
}

/** The titles with their parties, and the phones behind these, in the columns for them. */
const withTitles = (rows: readonly WholeRow[], { party, phone }: ColumnMap, titles: ReadonlyMap<Cells, string>) =>
  rows.map((row) => {
    const title = titles.get(row.cells ?? []);
    if (!title) return row;
    const [, name = title, number = ""] = WITH_PHONE.exec(title) ?? [];
    return { ...row, cells: withCell(withCell([], party!, partyIn(name)), phone!, number) };
  });

/** A row that names a party, and the places of the bills below it that name none. */
interface Group {
  party: string;
  head: Cells;
  headAt: number;
  below: number[];
}

function groupsIn(
  rows: readonly WholeRow[],
  partyAt: number,
  { amountIn, isBill }: BillReader,
  hasTitles: boolean,
): Group[] {
  const groups: Group[] = [];
  const isOldDue = (cells: Cells) => amountIn(cells) !== 0 && !cells.some(isTakenOff);
  for (const [at, { cells = [] }] of rows.entries()) {
    const name = cells[partyAt];
    const group = groups.at(-1);
    // What stands below a sum may be of anybody.
    if (name || isUnnamedTotal(cells))
      groups.push({ party: name && !sumOfRows(name) ? partyIn(name) : "", head: cells, headAt: at, below: [] });
    else if (isBill(cells) || (hasTitles && group?.below.length === 0 && isOldDue(cells))) group?.below.push(at);
  }
  return groups.filter(({ party, below }) => party && below.length > 0);
}

/** The bills below each party with its name, where they are surely its own or the page says so. */
function withPartyOfGroup(rows: readonly WholeRow[], map: ColumnMap, read: BillReader, hasTitles = false): NamedBills {
  const { amountIn, dayIn, isDated } = read;
  // A till writes the name of a customer on each of his bills, and none on those of the others.
  const names = rows.flatMap(({ cells = [] }) => (isDated(cells) && cells[map.party!]) || []);
  const areNamedOnce = new Set(names).size === names.length;
  const days = rows.flatMap(({ cells = [] }) => dayIn(cells) ?? []);
  // Three may be in order by chance.
  const isByDate = days.length > 3 && runOn(days);
  const guessed: string[] = [];
  const named = [...rows];
  for (const { party, head, headAt, below } of groupsIn(rows, map.party!, read, hasTitles)) {
    const isFirstBill = isDated(head);
    const sum = roundPaise(sumOf(below, (at) => amountIn(rows[at].cells!)));
    // A party's sum stands above its bills; any other figure there is a bill of its own, and whose the others are is open.
    if (isFirstBill ? !areNamedOnce : ![0, sum].includes(amountIn(head))) continue;
    if (!isFirstBill) named[headAt] = { cells: [] };
    else if (isByDate) guessed.push(party);
    for (const at of below) named[at] = billOf(party, rows[at], map, head);
  }
  return { rows: named, map, guessed };
}

/**
 * The titles of a list without a column of parties. Each stands alone in its row, at the top or below the sum of the party
 * before, but for its phone. Every group of bills needs one, else there are none: a remark could be taken for a party.
 */
function partyTitles(rows: readonly WholeRow[], { amountIn, isBill }: BillReader): Map<Cells, string> | undefined {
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
