import { clockTime, todayISO } from "@/base/dates";
import { byText } from "@/base/lists";
import type { AuditEntry } from "@/store/records/activity";
import { noPhones } from "./noPhones";

/** A time of the log by the clock of the shop: "2026-07-17 14:05". */
export function localTime(timestamp: string): string {
  const time = new Date(timestamp);
  return Number.isNaN(time.getTime()) ? (timestamp ?? "").slice(0, 16) : `${todayISO(time)} ${clockTime(time)}`;
}

/** The shop's date of an entry. */
export const dayOf = ({ timestamp }: AuditEntry): string => localTime(timestamp).slice(0, 10);

export const hasFailed = ({ outcome }: AuditEntry): boolean => outcome !== "success";

/** The entries, the latest first. */
export const latestEntries = (entries: readonly AuditEntry[]): AuditEntry[] =>
  entries.toSorted((a, b) => byText(b.timestamp, a.timestamp));

/** When who did what. */
export const activityRow = ({ timestamp, actorName, summary }: AuditEntry) => ({
  at: localTime(timestamp),
  by: actorName,
  what: noPhones(summary),
});
