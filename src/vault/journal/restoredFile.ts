import { isRestoredNote } from "@/store/records/deletedRecords";
import { type JournalOp, isFields } from "./journalOps";
import { DELETED } from "./notesIn";

/** Whether one of these entries put a backup file in place of the business. */
export const haveRestored = (entries: { ops: JournalOp[] }[]) =>
  entries.some(({ ops }) => ops.some(({ k, v, d }) => k === DELETED && !d && isFields(v) && isRestoredNote(v)));
