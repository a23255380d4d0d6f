import { sumOf } from "@/base/lists";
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

/** What the amounts of parties and bills leave open, each question by itself. */
export function dueQuestions({
  grid,
  headerRow,
  kind,
  map,
  headings,
  names,
  rows,
  called,
}: OpenList): ColumnQuestion[] {
  const nameKey = IMPORT_FIELDS[kind][0].key;
  const nameAt = map[nameKey]!;
  const figureIn = (cells: readonly string[], column: number) => parseDue(cells[column] ?? "").n;
  const holdsFigures = (column: number) => {
    const filled = rows.filter((cells) => !["", "-"].includes(cells[column] ?? ""));
    const figures = filled.flatMap((cells) => (isPhone(cells[column]) ? [] : (figureIn(cells, column) ?? [])));
    // Smaller ones count something, as the open bills of each.
    return figures.some((figure) => Math.abs(figure) >= 10) && 2 * figures.length > filled.length;
  };
  const read = new Set(Object.values(map));
  // What stands before the names is mostly a number of theirs.
  const mayBeMoney = (column: number) => column > nameAt || /^(?:amount|amt|rs|rupees|total)\b/.test(names[column]);
  const unread = [...names.keys()].filter((column) => mayBeMoney(column) && !read.has(column) && holdsFigures(column));

  const [key] = SUMMED[kind];
  const isBack = (column: number) => CAME_BACK.test(inKnownWords(names[column]));
  // Of several months or days side by side, only the last can have what is owed today.
  const isDated = (at: number) => monthCalled(names[at] ?? "") > 0 || parseDate(headings[at] ?? "") !== undefined;
  const isFormer = (column: number) => isDated(column) && isDated(column + 1);
  // "1", "2" to "31" are the days of a month, with what was taken on each.
  const isDayOfMonth = (column: number) =>
    [-1, 1].some((step) => Number(names[column + step] || NaN) === Number(names[column] || NaN) + step);
  const mayBeDues = (column: number) =>
    !isBack(column) &&
    !isFormer(column) &&
    !isDayOfMonth(column) &&
    (isAge(names[column]) ||
      ![NO_PART, NO_DUES, COUNTED, ADVANCE].some((no) => no.test(inKnownWords(names[column])))) &&
    !called(column).includes("%") &&
    !runningSumOf(rows, column, nameAt);

  function whatIsOwed(known: readonly number[] = [], others = unread.filter(mayBeDues)): ColumnQuestion[] {
    const isRegister = aboveHeading(grid, headerRow).some((cells) => cells.some((text) => REGISTER.test(text)));
    const columns = isRegister ? [] : [...known, ...others];
    // Suppliers may stand beside the customers, each list with its own names.
    const namesFor = (column: number) =>
      names[nameAt] && column > nameAt ? names.lastIndexOf(names[nameAt], column) : nameAt;
    const answers = columns.map((column) => ({
      label: called(column),
      map: withSide({ ...withPicked(map, key, column), [nameKey]: namesFor(column) }, names, rows),
    }));
    const label = `Which column is what ${WHO[kind as keyof typeof WHO]} today?`;
    const { [key]: _, ...none } = map;
    return answers.length > 0 ? [{ label, answers: [...answers, { label: "None of these", map: none }] }] : [];
  }

  /** "Jama" behind "Baaki" may have come in since, unless what was owed before stands there too. */
  function whatCameBack(owed: number): ColumnQuestion[] {
    const back = unread.find((column) => ADVANCE.test(names[column]) || (column > owed && isBack(column)));
    // All is off what is called net.
    if (back === undefined || /\bnet\b/.test(names[owed])) return [];
    // What goes back to a supplier has a debit note.
    const isOff = (name: string) => isTakenOff(name) || (kind === "suppliers" && /\bdebit notes?\b/.test(name));
    const isMadeOf = (columns: readonly number[]) =>
      rows.every((cells) => {
        const left = sumOf(columns, (column) => (figureIn(cells, column) ?? 0) * (isOff(names[column]) ? -1 : 1));
        return Math.abs(left - (figureIn(cells, owed) ?? 0)) < 0.005;
      });
    const parts = unread.filter((column) => column <= Math.max(owed, back));
    if (isMadeOf(parts) || [...names.keys()].some((whole) => isMadeOf([whole, back]))) return [];
    const answers = [
      { label: `Yes, take ${called(back)} off`, map: withBoth(map, back, kind) },
      { label: `No, ${called(owed)} is what is left now`, map },
    ];
    return [{ label: `Is ${called(back)} still to be taken off ${called(owed)}?`, answers }];
  }

  /** "Due, Late Fee, Total" or "Due, Return, Net": a column behind the dues is what another one makes of them. */
  function isChangedBehind(due: number): boolean {
    const comesOut = (sum: number, part: number, sign: number) => {
      const figuresIn = (cells: readonly string[]) => [sum, due, part].map((column) => figureIn(cells, column) ?? 0);
      // Nearly always the first row tells that it does not.
      return (
        rows.every((cells) => {
          const [all, one, other] = figuresIn(cells);
          return Math.abs(all - one - sign * other) < 0.005;
        }) && rows.some((cells) => figuresIn(cells).every((figure) => figure > 0))
      );
    };
    const isMade = (sum: number, part: number) =>
      // What is due and what was paid make the bill, and what is due of each month makes the dues.
      (!isBack(part) && comesOut(sum, part, 1)) ||
      (due < part && part < sum && !isPeriod(names[sum]) && comesOut(sum, part, -1));
    const sums = unread.filter((column) => column > due && mayBeDues(column));
    return sums.some((sum) => unread.some((part) => part !== sum && isMade(sum, part)));
  }

  const owed = map[key];
  // Where the names stand there again too, it is another part of the list.
  const isBeside = names.indexOf(names[nameAt]) !== names.lastIndexOf(names[nameAt]);
  const alike = owed === undefined || isBeside ? [] : calledAlike(grid, headerRow, owed).filter(holdsFigures);
  if (alike.length > 0) return whatIsOwed([owed!], alike);
  /** "Sittings, Done, Balance": nobody has more left than he bought. */
  const isCount = (due: number) =>
    rows.some((cells) => figureIn(cells, due)) &&
    names.some(
      (name, column) =>
        COUNTED.test(name) && rows.every((cells) => (figureIn(cells, due) ?? 0) <= (figureIn(cells, column) ?? 0)),
    );
  if (owed !== undefined && isCount(owed)) return whatIsOwed([owed]);

  // What is open of a bill is unpaid, and not what the year began with.
  const isOpenBill = (due: number) => names.includes("due date") && isWhatIsLeft(names[due]);
  const isOld = (due: number) => kind !== "bills" && !isOpenBill(due) && mayHaveChanged(headings[due] ?? "", kind);
  // "Old Balance, New Bill, Paid, Total": only the user knows which of them is all of it.
  if (owed !== undefined && (isOld(owed) || isChangedBehind(owed))) {
    const questions = whatIsOwed([owed]).filter(({ answers }) => answers.length > 2);
    if (questions.length > 0) return questions;
  }
  if (owed !== undefined) return whatCameBack(owed);
  return (map.debit ?? map.credit) === undefined ? whatIsOwed() : [];
}
