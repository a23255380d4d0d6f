import { membersOf, textOf } from "@/base/unknown";
import type { AuditEntry } from "@/store/records/activity";

const TEXTS = [
  "actorType",
  "actorId",
  "actorName",
  "action",
  "module",
  "entityType",
  "entityId",
  "summary",
  "source",
  "outcome",
  "failureReason",
  "correlationId",
  "reason",
  "undoneAt",
  "undoneBy",
] as const satisfies (keyof AuditEntry)[];

/** The server's entries that can be listed: those with an id and a time. Any other text that one lacks is empty. */
export function readableEntries(logs: readonly unknown[]): AuditEntry[] {
  return logs.map(membersOf).flatMap((entry) => {
    if (!textOf(entry.id) || Number.isNaN(Date.parse(textOf(entry.timestamp)))) return [];
    const texts = Object.fromEntries(TEXTS.map((field) => [field, textOf(entry[field])]));
    const changes = Object.entries(membersOf(entry.diff)).filter(([, change]) => change);
    return [{ ...entry, ...texts, diff: Object.fromEntries(changes) } as AuditEntry];
  });
}

/** Both logs as one, the newest first. An entry that both have is listed as the server has it. */
export function mergeLogs(server: readonly AuditEntry[], device: readonly AuditEntry[]): AuditEntry[] {
  // The device's order decides between entries of one moment, such as a sale and its invoice.
  const byId = new Map([...device, ...server].map((entry) => [entry.id, entry]));
  return [...byId.values()]
    .map((entry) => ({ entry, time: Date.parse(entry.timestamp) || 0 }))
    .sort((a, b) => b.time - a.time)
    .map(({ entry }) => entry);
}

/** The figures above the list. */
export function activityCounts(entries: readonly AuditEntry[]) {
  return {
    total: entries.length,
    actors: new Set(entries.map((entry) => entry.actorId || entry.actorName)).size,
    security: entries.filter((entry) => entry.module === "security").length,
    flagged: entries.filter(({ outcome }) => outcome === "failure" || outcome === "denied").length,
  };
}

/** What an entry changed, field by field, in words. A field that was kept secret as a whole says so on both sides. */
export function fieldChanges({ diff = {} }: AuditEntry) {
  return Object.entries(diff).map(([field, change]) =>
    typeof change === "string"
      ? { field, before: change, after: change }
      : { field, before: inWords(change.old), after: inWords(change.new) },
  );
}

function inWords(value: unknown): string {
  if (value === undefined || value === null) return "—";
  return typeof value === "string" ? value : JSON.stringify(value);
}
