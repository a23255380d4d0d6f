import type { Saving } from "../record/saving";
import { type Safe, journalKeys } from "../safe";

export interface StoredActions {
  /** Answers when all changes so far are on the disk, in the journal or else by a save; false when neither took them. */
  whenStored(): Promise<boolean>;
}

export const storedActions = (safe: Safe, saving: Saving): StoredActions => ({
  async whenStored() {
    const { keys } = safe;
    const bizId = safe.get().activeBizId;
    if (!keys || !bizId) return false;
    // An entry is of use only beside a stored record that holds its keys.
    const hasJournal = journalKeys(keys, bizId) !== null && !keys.unsaved.has(bizId);
    if (hasJournal && (await safe.journal.retryFailed(bizId))) return safe.mayWrite(bizId);
    // A save writes the business that is open when its turn comes.
    return (await saving.saveNow()) && safe.get().activeBizId === bizId;
  },
});
