import { todayISO } from "@/base/dates";
import { reportInput, type ReportInput } from "@/documents/xlsx/reportInput";
import type { BusinessDocument } from "@/store/records/document";
import { withoutCancelled } from "@/store/jewellery/cancelled";
import { profitReport } from "@/store/sales/profitReport";
import { backupOf } from "@/store/session/backupFile";

/** Records that are written out in one go. */
const PORTION = 200;

const indented = (value: unknown) => JSON.stringify(value, null, 2).replaceAll("\n", "\n    ");

/**
 * Writes the backup file step by step, to the letter as `exportPlain` does. As one text, that of a large shop would hold
 * the page up for seconds, or be too long for one.
 */
export function* backupFile(document: BusinessDocument): Generator<void, File> {
  const { data, ...head } = backupOf(document);
  const parts: BlobPart[] = [JSON.stringify(head, null, 2).slice(0, -"\n}".length), ',\n  "data": {'];
  for (const [at, [key, value]] of Object.entries(data).entries()) {
    parts.push(`${at > 0 ? "," : ""}\n    "${key}": `);
    if (!Array.isArray(value) || value.length === 0) {
      parts.push(indented(value));
      continue;
    }
    for (let from = 0; from < value.length; from += PORTION) {
      const records = indented(value.slice(from, from + PORTION)).slice(1, -"\n    ]".length);
      parts.push(new Blob([from > 0 ? "," : "[", records]));
      yield;
    }
    parts.push("\n    ]");
  }
  parts.push("\n  }\n}");
  return new File(parts, `ravelkit-backup-${head.exportedAt.slice(0, 10)}.json`, { type: "application/json" });
}

/** The whole business as a report, from its first record to today. */
export function allTimeReport(document: BusinessDocument): ReportInput {
  const { sales, expenses, invoices, creditNotes, jewellerySales } = withoutCancelled(document);
  let [start, end] = [todayISO(), todayISO()];
  for (const { date } of [sales, expenses, invoices, creditNotes, jewellerySales].flat()) {
    if (date < start) start = date;
    if (date > end) end = date;
  }
  return reportInput(profitReport(document, { start, end, label: "All time" }, true), document);
}
