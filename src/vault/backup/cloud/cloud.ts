import { deviceSeries } from "@/store/sales/numbering";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import { restBizVersion, restDeleteCloudData } from "../../account/api";
import { restGetIndex } from "../../shared/accountIndex";
import { belongsTo, maySend, moveToAccount } from "../../account/remembered";
import type { Saving } from "../../record/saving";
import type { Safe } from "../../safe";
import { isLiveIn } from "../../shared/syncMarks";
import { owedUnderNewPin } from "../../account/unsettled";
import type { CloudOutcome } from "./cloudActions";
import { listedHere, living, purgeCopies, sendIndex } from "./cloudIndex";
import { createCopies } from "./copies";
import { cycleFailure, failure, refused } from "./failures";
import { livePush } from "./livePush";
import { type Push, isOpen } from "./push";
import { createRestoring } from "./restoring";
import { threeWaySave } from "./threeWaySave";

export type Cloud = ReturnType<typeof createCloud>;

/** Everything that this device does with the account's copies, one errand at a time. See docs/cloud-copy.md. */
export function createCloud(safe: Safe, saving: Saving) {
  const { get, set, platform, services } = safe;
  const { storage } = platform;
  const copies = createCopies(safe, saving);
  const restoring = createRestoring(safe, saving, copies);
  let last: Promise<unknown> = Promise.resolve();
  /** The automatic pushes that wait for their turn, by business. */
  const waiting = new Map<string, Push>();
  let erasing = 0;

  function inLine<T>(errand: () => Promise<T>): Promise<T> {
    const done = last.then(errand).finally(async () => {
      // An errand that outlived its session has needed the PIN again.
      if (!safe.keys) await safe.inTurn(async () => (safe.keys ? undefined : safe.records.forget()));
    });
    last = done.catch(() => undefined);
    return done;
  }

  const send = (push: Push) => (isLiveIn(storage, push.bizId, push.uid) ? livePush : threeWaySave)(safe, copies, push);
  const noteBackup = () => get().setLastSync(new Date().toISOString());

  /** The index is read anew: an upload can take minutes. */
  async function renewIndex(push: Push, afterCopy: boolean) {
    const index = await restGetIndex(platform);
    if (copies.goesOn(push)) await sendIndex(safe, push.uid, index, afterCopy);
  }

  /** Whoever downloads the first copy may begin live sync with it; the entries in it would then come a second time. */
  async function dropSavedEntries(bizId: string) {
    const { journal, records } = safe;
    await journal.queued(async () => {
      const { owner, staff = owner } = records.readHead(bizId)?.jw ?? {};
      if (!owner || !staff || !safe.mayWrite(bizId) || (await journal.store.meta(bizId)).joined) return;
      await journal.store.removeUpTo(bizId, Math.min(owner.seq, staff.seq));
    });
  }

  /** The other businesses that have no copy yet, such as one that was left within its first minute. */
  async function withoutCopy({ uid, bizId }: Push): Promise<string[]> {
    const ids: string[] = [];
    for (const { id } of listedHere(safe, uid)) {
      const base = await safe.bases.read(id);
      if (id === bizId || base?.blob || (await restBizVersion(platform, id).catch(() => "unknown"))) continue;
      if (!base) await dropSavedEntries(id);
      ids.push(id);
    }
    return ids;
  }

  /** Null when this business may not go unasked, or failed to. */
  const sendIfAllowed = async (push: Push, bizId: string) =>
    safe.records.readHead(bizId)?.owner && maySend(safe, bizId) ? send({ ...push, bizId }).catch(() => null) : null;

  async function pushUnasked(push: Push) {
    if (!copies.goesOn(push) || !maySend(safe, push.bizId)) return;
    const index = await restGetIndex(platform).catch(() => null);
    let hasSent = false;
    for (const bizId of new Set([push.bizId, ...owedUnderNewPin(storage, "copy"), ...(await withoutCopy(push))])) {
      const isFirst = bizId === push.bizId;
      if (isFirst && push.isEmpty) continue;
      const pushed = await sendIfAllowed(push, bizId);
      hasSent ||= pushed === "pushed";
      // What a device with a letter has synced is in the copy that another one sends.
      const isSynced = pushed === "held" && deviceSeries(storage, bizId) && get().liveSync.state === "synced";
      if (isFirst && (pushed === "pushed" || pushed === "same" || isSynced)) noteBackup();
    }
    if (hasSent) await renewIndex(push, true);
    else if (index && copies.goesOn(push)) await sendIndex(safe, push.uid, index);
  }

  async function backUp(push: Push): Promise<CloudOutcome> {
    if (push.isEmpty) return refused("There is nothing to back up yet.");
    const others = await withoutCopy(push);
    // Back in the first account, its live sync may not have had its turn yet.
    if (!belongsTo(storage, push.bizId, push.uid)) await services.liveSync.syncNow();
    const pushed = await send(push);
    if (pushed === "stopped") return refused("Sync failed");
    if (pushed === "held" && deviceSeries(storage, push.bizId)) {
      if (!isOpen(safe, push)) return refused("Unlock first");
      const synced = await services.liveSync.syncNow();
      if (!synced.ok) return cycleFailure(synced.code);
    }
    moveToAccount(storage, push.bizId, push.uid);
    for (const bizId of others) await sendIfAllowed(push, bizId);
    await renewIndex(push, pushed === "pushed");
    noteBackup();
    return { ok: true };
  }

  /** What was downloaded and has not synced since lacks the latest bills, which may be nowhere but in the cloud. */
  async function fetchLatest() {
    for (const { id, name } of get().businesses) {
      const { restored, joined, adopt } = await safe.journal.store.meta(id);
      if (!restored || (joined && !adopt)) continue;
      const isFetched = id === get().activeBizId && (await services.liveSync.syncNow()).ok;
      if (!isFetched)
        throw new Error(`Open ${name} first and wait for “Synced”: its latest bills may be only in the cloud.`);
    }
  }

  /** For the signed-in account, unless sync is stopped by the time that its turn comes. */
  const unasked = <T>(errand: (uid: string) => Promise<T>) =>
    inLine(async () => {
      const { user, cloudOff } = get();
      return user && !cloudOff ? errand(user.uid) : undefined;
    });

  return {
    async pushUnasked(push: Push) {
      const isWaiting = waiting.has(push.bizId);
      waiting.set(push.bizId, push);
      if (isWaiting) return;
      await inLine(() => {
        const latest = waiting.get(push.bizId) ?? push;
        waiting.delete(push.bizId);
        return pushUnasked(latest);
      });
    },

    backUp: async (push: Push) => (erasing > 0 ? refused("Sync failed") : inLine(() => backUp(push)).catch(failure)),
    restoreOpen: (push: Push) => inLine(() => restoring.restoreOpen(push)).catch(failure),
    pullOne: (uid: string, bizId: string, secret?: string) =>
      inLine(() => restoring.pullOne(uid, bizId, secret)).catch(failure),
    restoreAll: (uid: string, secret: string) =>
      inLine(() => restoring.restoreAll(uid, secret)).catch((error: Error) =>
        refused(error.message || "Restore failed — check the internet."),
      ),

    listed: async () => living(await restGetIndex(platform)),
    putIndex: () =>
      unasked(async (uid) => {
        const index = await restGetIndex(platform);
        if (!get().cloudOff) await sendIndex(safe, uid, index);
      }),
    purge: async (due: BusinessListEntry[]) => (await unasked((uid) => purgeCopies(safe, uid, due))) ?? [],

    /** An upload that is under way could arrive after the erasing, even when broken off; so it is waited for. */
    async erase(): Promise<CloudOutcome> {
      const { cloudOff } = get();
      erasing++;
      set({ cloudOff: true });
      try {
        await inLine(async () => {
          await fetchLatest();
          await services.liveSync.idle();
          await restDeleteCloudData(platform);
          for (const { id } of get().businesses) {
            const base = await safe.bases.read(id);
            if (base) await safe.bases.write(id, { at: "", syncedAt: base.syncedAt, uid: base.uid });
          }
        });
        set({ cloudBiz: [] });
        await get().stopCloudSync();
        return { ok: true };
      } catch (error) {
        set({ cloudOff });
        return refused((error as Error).message || "Could not reach the server.");
      } finally {
        erasing--;
      }
    },
  };
}
