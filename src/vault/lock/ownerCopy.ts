import type { Fields } from "../journal/journalOps";
import { type HeldKeys, type Safe, holdKeyPair, journalKeys } from "../safe";

/**
 * Opens the owner's copy of a business with the secret that the keys hold, and puts back what its last save missed.
 * Throws when the secret does not open it; then the keys are as they were.
 */
export async function openOwnerCopy(safe: Safe, keys: HeldKeys, bizId: string): Promise<Fields> {
  const opened = await safe.records.openOwner(bizId, keys.secret);
  keys.business.delete(bizId);
  if (opened.keyPair) holdKeyPair(keys, bizId, opened.keyPair);
  const watermark = safe.records.readHead(bizId)?.jw?.owner;
  return safe.journal.replay(bizId, journalKeys(keys, bizId), opened.document, watermark);
}
