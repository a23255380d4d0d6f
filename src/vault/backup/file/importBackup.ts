import { inSlices } from "@/platform/inSlices";
import { persistedDocument } from "@/store/records/document";
import type { Fields } from "../../journal/journalOps";
import { businessName } from "../../record/saving";
import { type HeldKeys, type Safe, journalKeys, openedDocument } from "../../safe";
import { askToReplace } from "../../shared/askToReplace";
import { isLive } from "../../shared/syncMarks";
import { backupParts } from "./backupParts";
import { announced, importedDocument, isOfSameBusiness, keepingAlike, numberedOn } from "./importedDocument";
import { isVaultRecord, openRecord } from "./openRecord";
import { NOT_A_BACKUP, Refusal, UNREADABLE, WRONG_SECRET } from "./refusals";
import { checkingDocument } from "./soundRecords";

const QUESTION = "Import will REPLACE current data. Continue?";
const CLOSED = "The business was closed meanwhile. Nothing was imported.";
const NOT_SAVED =
  "The import is not saved: this device could not store it. Keep the file, make room and import it again.";

export interface ImportOptions {
  /** For a folder backup that the owner's present secret does not open. */
  secret?: string;
  /** The business is replaced, and about to be saved. */
  onReplaced?: () => void;
}

/** Without an error, the owner said no or has to be asked for the backup's secret. */
export type Imported = { ok: true } | { ok: false; error?: string; needsSecret?: true };

/** The business in a file of either kind; null when the secret does not open it. */
async function readBackup(safe: Safe, file: Blob, secret: string): Promise<Fields | null> {
  const parts = await backupParts(file, safe.records);
  const isSealed = isVaultRecord(parts);
  const data = isSealed ? await openRecord(safe, parts, secret) : await parts.document("data");
  if (isSealed && !data) return null;
  if (!data || (!isSealed && parts.fields.app !== "ravelkit")) throw new Refusal(NOT_A_BACKUP);
  // A stored business comes as the device has opened it all along. Refused for one record, all its bills would be lost.
  if (!isSealed) await inSlices(checkingDocument(data));
  return inSlices(keepingAlike(data, safe.get()));
}

/** In one run, which the journal takes as one change: all of it, or nothing. */
function replaceBusiness({ get, set }: Safe, data: Fields, isShared: boolean) {
  const before = get();
  try {
    const replaced = importedDocument(data, before);
    const imported = isShared ? announced(replaced) : replaced;
    set(isShared || isOfSameBusiness(data, before) ? numberedOn(imported, before) : imported);
    before.mendBooks();
  } catch (error) {
    set(openedDocument(persistedDocument(before)));
    throw error;
  }
}

/** Whether another device may come to build on this business. It would hear of the import through the journal alone. */
async function mayReachOthers({ get, platform, bases }: Safe, bizId: string): Promise<boolean> {
  const agreedAt = await bases.agreedAt(bizId);
  return agreedAt !== null || isLive(platform.storage, bizId) || (get().user !== null && !get().cloudOff);
}

/** The journal comes first, and no save may overtake it. Meanwhile the keeper gets ready for the one that follows. */
async function replaceShared(safe: Safe, keys: HeldKeys, bizId: string, replace: () => void): Promise<boolean> {
  const isWritten = await safe.inTurn(async () => {
    replace();
    const staff = journalKeys(keys, bizId);
    const document = persistedDocument(safe.get()) as Fields;
    const prepared = staff?.ownerOnlyKey && safe.records.prepare(document, keys, staff).catch(() => undefined);
    const [isWritten] = await Promise.all([safe.journal.retryFailed(bizId), prepared]);
    return isWritten;
  });
  return (await safe.get().flushSave()) && isWritten;
}

/** One save holds it all, and the journal would only write it twice. Until then a bill, too, is stored by a save. */
async function replaceAlone(safe: Safe, keys: HeldKeys, bizId: string, replace: () => void): Promise<boolean> {
  const { journal } = safe;
  const outdated = await safe.inTurn(async () => {
    journal.applyRemote(replace);
    keys.unsaved.add(bizId);
    return journal.journalSeq();
  });
  if (!(await safe.get().flushSave()) || keys.unsaved.has(bizId)) return false;
  // Sent to a server later, they would bring back what the import took away.
  await journal.queued(() => journal.store.removeUpTo(bizId, outdated)).catch(() => undefined);
  return true;
}

/** Replaces the open business by the one in a file. Ok only when that is on the disk. */
export async function importBackup(
  safe: Safe,
  file: Blob,
  { secret, onReplaced }: ImportOptions = {},
): Promise<Imported> {
  const { keys, get, platform } = safe;
  const bizId = get().activeBizId;
  if (keys?.kind !== "owner" || !bizId) return { ok: false, error: "Owner session required." };
  try {
    const data = await readBackup(safe, file, secret ?? keys.secret);
    if (!data) return { ok: false, needsSecret: true, ...(secret !== undefined && { error: WRONG_SECRET }) };
    const refuseWhenClosed = () => {
      if (safe.keys !== keys || get().activeBizId !== bizId) throw new Refusal(CLOSED);
    };
    refuseWhenClosed();
    const { business, businesses } = get();
    const theirs = businessName((data.business as { name?: string } | undefined)?.name);
    const lost = ` This file is of ${theirs}. The records of ${businessName(business.name)} would be lost.`;
    if (!askToReplace(platform, bizId, QUESTION + (businesses.length > 1 ? lost : ""))) return { ok: false };
    const shared = await mayReachOthers(safe, bizId);
    const store = shared ? replaceShared : replaceAlone;
    const isSaved = await store(safe, keys, bizId, () => {
      refuseWhenClosed();
      replaceBusiness(safe, data, shared);
      safe.cancelSave();
      onReplaced?.();
    });
    return isSaved ? { ok: true } : { ok: false, error: NOT_SAVED };
  } catch (error) {
    return { ok: false, error: error instanceof Refusal ? error.message : UNREADABLE };
  }
}
