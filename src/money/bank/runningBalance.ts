import { roundPaise } from "@/base/money";
import type { Reading, StatementRow } from "./readRows";

/** A way in which the balance of a statement runs. */
export interface Run {
  /** The transactions. Each has the side that the file names, else that of the balance; 0 where nothing tells it. */
  amounts: ReadonlyMap<StatementRow, number>;
  /** What has no balance, though that runs without it: somebody's own notes. */
  leftOut: readonly StatementRow[];
}

/**
 * Follows the balance from the oldest row to the newest. Gives all ways in which it runs as well: without a sign, it may be
 * what is owed. Where there are none, `broken` is the first row whose balance is not the last one plus the lines since then.
 */
export function followBalance(reading: Reading): { runs: Run[]; broken?: StatementRow } {
  const { rows, isSided, hasSignedBalance } = reading;
  const [first, last] = [rows[0].date, rows.at(-1)!.date];
  const ways = [rows, rows.toReversed()].flatMap((inTime, isTurned) => {
    const isLikely = first === last || isTurned === Number(first > last);
    return (hasSignedBalance ? [1] : [1, -1]).map((sign) => {
      const run = follow(inTime, isSided, sign);
      return { ...run, score: run.steps + (isLikely ? 0.5 : 0) };
    });
  });
  const best = Math.max(...ways.map(({ score }) => score));
  const runs = ways.filter(({ score }) => score === best);
  const whole = runs.filter(({ broken, steps }) => !broken && steps > 0);
  return whole.length > 0 ? { runs: whole } : { runs: [], broken: runs[0].broken };
}

function follow(rows: readonly StatementRow[], isSided: boolean, sign: number) {
  const amounts = new Map<StatementRow, number>();
  const leftOut: StatementRow[] = [];
  /** How many balances follow from the last ones. */
  let steps = 0;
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
    if (counted && move !== 0) steps++;
    if (!counted && hasLines) broken ??= row;
    keep(counted ?? lines, move || 0);
    if (counted?.length === 1) leftOut.push(...since);
    held = balance;
    hasLines = true;
    since = [];
  }
  leftOut.push(...since);
  return { amounts, leftOut, broken, steps };
}

/** Whether these lines moved the balance by so much. Without sides, only one can prove it. */
const isMove = (lines: readonly StatementRow[], move: number, isSided: boolean) =>
  isSided
    ? roundPaise(lines.reduce((sum, { amount }) => sum + amount, 0)) === move
    : lines.length === 1 && Math.abs(lines[0].amount) === Math.abs(move);
