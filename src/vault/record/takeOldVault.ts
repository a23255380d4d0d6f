import { sha256hex } from "../cipher/keys";
import type { Fields } from "../journal/journalOps";
import type { Safe } from "../safe";
import { listEntry } from "./saving";
import { OLD_META_KEY, OLD_VAULT_KEY, vaultKey } from "./vaultRecord";

/** Once the id of every such business, of which a server takes only one. */
const FORMER_ID = "biz_migrated";

/** Its own id, which is the same again after a power cut. */
async function idOf({ records }: Safe, salt: string): Promise<string> {
  await records.load(salt, true);
  return records.readHead(FORMER_ID) ? FORMER_ID : `biz_${(await sha256hex(salt)).slice(0, 16)}`;
}

/**
 * Takes over the single business of the first releases. The record comes first, the list second, and the old texts go
 * last: after a power cut at any moment the next start finds either the old business or the new one.
 */
export async function takeOldVault(safe: Safe, { salt, record }: { salt: string; record: Fields }): Promise<void> {
  const { storage } = safe.platform;
  const id = await idOf(safe, salt);
  const key = vaultKey(id);
  const text = JSON.stringify({ ...record, salt });
  const moved = await safe.records.load(salt, true, { [key]: text });
  if (!moved.includes(key) && storage.set(key, text) !== "ok") return;
  if (!safe.writeMeta({ salt, activeId: id, businesses: [listEntry(id, "")] })) return;
  await safe.marks.stored();
  storage.remove(OLD_META_KEY);
  storage.remove(OLD_VAULT_KEY);
}
