import { byText } from "@/base/lists";
import type { AuditEntry } from "../records/activity";

const LONGEST_LOG = 1000;

type Line = Pick<AuditEntry, "id" | "timestamp">;
const byTime = (a: Line, b: Line) => byText(b.timestamp ?? "", a.timestamp ?? "") || byText(b.id, a.id);

/**
 * The newest lines of the activity log, as many as a device keeps, besides those that are about to be `added`. It goes by
 * their times: whoever writes past the program could put a line in any place of the list.
 */
export function newestLines<T extends Line>(log: T[], added = 0): T[] {
  const most = LONGEST_LOG - added;
  if (log.length <= most) return log;
  const newest = new Set(log.toSorted(byTime).slice(0, most));
  return log.filter((line) => newest.has(line));
}
