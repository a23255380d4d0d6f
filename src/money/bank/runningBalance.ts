import { roundPaise } from "@/base/money";
import type { StatementRow } from "./readRows";

/** What the balance of a statement tells of its rows. */
export interface Run {
  /** The transactions. Each has the side that the file names, else that of the balance; 0 where nothing tells it. */
  amounts: ReadonlyMap<StatementRow, number>;
  /** What has no balance, though that runs without it: somebody's own notes. */
  leftOut: readonly StatementRow[];
  /** The first row whose balance is not the last one plus the lines since then. */
  broken?: StatementRow;
  /** How many balances follow from the last ones. */
  score: number;
}

/**
 * Follows the balance from the oldest row to the newest. Gives all ways in which it runs as well: without a sign, it may be
 * what is owed.
 */
export function followBalance(rows: readonly StatementRow[], isSided: boolean, isSigned: boolean): Run[] {
  const isNewestFirst = rows[0].date > rows.at(-1)!.date;
  const isOfOneDay = rows[0].date === rows.at(-1)!.date;
  const runs = [false, true].flatMap((isTurned) => {
    const inTime = isTurned ? rows.toReversed() : rows;
    const lead = isOfOneDay || isTurned === isNewestFirst ? 0.5 : 0;
    return (isSigned ? [1] : [1, -1]).map((sign) => {
      const run = follow(inTime, isSided, sign);
      return { ...run, score: run.score + lead };
    });
  });
  const best = Math.max(...runs.map(({ score }) => score));
  return runs.filter(({ score }) => score === best);
}

function follow(rows: readonly StatementRow[], isSided: boolean, sign: number): Run {
  const amounts = new Map<StatementRow, number>();
  const leftOut: StatementRow[] = [];
  let score = 0;
  let broken: StatementRow | undefined;
  let held: number | undefined;
  let hasLines = false;
  let start: StatementRow | undefined;
  let since: StatementRow[] = [];
  const keep = (lines: readonly StatementRow[], move = 0) =>
    lines.forEach((row) => amounts.set(row, isSided ? row.amount : move));

  for (const row of rows) {
    if (row.balance === undefined) {
      if (row.isDated) since.push(row);
      continue;
    }
    const balance = sign * row.balance;
    const move = held === undefined ? Number.NaN : roundPaise(balance - held);
    const lines = [...since, row];
    const counted = [lines, [row]].find((some) => isMove(some, move, isSided));
    if (!row.isDated && !(counted && row.amount)) {
      // Before the first line may stand what the account held, or a line below its day.
      if (!hasLines) [held, start] = [balance, row];
      continue;
    }
    if (counted && start?.date) keep([start]);
    start = undefined;
    if (counted && move !== 0) score++;
    if (!counted && hasLines) broken ??= row;
    keep(counted ?? lines, move || 0);
    if (counted?.length === 1) leftOut.push(...since);
    held = balance;
    hasLines = true;
    since = [];
  }
  leftOut.push(...since);
  return { amounts, leftOut, broken, score };
}

/** Whether these lines moved the balance by so much. Without sides, only one can prove it. */
const isMove = (lines: readonly StatementRow[], move: number, isSided: boolean) =>
  isSided
    ? roundPaise(lines.reduce((sum, { amount }) => sum + amount, 0)) === move
    : lines.length === 1 && Math.abs(lines[0].amount) === Math.abs(move);
