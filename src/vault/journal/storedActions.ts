import type { Saving } from "../record/saving";
import { type Safe, journalKeys } from "../safe";

export interface StoredActions {
  /** Answers when all changes so far are on the disk, in the journal or else by a save; false when neither took them. */
  whenStored(): Promise<boolean>;
}

/** Whether the journal has all changes so far of the open business. */
export async function isJournalled({ keys, get, journal }: Safe): Promise<boolean> {
  const bizId = get().activeBizId;
  // An entry is of use only beside a stored record that holds its keys.
  if (!keys || !bizId || !journalKeys(keys, bizId) || keys.unsaved.has(bizId)) return false;
  return journal.retryFailed(bizId);
}

export const storedActions = (safe: Safe, saving: Saving): StoredActions => ({
  async whenStored() {
    const bizId = safe.get().activeBizId;
    if (!safe.keys || !bizId) return false;
    if (await isJournalled(safe)) return safe.mayWrite(bizId);
    // A save writes the business that is open when its turn comes.
    return (await saving.saveNow()) && safe.get().activeBizId === bizId;
  },
});
