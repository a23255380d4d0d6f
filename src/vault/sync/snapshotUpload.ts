import type { JournalMeta } from "../journal/journalStore";
import type { Saving } from "../record/saving";
import type { HeldKeys } from "../safe";
import type { KeyedLink } from "./link";
import { accepted, createBusinessRequest } from "./syncRequest";

const MB = 1_000_000;
const MINUTE = 60_000;
const DAY = 86_400_000;

/** Whether a server that has a snapshot should get the one with this number. */
export function isSnapshotDue({ snapSeq, snapAt = 0, snapSize = 0 }: JournalMeta, seq: number, now: number): boolean {
  if (snapSeq === undefined) return true;
  // A time in the future counts as long ago.
  const age = snapAt > now ? Infinity : now - snapAt;
  if (seq <= snapSeq) return false;
  if (age > DAY) return true;
  return seq - snapSeq >= 200 && (snapSize <= 2 * MB || age >= (5 * MINUTE * snapSize) / MB);
}

/** Saves the business and answers its staff copy, if that holds exactly the server's entries up to its number. */
const takeSnapshot = ({ safe, bizId, journal, check }: KeyedLink, held: HeldKeys, saving: Saving) =>
  safe.inTurn(async () => {
    check();
    const state = safe.get();
    const watermark = safe.journal.currentWatermark(bizId);
    const { adopt } = await journal.journalMeta(bizId);
    const isExact = !adopt && (await safe.journal.retryFailed(bizId)) && !(await journal.isAhead(bizId, watermark));
    if (!isExact || !(await saving.write(held, state, watermark))) return null;
    const copy = await safe.records.sealedCopy(bizId, "staff");
    return copy && { seq: watermark.srv, copy };
  });

/** Sends the snapshot beside the cycles, so that no bill waits for it. */
async function uploadSnapshot(link: KeyedLink, held: HeldKeys, saving: Saving, signal: AbortSignal) {
  const { safe, bizId, journal, kid } = link;
  const taken = await takeSnapshot(link, held, saving);
  if (!taken) return;
  const { seq, copy } = taken;
  const body = await safe.records.snapshotBody(seq, kid, copy);
  link.check();
  // Not by the link: what has begun to go up may arrive after the vault is locked.
  await createBusinessRequest(safe.platform, bizId)("snapshot", accepted, { method: "PUT", body, signal });
  await journal.setJournalMeta(bizId, { snapSeq: seq, snapAt: Date.now(), snapSize: copy.data.size });
}

/** The snapshots of a device, one at a time. */
export function createUploads(saving: Saving) {
  let upload: { done: Promise<void>; stop: AbortController } | null = null;
  let resting: ReturnType<typeof setTimeout> | null = null;

  async function sendWhenDue(link: KeyedLink, held: HeldKeys, hasSnapshot: boolean, signal: AbortSignal) {
    const meta = await link.journal.journalMeta(link.bizId);
    if (!hasSnapshot || isSnapshotDue(meta, meta.lastSeq, Date.now())) await uploadSnapshot(link, held, saving, signal);
  }

  return {
    isBusy: () => upload !== null,

    /** Sends one beside the cycles, if it is due. */
    begin(link: KeyedLink, held: HeldKeys, hasSnapshot: boolean, onFailure: (error: unknown) => unknown) {
      if (upload || resting) return;
      const stop = new AbortController();
      const began = Date.now();
      const done = sendWhenDue(link, held, hasSnapshot, stop.signal)
        .catch((error: unknown) => {
          // A long upload would else take up a bad line all day.
          const took = Date.now() - began;
          if (took > MINUTE) resting = setTimeout(() => (resting = null), Math.min(3 * took, 60 * MINUTE));
          onFailure(error);
        })
        .finally(() => (upload = null));
      upload = { done, stop };
    },

    /** Waits for the one that is under way. A long one is broken off. */
    async end() {
      if (!upload) return;
      const { done, stop } = upload;
      const timer = setTimeout(() => stop.abort(), 5000);
      await done;
      clearTimeout(timer);
    },
  };
}
