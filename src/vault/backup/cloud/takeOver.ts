import { afterMerge } from "@/store/afterMerge";
import { persistedDocument } from "@/store/records/document";
import { duplicateNumbers } from "@/store/sales/numbering";
import type { SyncNote } from "@/store/session/sessionFields";
import type { CloudCopy } from "../../account/api";
import { crossingsIn } from "../../journal/crossings";
import type { Fields } from "../../journal/journalOps";
import { SYNC_NOTE_LABELS, newRecordCounts } from "../../journal/merge3";
import { mergeDocuments } from "../../journal/mergeDocuments";
import type { Difference } from "../../keeper/reconcile";
import { type Safe, openedDocument } from "../../safe";
import { rebuildStaffLoginIndex } from "../../shared/staffLoginIndex";
import { isLiveIn } from "../../shared/syncMarks";
import { type Copies, documentOf } from "./copies";
import { type Push, isOpen } from "./push";
import type { SyncBase } from "./syncBase";

/** A download, and what it makes of the document that this device had when it came. */
interface Arrival {
  copy: CloudCopy;
  local: Fields;
  difference: Difference;
  /** Tell the user what the other device did. */
  isMerge: boolean;
}

function changed(local: Fields, { fields }: Difference): Fields {
  const document = { ...local };
  for (const [name, field] of Object.entries(fields))
    document[name] =
      "list" in field
        ? field.list.map((entry) => (typeof entry === "number" ? (local[name] as Fields[])[entry] : entry))
        : field.value;
  return document;
}

function mergeNote(before: Fields, after: Fields): SyncNote | null {
  const counts = newRecordCounts(before, after, Object.keys(SYNC_NOTE_LABELS));
  const parts = Object.entries(counts).map(([list, count]) => `${count} ${SYNC_NOTE_LABELS[list]}`);
  const dupes = duplicateNumbers(openedDocument(after));
  const warnings = crossingsIn(before, after);
  if (parts.length + dupes.length + warnings.length === 0) return null;
  const text = parts.length > 0 ? `From your other device: ${parts.join(", ")}.` : "Synced with your other device.";
  return { text: [text, ...warnings].join("\n"), dupes };
}

/** Puts a download into the open business, and makes it the base. False when its session is over. */
export async function takeOver(safe: Safe, copies: Copies, push: Push, base: SyncBase, arrival: Arrival) {
  const { copy, local, difference, isMerge } = arrival;
  const { storage } = safe.platform;
  const arrived = { blob: documentOf(copy), at: copy.updatedAt };
  if (Object.keys(difference.fields).length > 0) {
    await copies.writeBase(push, { ...base, arriving: { ...arrived, brings: difference.brings } });
    // Live sync would hand the other device's work on as ours.
    if (!isOpen(safe, push) || isLiveIn(storage, push.bizId, push.uid)) return false;
    const before = safe.get();
    const current = persistedDocument(before) as Fields;
    const wanted = changed(local, difference);
    const isUntouched = Object.keys(current).every((name) => current[name] === local[name]);
    const result = isUntouched ? wanted : mergeDocuments(local, current, wanted);
    const syncNote = isMerge && mergeNote(current, result);
    safe.set({ ...openedDocument(result), ...(syncNote && { syncNote }) });
    rebuildStaffLoginIndex(storage, push.bizId, safe.get().staff);
    afterMerge(safe, before);
    if (!(await safe.saveNow())) return false;
  }
  await copies.writeBase(push, { ...arrived, syncedAt: isMerge ? base.syncedAt : new Date().toISOString() });
  return true;
}
