import { counted } from "@/base/counted";
import type { AuditEntry } from "@/store/records/activity";
import type { BusinessDocument } from "@/store/records/document";
import { keptOfImport } from "@/store/stock/importUndo";

/** What to tell before an import is undone, when not all that it added can go. Else empty. */
export function keptByUndo({ undo }: AuditEntry, books: BusinessDocument): string {
  const kept = undo?.importData ? keptOfImport(undo.importData, books).size : 0;
  return kept
    ? `Kept, because it was used since: ${counted(kept, "item, party or bill", "items, parties or bills")}.`
    : "";
}
