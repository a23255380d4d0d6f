import type { Safe } from "../safe";

/** Keeps aside what this device could not apply of others' changes, and tells the owner of it. */
export async function tellLeftOut(safe: Safe, bizId: string): Promise<void> {
  const { leftOut, queued, store } = safe.journal;
  const entries = (leftOut.get(bizId) ?? []).flatMap(({ entry }) => entry ?? []);
  if (!leftOut.delete(bizId)) return;
  const { staff, syncNote } = safe.get();
  if (safe.keys?.kind === "owner") {
    const nameOf = (by: string) => staff.find(({ id }) => id === by)?.name || "another device";
    const names = [...new Set(entries.map(({ by }) => nameOf(by)))].join(", ");
    const line = `Left out here, because it could not be read: a change by ${names}. Please check the latest bills.`;
    const unread = syncNote && !syncNote.auto && !syncNote.text.includes(line) ? [syncNote.text] : [];
    safe.set({ syncNote: { text: [...unread, line].join("\n"), dupes: syncNote?.dupes ?? [] } });
  }
  // From the journal itself they go like the others.
  await queued(async () => {
    const kept = await store.leftOut(bizId);
    const isNew = ({ iv }: { iv: string }) => !kept.some((entry) => entry.iv === iv);
    const fresh = entries.filter(isNew).map(({ by, iv, data, srv }) => ({ by, iv, data, srv }));
    await store.keepLeftOut(bizId, [...kept, ...fresh]);
  }).catch(() => undefined);
}
