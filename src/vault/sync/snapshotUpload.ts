import type { JournalMeta } from "../journal/journalStore";
import { createJournalSync } from "../journal/journalSync";
import type { Saving } from "../record/saving";
import type { HeldKeys, Safe } from "../safe";
import type { KeyedLink } from "./link";
import { accepted, createBusinessRequest } from "./syncRequest";

const MB = 1_000_000;
const MINUTE = 60_000;
const DAY = 86_400_000;

/** So long the owner's other devices have time to send a snapshot, in place of one that staff could have written. */
const isAwaited = ({ unproven = 0 }: JournalMeta) => Math.abs(Date.now() - unproven) < 7 * DAY;

/** Whether a server that has a snapshot should get the one with this number. */
export function isSnapshotDue({ snapNo, snapAt = 0, snapSize = 0 }: JournalMeta, seq: number, now: number): boolean {
  if (snapNo === undefined) return true;
  // A time in the future counts as long ago.
  const age = snapAt > now ? Infinity : now - snapAt;
  if (seq <= snapNo) return false;
  if (age > DAY) return true;
  // Each start of the server leaves out numbers, but the last six digits go on.
  return (seq - snapNo) % 1_000_000 >= 200 && (snapSize <= 2 * MB || age >= (5 * MINUTE * snapSize) / MB);
}

/** Saves the business and answers its staff copy, if that holds exactly the server's entries up to its number. */
const takeSnapshot = ({ safe, bizId, journal, check }: KeyedLink, held: HeldKeys, saving: Saving) =>
  safe.inTurn(async () => {
    check();
    const state = safe.get();
    const watermark = safe.journal.currentWatermark(bizId);
    const meta = await journal.journalMeta(bizId);
    const isExact =
      !meta.adopt &&
      !isAwaited(meta) &&
      (await safe.journal.retryFailed(bizId)) &&
      !(await journal.isAhead(bizId, watermark));
    if (!isExact || !(await saving.write(held, state, watermark))) return null;
    const copy = await safe.records.sealedCopy(bizId, "staff");
    return copy && { seq: watermark.srv, copy };
  });

/** The next snapshot as it is sent; null when none is due, or the business has changed meanwhile. */
async function prepareSnapshot(link: KeyedLink, held: HeldKeys, hasSnapshot: boolean, saving: Saving) {
  const { safe, bizId, journal, kid, keys } = link;
  const { ownerOnlyKey } = keys;
  const meta = await journal.journalMeta(bizId);
  if (hasSnapshot && !isSnapshotDue(meta, meta.lastSeq, Date.now())) return null;
  const taken = ownerOnlyKey && (await takeSnapshot(link, held, saving));
  if (!taken) return null;
  const { seq, copy } = taken;
  const body = await safe.records.snapshotBody(seq, kid, copy, ownerOnlyKey);
  link.check();
  return { seq, size: copy.data.size, body };
}

type Prepared = NonNullable<Awaited<ReturnType<typeof prepareSnapshot>>>;

/** Without the link, which has the keys: what has begun to go up may arrive long after the vault is locked. */
async function sendSnapshot(safe: Safe, bizId: string, { seq, size, body }: Prepared, signal: AbortSignal) {
  await createBusinessRequest(safe.platform, bizId)("snapshot", accepted, { method: "PUT", body, signal });
  const { setJournalMeta } = createJournalSync(safe.journal, safe.cipher, safe.boxing);
  await setJournalMeta(bizId, { snapNo: seq, snapAt: Date.now(), snapSize: size, unproven: undefined });
}

/** The snapshots of a device, one at a time. */
export function createUploads(saving: Saving, onFailure: (bizId: string, error: unknown) => void) {
  let upload: { done: Promise<unknown>; stop: AbortController } | null = null;
  let resting: ReturnType<typeof setTimeout> | null = null;

  return {
    isBusy: () => upload !== null,

    /** Sends one beside the cycles, if it is due, so that no bill waits for it. */
    begin(link: KeyedLink, held: HeldKeys, hasSnapshot: boolean) {
      if (upload || resting) return;
      const stop = new AbortController();
      const began = Date.now();
      const { safe, bizId } = link;
      const done = prepareSnapshot(link, held, hasSnapshot, saving)
        .then((prepared) => prepared && sendSnapshot(safe, bizId, prepared, stop.signal))
        .catch((error: unknown) => {
          // A long upload would else take up a bad line all day.
          const took = Date.now() - began;
          if (took > MINUTE) resting = setTimeout(() => (resting = null), Math.min(3 * took, 60 * MINUTE));
          onFailure(bizId, error);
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
