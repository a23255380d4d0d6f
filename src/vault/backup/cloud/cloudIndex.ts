import type { BusinessListEntry } from "@/store/session/sessionFields";
import { restDeleteBiz, restPutIndex } from "../../account/api";
import { restGetIndex } from "../../shared/accountIndex";
import { belongsTo, forgetAccount, rememberedAccount } from "../../account/remembered";
import { UNNAMED } from "../../record/saving";
import { readTrash } from "../../record/trash";
import type { Safe } from "../../safe";

type Entries = BusinessListEntry[];

export const living = (index: Entries): Entries => index.filter((entry) => entry?.id && !entry.deletedAt);

/** Another device has written it as live after this one deleted it. */
const isRevived = ({ id, deletedAt = "" }: BusinessListEntry, index: Entries) =>
  living(index).some((entry) => entry.id === id && entry.updatedAt > deletedAt);

// Before its first upload, a business without a name is the placeholder of a new device.
const isAccounts = ({ platform: { storage } }: Safe, uid: string, { id, name }: BusinessListEntry) =>
  belongsTo(storage, id, uid) && (name !== UNNAMED || rememberedAccount(storage, id) !== null);

/** The businesses that this device puts into the account's index. */
export const listedHere = (safe: Safe, uid: string): Entries =>
  safe
    .get()
    .businesses.filter(
      (entry) => isAccounts(safe, uid, entry) && !entry.found && safe.records.readHead(entry.id)?.owner,
    );

/** The account's index with this device's businesses and deletions. What it knows nothing of stays as it is. */
function cloudIndexEntries(safe: Safe, uid: string, index: Entries): Entries {
  const { storage } = safe.platform;
  const { businesses } = safe.get();
  const isOurs = (entry: BusinessListEntry) => isAccounts(safe, uid, entry);
  const now = new Date().toISOString();
  const listed = listedHere(safe, uid).map(({ id, name }) => ({ id, name, updatedAt: now }));
  const deleted = readTrash(storage)
    .filter((entry) => isOurs(entry) && !businesses.some(({ id }) => id === entry.id) && !isRevived(entry, index))
    .map(({ id, name, updatedAt, deletedAt }) => ({ id, name, updatedAt: deletedAt ?? updatedAt, deletedAt }));
  const ours: Entries = [...listed, ...deleted];
  return [...ours, ...index.filter((entry) => !ours.some(({ id }) => id === entry.id))];
}

const gistOf = (entries: Entries) =>
  JSON.stringify(entries.map(({ id, name, deletedAt }) => JSON.stringify([id, name, Boolean(deletedAt)])).toSorted());

/** Sends the index after a copy, or when an id, a name or a deletion differs from the one just read. */
export async function sendIndex(safe: Safe, uid: string, index: Entries, afterCopy = false): Promise<void> {
  const entries = cloudIndexEntries(safe, uid, index);
  if (safe.platform.signIn.currentUser()?.uid !== uid) return;
  if (afterCopy || gistOf(entries) !== gistOf(index)) await restPutIndex(safe.platform, entries);
}

/** Deletes the copies of businesses that have lain in the trash long enough; answers the ids that may leave it. */
export async function purgeCopies(safe: Safe, uid: string, due: Entries): Promise<string[]> {
  const { platform } = safe;
  const index = await restGetIndex(platform);
  const gone: string[] = [];
  const revived = due.filter((entry) => isRevived(entry, index)).map(({ id }) => id);
  for (const { id } of due) {
    if (revived.includes(id) || safe.get().cloudOff || !belongsTo(platform.storage, id, uid)) continue;
    await restDeleteBiz(platform, id).then(
      () => gone.push(id),
      () => undefined,
    );
  }
  if (gone.length > 0) {
    const left = (await restGetIndex(platform)).filter(({ id }) => !gone.includes(id));
    if (!safe.get().cloudOff) await restPutIndex(platform, left);
  }
  for (const id of gone) forgetAccount(platform.storage, id);
  return [...gone, ...revived];
}
