import { isFields } from "../../journal/journalOps";
import { askForSnapshot } from "../../record/pulledRecord";
import type { Safe } from "../../safe";

/**
 * Puts a record from the bucket in place of this device's, within a turn of its own. From then on the business that the
 * page still shows is written nowhere: the program has to start again. False when nothing was changed.
 */
export async function adoptRecord(safe: Safe, bizId: string, record: unknown): Promise<boolean> {
  if (!isFields(record) || typeof record.salt !== "string" || !isFields(record.owner) || !safe.mayWrite(bizId))
    return false;
  // Its watermarks count the journal of another device.
  const { jw: _, ...rest } = record;
  await safe.journal.journalIdle();
  safe.replaced.add(bizId);
  const outcome = await askForSnapshot(safe, bizId)
    .then(() => safe.records.replace(bizId, JSON.stringify(rest)))
    .catch(() => "refused");
  if (outcome !== "ok") safe.replaced.delete(bizId);
  return outcome === "ok";
}
