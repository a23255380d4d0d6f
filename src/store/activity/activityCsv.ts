/*
 * Turns entries of the activity log into CSV text and hands it to the platform's file download.
 * One table of titles and cell readers gives both the header row and the data rows, so the two
 * can't fall out of step. Rows keep the order of the entries passed in; nothing is filtered or
 * sorted here.
 */
import { APP_NAME } from "@/base/config";
import { toCSV } from "@/base/csv";
import type { Files } from "@/platform/device";
import type { AuditEntry } from "../records/activity";
import { formatAuditTimestamp } from "./timestamp";

const COLUMNS: readonly [string, (entry: AuditEntry) => string | undefined][] = [
  ["Timestamp (UTC)", (entry) => entry.timestamp],
  ["Local Date & Time", (entry) => formatAuditTimestamp(entry.timestamp).formatted],
  ["Event ID", (entry) => entry.id],
  ["Actor Type", (entry) => entry.actorType],
  ["Actor Name", (entry) => entry.actorName],
  ["Actor ID", (entry) => entry.actorId],
  ["Module", (entry) => entry.module],
  ["Action", (entry) => entry.action],
  ["Entity Type", (entry) => entry.entityType],
  ["Entity ID", (entry) => entry.entityId],
  ["Outcome", (entry) => entry.outcome],
  ["Summary", (entry) => entry.summary],
  ["Reason", (entry) => entry.reason],
  ["Source", (entry) => entry.source],
  ["Correlation ID", (entry) => entry.correlationId],
  ["Diff Summary", diffInWords],
];

/** Saves entries of the activity log as a spreadsheet file. */
export function downloadAuditLogsCSV(
  files: Pick<Files, "download">,
  entries: readonly AuditEntry[],
  name = APP_NAME,
  prefix = "audit-log",
): void {
  const rows = entries.map((entry) => COLUMNS.map(([, cell]) => cell(entry)));
  // This is the UTC day, like the first column: at 02:00 in India the name still bears the date of
  // the day before.
  const day = new Date().toISOString().slice(0, 10);
  files.download(
    `${prefix}-${name.replace(/\s+/g, "-").toLowerCase()}-${day}.csv`,
    toCSV([COLUMNS.map(([title]) => title), ...rows]),
    "text/csv;charset=utf-8;",
  );
}

function diffInWords({ diff = {} }: AuditEntry): string {
  return Object.entries(diff)
    .map(([field, change]) =>
      typeof change === "string" ? `${field}: ${change}` : `${field}: ${asCell(change.old)} -> ${asCell(change.new)}`,
    )
    .join("; ");
}

/**
 * JSON.stringify returns undefined for undefined, which becomes an empty text, while null is
 * written out: a price going from null to 5 reads "price: null -> 5".
 */
const asCell = (value: unknown) => (typeof value === "string" ? value : (JSON.stringify(value) ?? ""));
