import { byText } from "@/base/lists";
import type { AuditEntry } from "../records/activity";

const LONGEST_LOG = 1000;

type Line = Pick<AuditEntry, "id" | "timestamp">;

/**
 * The newest lines of the activity log, as many as a device keeps, besides those that are about to be `added`. It goes by
 * their times: whoever writes past the program could put a line in any place of the list. A time in the future counts as
 * long ago, else such lines would push out each new one for good.
 */
export function newestLines<T extends Line>(log: T[], added = 0): T[] {
  const most = LONGEST_LOG - added;
  if (log.length <= most) return log;
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString();
  const timeOf = ({ timestamp }: Line) => (timestamp && timestamp < tomorrow ? timestamp : "");
  const byTime = (a: Line, b: Line) => byText(timeOf(b), timeOf(a)) || byText(b.id, a.id);
  const newest = new Set(log.toSorted(byTime).slice(0, most));
  return log.filter((line) => newest.has(line));
}
