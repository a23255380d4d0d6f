import { inSlices } from "@/platform/inSlices";
import { afterMerge } from "@/store/afterMerge";
import { crossedBuyers } from "@/store/parties/crossedBuyers";
import { withoutCopy } from "@/store/parties/merge";
import { type BusinessDocument, emptyValue, isNewerList, isSaved, persistedDocument } from "@/store/records/document";
import type { Run } from "../journal/applyOps";
import { withChangesSince } from "../journal/applyRuns";
import type { Fields, JournalOp } from "../journal/journalOps";
import { haveRestored } from "../journal/restoredFile";
import { lacksCosts } from "../journal/saleCosts";
import type { Safe } from "../safe";
import { tellLeftOut } from "../staff/ownerNotes";
import { asOwnerSaid } from "../staff/ownersWord";
import { putRight } from "../staff/putRight";
import { rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import type { PulledPage } from "./exchange";
import type { KeyedLink } from "./link";
import type { News } from "./news";

/** The open business at this moment, and how far its journal goes. */
export const takeDocument = ({ get, journal }: Safe) => ({
  document: persistedDocument(get()) as Fields,
  upto: journal.journalSeq(),
});

/** What the store takes over of a document whose other keys are as they were. */
function changedState(
  { newerLists }: BusinessDocument,
  document: Fields,
  changed: string[],
): Partial<BusinessDocument> {
  const valuesOf = (keys: string[]) => Object.fromEntries(keys.map((key) => [key, document[key] ?? emptyValue(key)]));
  const newer = changed.filter(isNewerList);
  return {
    ...valuesOf(changed.filter((key) => !newer.includes(key))),
    ...(newer.length > 0 && { newerLists: { ...newerLists, ...valuesOf(newer) } as BusinessDocument["newerLists"] }),
  };
}

/**
 * Shows `merged`, which was worked out from `base` while the user went on: what he did since then goes on top. The
 * business now holds the server's entries up to `srv`. True when anything changed.
 */
export function showMerged(
  { safe, bizId, keys, check }: KeyedLink,
  base: Fields,
  merged: Fields,
  srv: number,
): boolean {
  check();
  const before = safe.get();
  const current = persistedDocument(safe.get()) as Fields;
  const arrived = withChangesSince(base, current, merged);
  const { books: next, wrong } = asOwnerSaid(arrived, keys.ownerOnlyKey ? before : undefined);
  const changed = Object.keys({ ...current, ...next }).filter((key) => isSaved(key) && next[key] !== current[key]);
  safe.journal.setServerSeq(bizId, srv);
  if (changed.length > 0) safe.journal.applyRemote(() => safe.set(changedState(before, next, changed)));
  if (wrong.length > 0) putRight(safe, bizId, keys, arrived);
  if (changed.length === 0) return false;
  if (changed.includes("staff")) rebuildStaffLoginIndex(safe.platform.storage, bizId, safe.get().staff);
  afterMerge(safe, before);
  return true;
}

/**
 * Makes one party of each new buyer whom this device and another have added. The device does so whose party came second in
 * the server's order, since it alone can tell that neither knew of the other.
 */
function joinNewBuyers(safe: Safe, entries: { ops: JournalOp[]; isOwn: boolean }[]) {
  const added = { ours: new Map<string, number>(), theirs: new Map<string, number>() };
  for (const [at, { ops, isOwn }] of entries.entries())
    for (const { k, id, d, f } of ops)
      if (k === "contacts" && id && !d && !f) added[isOwn ? "ours" : "theirs"].set(id, at);
  if (added.ours.size === 0 || added.theirs.size === 0) return;

  const isSecond = (id: string, otherId: string) => added.ours.get(id)! > added.theirs.get(otherId)!;
  const areCrossed = (id: string, otherId: string) => isSecond(id, otherId) || isSecond(otherId, id);
  for (const [kept, copy] of crossedBuyers(safe.get().contacts, areCrossed)) {
    // Only an entry with nothing else in it counts as a merge.
    safe.journal.endEntry();
    safe.set((state) => withoutCopy(state, kept, copy));
    safe.get().addAuditLog({
      actorType: "system",
      action: "crm.contacts_merge",
      module: "crm",
      entityType: "contacts",
      entityId: kept.id,
      summary: `Two devices added one buyer: merged the second "${copy.name}" into the first`,
    });
  }
}

/**
 * Stores a pulled page and brings it into the open business, with what this device did later on top again. True when
 * that changed anything: the save is the caller's.
 */
export async function mergePage(link: KeyedLink, { entries, last }: PulledPage, news: News): Promise<boolean> {
  const { safe, bizId, journal, keys } = link;
  const others = entries.filter(({ isOwn }) => !isOwn);
  link.check();
  await journal.storeRemoteEntries(bizId, others, last);
  link.check();
  const { document: base, upto } = takeDocument(safe);
  const page = entries.map((entry): Run => ({
    ops: entry.ops,
    entry,
    mode: entry.isOwn ? "had" : "new",
    lacksCosts: lacksCosts(keys, entry.by),
  }));
  const applying = (runs: Run[]) => safe.journal.applyAll(bizId, base, runs);
  // An import comes back in many pages that change nothing: all the rest of it need not be opened to go on top.
  const isEcho = others.length === 0 && (await applying(page)) === base;
  if (isEcho) await journal.forgetSettled(bizId, last);
  const ahead = isEcho ? [] : await journal.ownRuns(bizId, keys, last, upto);
  const runs = isEcho ? [] : [...page, ...ahead];
  const inOrder = [...entries, ...ahead.map(({ ops }) => ({ ops, isOwn: true }))];
  // What others did meanwhile has met other books here than there.
  if (others.length > 0 && haveRestored(inOrder)) await journal.setJournalMeta(bizId, { adopt: "anybody" });
  const merged = await applying(runs);
  const found = others.length > 0 && (await inSlices(news.find(base, merged)));
  const hasChanged = showMerged(link, base, merged, last);
  if (hasChanged) joinNewBuyers(safe, inOrder);
  const syncNote = found && news.add(found, others, safe.get().staff);
  if (syncNote) safe.set({ syncNote });
  await tellLeftOut(safe, bizId);
  return hasChanged;
}
