import { changeById } from "@/base/lists";
import type { KeyValues } from "@/platform/platform";
import type { BizState } from "@/store/bizState";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import { type Safe, newKeys, openedDocument } from "../safe";
import { openOwnerCopy } from "../lock/ownerCopy";
import { isPlaceholder } from "../shared/placeholder";
import { readSmall } from "../shared/smallTexts";
import { rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import { websiteKeySlot } from "../shared/websiteKeys";
import { UNNAMED, businessName, listEntry } from "./saving";
import { readTrash } from "./trash";

/** Ids of businesses that are deleted while their records may still be there. */
const REMOVING_KEY = "ravelkit.removing";

function readRemoving(storage: KeyValues): string[] {
  const ids = readSmall(storage.get(REMOVING_KEY));
  return Array.isArray(ids) ? ids.filter((id) => typeof id === "string") : [];
}

/** The first step of deleting businesses: from here on a power cut does not bring them back. */
export function noteRemoving({ platform: { storage } }: Safe, ids: string[]): void {
  storage.set(REMOVING_KEY, JSON.stringify([...new Set([...readRemoving(storage), ...ids])]));
}

/** The last step: their records are gone, or wanted again. */
export function endRemoving({ platform: { storage } }: Safe, ids: string[]): void {
  const left = readRemoving(storage).filter((id) => !ids.includes(id));
  if (left.length > 0) storage.set(REMOVING_KEY, JSON.stringify(left));
  else storage.remove(REMOVING_KEY);
}

/** Takes a business off the list and the device, within a turn of the caller's. */
export async function removeBusiness(safe: Safe, id: string): Promise<void> {
  noteRemoving(safe, [id]);
  unlist(safe, id);
  safe.platform.storage.remove(websiteKeySlot(id));
  // The list first: a place on it without a record opens for no PIN.
  await safe.marks.stored();
  const isGone = await safe.records.remove(id);
  await safe.journal.removeBusiness(id);
  await safe.bases.remove(id);
  await safe.chats.remove(id);
  if (isGone) endRemoving(safe, [id]);
}

/** Takes a business off the list that the lock screen shows. */
export function unlist(safe: Safe, id: string): void {
  const meta = safe.readMeta();
  if (!meta) return;
  const businesses = meta.businesses.filter((entry) => entry.id !== id);
  safe.writeMeta({ ...meta, businesses, activeId: meta.activeId === id ? null : meta.activeId });
}

/** Tells the lock screen at once whom the owner lets in, and how he calls the business: the next whole save can be long. */
export function renewLists(safe: Safe, bizId: string, { staff, business }: BizState, before: BizState): void {
  if (!safe.mayWrite(bizId)) return;
  if (staff !== before.staff) rebuildStaffLoginIndex(safe.platform.storage, bizId, staff);
  const meta = business.name === before.business.name ? null : safe.readMeta();
  const renamed = (entry: BusinessListEntry) => ({ ...entry, name: businessName(business.name) });
  if (meta) safe.writeMeta({ ...meta, businesses: changeById(meta.businesses, bizId, renamed) });
}

/** Makes the list agree with the records: ends what was being deleted, and lists every other business that is stored. */
export async function mendList(safe: Safe): Promise<void> {
  const { records, platform } = safe;
  for (const id of readRemoving(platform.storage)) await removeBusiness(safe, id);
  const meta = safe.readMeta();
  const listed = meta?.businesses ?? [];
  const trashed = new Set(readTrash(platform.storage).map(({ id }) => id));
  const stored = records.storedIds();
  const unlisted = stored.filter((id) => !listed.some((entry) => entry.id === id));
  for (const id of unlisted) if (trashed.has(id)) await removeBusiness(safe, id);
  const found = unlisted.filter((id) => !trashed.has(id));
  if (found.length === 0) return;
  safe.writeMeta({
    salt: meta?.salt ?? records.readHead(found[0])?.salt ?? "",
    activeId: found[0] === stored[0] ? found[0] : (meta?.activeId ?? null),
    // Their names are encrypted.
    businesses: [...listed, ...found.map((id) => ({ ...listEntry(id, ""), found: true as const }))],
  });
}

/**
 * Gives the businesses that were listed again their names, where the owner's secret opens them. The empty business of a
 * new device goes, once there is another one.
 */
export async function nameFound(safe: Safe, secret: string): Promise<void> {
  const { businesses = [] } = safe.readMeta() ?? {};
  if (!businesses.some(({ found }) => found)) return;
  const names = new Map<string, string>();
  const empty: string[] = [];
  for (const { id } of businesses.filter(({ name }) => name === UNNAMED)) {
    const document = await openOwnerCopy(safe, newKeys("owner", secret), id).then(
      (opened) => openedDocument(opened.document),
      () => null,
    );
    if (document) names.set(id, businessName(document.business.name));
    if (document && isPlaceholder(document)) empty.push(id);
  }
  const meta = safe.readMeta();
  if (!meta || names.size === 0) return;
  const named = meta.businesses.map((entry) => {
    const name = names.get(entry.id);
    return name ? { id: entry.id, name, updatedAt: entry.updatedAt } : entry;
  });
  safe.writeMeta({ ...meta, businesses: named });
  // One that the secret opens must stay, else the right PIN would be called wrong.
  const salt = safe.records.readHead(empty[0])?.salt;
  const opens = (id: string) => !empty.includes(id) && (names.has(id) || safe.records.readHead(id)?.salt === salt);
  const next = named.find(({ id }) => opens(id));
  if (!next) return;
  if (empty.includes(meta.activeId ?? named[0].id)) safe.writeMeta({ ...meta, businesses: named, activeId: next.id });
  for (const id of empty) await removeBusiness(safe, id);
}
