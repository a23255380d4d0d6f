import { persistedDocument } from "@/store/records/document";
import type { Fields } from "../../journal/journalOps";
import { type Safe, openedDocument } from "../../safe";
import { isLive } from "../../sync/syncMarks";
import { backupParts } from "./backupParts";
import { importedDocument, isDocument } from "./importedDocument";
import { isVaultRecord, openRecord } from "./openRecord";
import { NOT_A_BACKUP, Refusal, UNREADABLE, WRONG_SECRET } from "./refusals";

const QUESTION = "Import will REPLACE current data. Continue?";
const EVERYWHERE = " This also replaces the data on your other devices.";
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
  const parts = await backupParts(file);
  const isSealed = isVaultRecord(parts);
  const data = isSealed ? await openRecord(safe, parts, secret) : parts.document("data");
  if (isSealed && !data) return null;
  if (!data || (!isSealed && parts.fields.app !== "ravelkit") || !isDocument(data)) throw new Refusal(NOT_A_BACKUP);
  return data;
}

/** In one run, which the journal takes as one change: all of it, or nothing. */
function replaceBusiness({ get, set }: Safe, data: Fields) {
  const before = get();
  try {
    set(importedDocument(data, before));
    before.migrateLegacyTeachers();
    before.importSaleBuyers();
  } catch (error) {
    set(openedDocument(persistedDocument(before)));
    throw error;
  }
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
    if (safe.keys !== keys || get().activeBizId !== bizId) return { ok: false, error: CLOSED };
    if (!platform.page.confirm(QUESTION + (isLive(platform.storage, bizId) ? EVERYWHERE : ""))) return { ok: false };
    replaceBusiness(safe, data);
  } catch (error) {
    return { ok: false, error: error instanceof Refusal ? error.message : UNREADABLE };
  }
  onReplaced?.();
  // Other devices hear of it through the journal alone, so that comes first.
  safe.cancelSave();
  await safe.journal.journalIdle();
  return (await get().flushSave()) ? { ok: true } : { ok: false, error: NOT_SAVED };
}
