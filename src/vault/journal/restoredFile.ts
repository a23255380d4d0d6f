import type { Fields, JournalOp } from "./journalOps";

const RESTORED = "restored file";

/** Among the deleted records, what tells the other devices that a backup file has replaced the business. */
export const restoredNote = (): Fields => ({ id: RESTORED, at: Date.now() });

export const isRestoredNote = ({ id }: Fields) => id === RESTORED;

/** Whether one of these entries put a backup file in place of the business. */
export const haveRestored = (entries: { ops: JournalOp[] }[]) =>
  entries.some(({ ops }) => ops.some(({ k, id, d }) => k === "deletedRecords" && id === RESTORED && !d));
