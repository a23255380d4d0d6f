import { sumOf } from "@/base/lists";
import type { Cells, Grid } from "@/documents/sheets/grid";
import { parseDate } from "@/documents/sheets/values";
import type { ColumnQuestion, OpenList } from "./columnQuestions";
import { IMPORT_FIELDS } from "./fields";
import { calledAlike } from "./headings";
import { aboveHeading, mayHaveChanged, withSide } from "./matchColumns";
import { isPhone } from "../rows/cells";
import { withPicked } from "./pickedColumn";
import { monthCalled } from "./periods";
import { ADVANCE, CAME_BACK, isTakenOff, parseDue, withBoth } from "./sides";
import { isAge, isPeriod, runningSumOf, SUMMED } from "./sumColumn";
import { inKnownWords, isWhatIsLeft } from "./words";

/** Figures below such a heading are no part of what is owed or in stock. */
export const NO_PART =
  /%|\b(?:price|mrp|cost|days?|age|limit|level|no|ids?|\w*code|alias|hsn|phone|mobile|pin|zip|[cs]?gst|percent|size|weight|points|class|roll|min|max|date|time|terms?|year|ps|paise)\b/;
const NO_DUES =
  /\b(?:discount|disc|commission|margin|revenue|turnover|spent|taxable|rate|qty|months|overdue|lakhs?|lacs?|crores?|thousands?)\b/;

/** What is left of a package is no money. */
const COUNTED =
  /\b(?:sittings?|sessions?|classes|visits?|lessons?|lectures?|jars?|cans?|bottles?|crates?|cylinders?)\b/;

/** What was sold or bought. It may have a column for what is left of each bill. */
export const REGISTER = /\b(?:sales?|purchases?) register\b/i;

const WHO = {
  parties: "each customer owes you",
  suppliers: "you owe each supplier",
  bills: "is left of each bill",
};

/** A list of parties or bills, with the columns of amounts that are not read. */
interface DueList extends OpenList {
  nameAt: number;
  unread: readonly number[];
}

/** What the amounts of parties and bills leave open, each question by itself. */
export function dueQuestions(open: OpenList): ColumnQuestion[] {
  const { grid, headerRow, kind, map, headings, names, rows } = open;
  const nameAt = map[IMPORT_FIELDS[kind][0].key]!;
  const list: DueList = { ...open, nameAt, unread: unreadAmounts(open, nameAt) };
  const others = list.unread.filter((column) => mayBeDues(list, column));
  const owed = map[SUMMED[kind][0]];
  if (owed === undefined) return (map.debit ?? map.credit) === undefined ? whatIsOwed(list, others) : [];

  // Where the names stand there again too, it is another part of the list.
  const isBeside = names.indexOf(names[nameAt]) !== names.lastIndexOf(names[nameAt]);
  const alike = isBeside ? [] : calledAlike(grid, headerRow, owed).filter((column) => holdsAmounts(rows, column));
  if (alike.length > 0) return whatIsOwed(list, [owed, ...alike]);
  if (isCount(list, owed)) return whatIsOwed(list, [owed, ...others]);

  // What is open of a bill is unpaid, and not what the year began with.
  const isOpenBill = kind === "bills" || (names.includes("due date") && isWhatIsLeft(names[owed]));
  const isOld = !isOpenBill && mayHaveChanged(headings[owed] ?? "", kind);
  // "Old Balance, New Bill, Paid, Total": only the user knows which of them is all of it.
  const isOneOfSeveral = others.length > 0 && (isOld || isChangedBehind(list, owed, others));
  const questions = isOneOfSeveral ? whatIsOwed(list, [owed, ...others]) : [];
  return questions.length > 0 ? questions : whatCameBack(list, owed);
}

const dueIn = (cells: Cells, column: number) => parseDue(cells[column] ?? "").n ?? 0;
const isBack = (name: string) => CAME_BACK.test(inKnownWords(name));

function holdsAmounts(rows: Grid, column: number): boolean {
  const filled = rows.flatMap((cells) => (["", "-"].includes(cells[column] ?? "") ? [] : [cells[column]]));
  const figures = filled.flatMap((text) => (isPhone(text) ? [] : (parseDue(text).n ?? [])));
  // Smaller ones count something, as the open bills of each.
  return figures.some((figure) => Math.abs(figure) >= 10) && 2 * figures.length > filled.length;
}

function unreadAmounts({ map, names, rows }: OpenList, nameAt: number): number[] {
  const read = new Set(Object.values(map));
  // What stands before the names is mostly a number of theirs.
  const mayBeMoney = (column: number) => column > nameAt || /^(?:amount|amt|rs|rupees|total)\b/.test(names[column]);
  return [...names.keys()].filter((column) => mayBeMoney(column) && !read.has(column) && holdsAmounts(rows, column));
}

/** Whether a column of amounts can have what is owed today. */
function mayBeDues({ headings, names, rows, called, nameAt }: DueList, column: number): boolean {
  const name = names[column];
  const isNamedOtherwise = [NO_PART, NO_DUES, COUNTED, ADVANCE].some((no) => no.test(inKnownWords(name)));
  if (isBack(name) || (isNamedOtherwise && !isAge(name)) || called(column).includes("%")) return false;
  // Of several months or days side by side, only the last can have it.
  const isDated = (at: number) => monthCalled(names[at] ?? "") > 0 || parseDate(headings[at] ?? "") !== undefined;
  // "1", "2" to "31" are the days of a month, with what was taken on each.
  const isDayOfMonth = [-1, 1].some((step) => Number(names[column + step] || NaN) === Number(name || NaN) + step);
  return !(isDated(column) && isDated(column + 1)) && !isDayOfMonth && !runningSumOf(rows, column, nameAt);
}

/** "Sittings, Done, Balance": nobody has more left than he bought. */
const isCount = ({ names, rows }: DueList, due: number) =>
  rows.some((cells) => dueIn(cells, due)) &&
  names.some((name, column) => COUNTED.test(name) && rows.every((cells) => dueIn(cells, due) <= dueIn(cells, column)));

/** "Due, Late Fee, Total" or "Due, Return, Net": a column behind the dues is what another one makes of them. */
function isChangedBehind({ names, rows, unread }: DueList, due: number, others: readonly number[]): boolean {
  const comesOut = (sum: number, part: number, sign: number) =>
    // Nearly always the first row tells that it does not.
    rows.every((cells) => Math.abs(dueIn(cells, sum) - dueIn(cells, due) - sign * dueIn(cells, part)) < 0.005) &&
    rows.some((cells) => [sum, due, part].every((column) => dueIn(cells, column) > 0));
  const isMade = (sum: number, part: number) =>
    // What is due and what was paid make the bill, and what is due of each month makes the dues.
    (!isBack(names[part]) && comesOut(sum, part, 1)) ||
    (due < part && part < sum && !isPeriod(names[sum]) && comesOut(sum, part, -1));
  return others.some((sum) => sum > due && unread.some((part) => part !== sum && isMade(sum, part)));
}

/** Which of these columns has the dues. */
function whatIsOwed(list: DueList, columns: readonly number[]): ColumnQuestion[] {
  const { grid, headerRow, kind, map, names, rows, called, nameAt } = list;
  const isRegister = aboveHeading(grid, headerRow).some((cells) => cells.some((text) => REGISTER.test(text)));
  if (isRegister || columns.length === 0) return [];
  const [key] = SUMMED[kind];
  // Suppliers may stand beside the customers, each list with its own names.
  const namesFor = (column: number) =>
    names[nameAt] && column > nameAt ? names.lastIndexOf(names[nameAt], column) : nameAt;
  const answers = columns.map((column) => ({
    label: called(column),
    map: withSide({ ...withPicked(map, key, column), [IMPORT_FIELDS[kind][0].key]: namesFor(column) }, names, rows),
  }));
  const label = `Which column is what ${WHO[kind as keyof typeof WHO]} today?`;
  return [{ label, answers: [...answers, { label: "None of these", map: withPicked(map, key) }] }];
}

/** "Jama" behind "Baaki" may have come in since, unless what was owed before stands there too. */
function whatCameBack({ kind, map, names, rows, called, unread }: DueList, owed: number): ColumnQuestion[] {
  const back = unread.find((column) => ADVANCE.test(names[column]) || (column > owed && isBack(names[column])));
  // All is off what is called net.
  if (back === undefined || /\bnet\b/.test(names[owed])) return [];
  // What goes back to a supplier has a debit note.
  const isOff = (name: string) => isTakenOff(name) || (kind === "suppliers" && /\bdebit notes?\b/.test(name));
  const isMadeOf = (columns: readonly number[]) =>
    rows.every((cells) => {
      const left = sumOf(columns, (column) => dueIn(cells, column) * (isOff(names[column]) ? -1 : 1));
      return Math.abs(left - dueIn(cells, owed)) < 0.005;
    });
  const parts = unread.filter((column) => column <= Math.max(owed, back));
  if (isMadeOf(parts) || [...names.keys()].some((whole) => isMadeOf([whole, back]))) return [];
  const answers = [
    { label: `Yes, take ${called(back)} off`, map: withBoth(map, back, kind) },
    { label: `No, ${called(owed)} is what is left now`, map },
  ];
  return [{ label: `Is ${called(back)} still to be taken off ${called(owed)}?`, answers }];
}
