import { createQueue } from "@/base/queue";
import { inOneGo } from "@/base/steps";
import { inSlices } from "@/platform/inSlices";
import type { Platform } from "@/platform/platform";
import type { Cipher, CipherText } from "../cipher/cipher";
import { readSmall, recordsWith } from "../shared/smallTexts";
import type { Boxing } from "../staff/boxing";
import type { JournalWatermark } from "../record/vaultRecord";
import type { Run } from "./applyOps";
import type { Fields, JournalOp } from "./journalOps";
import { type JournalEntry, createJournalStore, inOrder, isContained, lastServerSeq } from "./journalStore";
import { type Change, type JournalKeys, createOpenEntry } from "./openEntry";
import { lacksCosts } from "./saleCosts";
import { sealEntry } from "./sealEntry";
import { shallowOps, soundOps, wholeOps } from "./soundOps";

/** Entries that a saved copy contains are kept this long, in milliseconds. */
const KEPT_FOR = 600_000;

/** An entry that the device has not taken. It is sealed already, since it may outlast the session. */
interface FailedEntry extends Pick<Change, "biz" | "seq"> {
  pieces: JournalEntry[];
  again: () => Promise<void>;
}

interface ReadEntry extends Omit<JournalEntry, "biz" | "t"> {
  ops: JournalOp[];
}

/** Where the device's storage keeps such entries. */
const REFUSED = "ravelkit.entries.";

type OnAppend = (biz: string, written: JournalEntry[]) => void;

export type Journal = ReturnType<typeof createJournal>;

/**
 * Writes down every change the moment it is made, so that a bill is safe long before the whole business is saved. What
 * the last save did not contain is put back when the business is opened. `mayWrite` is false for a deleted business and
 * in a window that another one took over from.
 */
export function createJournal(
  { databases, storage }: Pick<Platform, "databases" | "storage">,
  cipher: Cipher,
  boxing: Boxing,
  mayWrite: (biz: string) => boolean,
) {
  const store = createJournalStore(databases, () => onClosed.forEach((hook) => hook()));
  let counter = 0;
  let failed: FailedEntry[] = [];
  let applying = 0;
  let onAppend: OnAppend = () => undefined;
  const onClosed: (() => void)[] = [];
  /** Businesses with entries that could not be read: nothing of theirs may be cleared away. */
  const unread = new Set<string>();
  /** How many changes the pieces of a cut entry hold, by running number: opening an import to count them takes minutes. */
  const pieceCounts = new Map<number, number>();
  const serverSeq = new Map<string, number>();

  const raise = (seq: number) => {
    counter = Math.max(counter, seq);
  };
  /** The last of so many new running numbers. */
  const nextJournalSeq = (count = 1) => (counter = Math.max(counter + count, 1000 * Date.now()));

  const queued = createQueue();

  // Its place in the queue is taken at once, so that whoever waits for the journal waits for it too.
  const openEntry = createOpenEntry(
    nextJournalSeq,
    (entry) => void queued(() => entry.then((change) => (change ? append(change) : undefined))),
  );

  /** How far the journal goes. What changes from now on lies beyond, so a saved copy holds an entry whole or not at all. */
  function journalSeq() {
    openEntry.end();
    return counter;
  }

  async function append(change: Change) {
    const { biz, seq, by } = change;
    if (!mayWrite(biz)) return;
    const sealed = await sealEntry(change, cipher, boxing).catch(() => null);
    if (!sealed) return void failed.push({ biz, seq, pieces: [], again: () => append(change) });
    const first = seq - sealed.length + 1;
    const pieces = sealed.map(({ text }, at) => ({ biz, seq: first + at, t: Date.now(), by, ...text }));
    const counts = sealed.map(({ count }) => count);
    await write(pieces, counts);
    if (failed.length > 0) keepFailed(biz);
  }

  /**
   * The storage of small texts keeps what the database refuses. A copy of the business can lie there too: were the page
   * closed, that would hold a bill of which no other device ever hears.
   */
  function keepFailed(biz: string) {
    if (!mayWrite(biz)) return;
    const pieces = failed.filter((entry) => entry.biz === biz).flatMap((entry) => entry.pieces);
    if (pieces.length > 0) storage.set(REFUSED + biz, JSON.stringify(pieces));
    else storage.remove(REFUSED + biz);
  }

  /** Has the next try write what a page that was closed could not. */
  function takeFailed(biz: string) {
    const known = new Set(failed.flatMap(({ pieces }) => pieces).map(({ seq }) => seq));
    for (const piece of recordsWith<JournalEntry>(readSmall(storage.get(REFUSED + biz)), "by", "iv", "data"))
      if (piece.biz === biz && Number.isSafeInteger(piece.seq) && !known.has(piece.seq))
        failed.push({ biz, seq: piece.seq, pieces: [piece], again: () => write([piece], []) });
  }

  /** A function of its own: whatever tries again must not know the change itself. */
  async function write(pieces: JournalEntry[], counts: number[]) {
    const { biz, seq } = pieces.at(-1)!;
    if (!mayWrite(biz)) return;
    try {
      await store.change({ put: pieces });
    } catch {
      failed.push({ biz, seq, pieces, again: () => write(pieces, counts) });
      return;
    }
    if (pieces.length > 1) pieces.forEach((piece, at) => pieceCounts.set(piece.seq, counts[at]));
    onAppend(biz, pieces);
  }

  async function decrypt(
    entry: CipherText & Pick<JournalEntry, "remote">,
    { businessKey, ownerOnlyKey }: JournalKeys,
  ): Promise<JournalOp[] | null> {
    try {
      const text = await cipher.decryptWithKey(businessKey, entry.iv, entry.data);
      const ops = shallowOps(soundOps(JSON.parse(text)));
      return wholeOps(await boxing.unboxJournalOps(ops, ownerOnlyKey, Boolean(entry.remote)));
    } catch {
      return null;
    }
  }

  /** The entries of a business: those the server has in its order, then the rest in ours. */
  async function entriesOf(biz: string): Promise<JournalEntry[]> {
    // A database can fail once and answer the next moment; bills that were not saved yet depend on it.
    const read = () => store.entries(biz);
    const stored = await read()
      .catch(read)
      .catch(() => []);
    for (const { seq } of stored) raise(seq);
    return stored.toSorted(inOrder);
  }

  /** Opens entries, and tells which do not open with these keys. */
  async function open(stored: JournalEntry[], keys: JournalKeys) {
    const entries: ReadEntry[] = [];
    const unreadable: JournalEntry[] = [];
    for (const entry of stored) {
      const ops = await decrypt(entry, keys);
      const { biz: _, t: __, ...read } = entry;
      if (ops) entries.push({ ...read, ops });
      else unreadable.push(entry);
    }
    return { entries, unreadable };
  }

  /** What could not be applied, until the owner is told of it. */
  const leftOut = new Map<string, Run[]>();

  /** As `applyingRuns`, without entries that fail. Mostly there is none at an unlock, so the lock screen can do without. */
  async function applyAll<T extends object>(biz: string, document: T, runs: Run[], work = inSlices<T>): Promise<T> {
    if (runs.length === 0) return document;
    const { applyingRuns } = await import("./applyRuns");
    try {
      return await work(applyingRuns(document, runs));
    } catch {
      const { withoutFailing } = await import("./leftOut");
      return withoutFailing(document, runs, (run) => leftOut.set(biz, [...(leftOut.get(biz) ?? []), run]));
    }
  }

  /** Tries once more to write entries that failed; true when none of this business is left. */
  const retryFailed = (biz: string) =>
    queued(async () => {
      const again = failed;
      failed = [];
      for (const entry of again) await entry.again();
      for (const id of new Set(again.map((entry) => entry.biz))) keepFailed(id);
      return !failed.some((entry) => entry.biz === biz);
    });

  /** Changes that only this window's memory has. */
  const unwritten = async (biz: string, keys: JournalKeys) => {
    const entries = failed.filter((entry) => entry.biz === biz).flatMap(({ pieces }) => pieces);
    return (await open(entries, keys)).entries;
  };

  /** Up to which running number the server has all entries within `srv`. Reads no further: unsent ones can be many MB. */
  async function lastSettled(biz: string, last: number, srv: number): Promise<number> {
    let settled = 0;
    for (const seq of await store.numbers(biz, last)) {
      const [entry] = await store.some(biz, [seq]);
      if ((entry?.srv ?? Infinity) > srv) break;
      settled = seq;
    }
    return settled;
  }

  return {
    store,
    leftOut,
    applyAll,
    mayWrite,
    decrypt,
    queued,
    /** A number beyond all that has changed until now. */
    nextJournalSeq: () => Math.max(journalSeq(), nextJournalSeq()),
    knownCount: (seq: number) => pieceCounts.get(seq),

    /** All entries of a business that the keys open, how many do not, and how far the journal goes. */
    async readJournal(biz: string, keys: JournalKeys) {
      const stored = await entriesOf(biz);
      const { entries, unreadable } = await open(stored, keys);
      const upto = stored.reduce((last, { seq }) => Math.max(last, seq), 0);
      return { entries, unread: unreadable.length, upto, lastSrv: lastServerSeq(stored) };
    },

    journalSeq,
    journalIdle: () => queued(async () => undefined),
    setOnAppend(hook: OnAppend) {
      onAppend = hook;
    },
    /** The hook hears when the device has closed the journal by itself. */
    whenClosed: (hook: () => void) => void onClosed.push(hook),

    /** Changes the store by what other devices did, which is in their journals already. */
    applyRemote(change: () => void) {
      openEntry.end();
      applying++;
      try {
        change();
      } finally {
        applying--;
      }
    },

    /** Notes what changed between two states of a business. */
    capture(biz: string, by: string, keys: JournalKeys, before: Fields, after: Fields) {
      if (applying === 0) openEntry.add({ biz, by, keys }, before, after);
    },

    /** Ends the entry before the run is over: the next update does not follow from the last one noted. */
    endEntry: openEntry.end,

    retryFailed,

    currentWatermark: (biz: string): JournalWatermark => ({ seq: journalSeq(), srv: serverSeq.get(biz) ?? 0 }),
    setServerSeq: (biz: string, srv: number) => void serverSeq.set(biz, srv),
    hasUnread: (biz: string) => unread.has(biz),

    /**
     * Puts into an opened copy what it does not contain yet. The watermark says how far it goes; `checked`, from where on
     * it may lack what its writer could not see.
     */
    async replay<T extends object>(
      biz: string,
      keys: JournalKeys | null,
      document: T,
      watermark: JournalWatermark | undefined,
      checked = watermark,
    ): Promise<T> {
      serverSeq.set(biz, watermark?.srv ?? 0);
      raise(watermark?.seq ?? 0);
      takeFailed(biz);
      await retryFailed(biz);
      const stored = await entriesOf(biz);
      if (!keys) {
        unread.add(biz);
        return document;
      }
      const { lastSeq: pulled } = await store.meta(biz).catch(() => ({ lastSeq: 0 }));
      serverSeq.set(biz, Math.max(watermark?.srv ?? 0, lastServerSeq(stored), pulled));
      // An own entry that the copy holds may have come back from the server since, and with it a deleted record.
      const isMissing = (entry: JournalEntry) => !isContained(entry, checked) || (entry.srv ?? 0) > (checked?.srv ?? 0);
      // What is ahead of the server goes in together: the first change of a cost tells what was paid before.
      const isAhead = ({ srv }: JournalEntry) => pulled > 0 && srv === undefined;
      const first = stored.some(isMissing) ? stored.findIndex((entry) => isMissing(entry) || isAhead(entry)) : Infinity;
      const { entries: read, unreadable } = await open(stored.slice(first), keys);
      const inMemory = (await unwritten(biz, keys)).filter((entry) => !isContained(entry, watermark));
      const entries = [...read, ...inMemory].toSorted(inOrder);
      if (unreadable.length > 0) unread.add(biz);
      else unread.delete(biz);
      const runs = entries.map((entry): Run => ({
        ops: entry.ops,
        entry,
        lacksCosts: lacksCosts(keys, entry.by),
        mode: !watermark ? "abs" : isContained(entry, watermark) ? "had" : "new",
        ahead: pulled > 0 && (entry.srv || Infinity) > pulled,
        settled: isContained(entry, watermark) && (entry.srv ?? Infinity) <= watermark!.srv,
      }));
      return applyAll(biz, document, runs, async (work) => inOneGo(work));
    },

    /**
     * Clears away old entries that a save with this watermark contains. Once a business has joined live sync, only those
     * that the save has in the server's order. Before that, all since it last agreed with its cloud copy stay: its first
     * snapshot will lack them.
     */
    async prune(biz: string, saved: JournalWatermark, joined: boolean, agreedAt: number | null = null) {
      // The running number begins with the time, so that old entries are found without reading them.
      const upto = joined || agreedAt === null ? saved.seq : Math.min(saved.seq, 1000 * agreedAt - 1);
      if (!joined && failed.length > 0) {
        failed = failed.filter((entry) => entry.biz !== biz || entry.seq > upto);
        keepFailed(biz);
      }
      const last = Math.min(upto, 1000 * (Date.now() - KEPT_FOR));
      if (unread.has(biz) || last < 0) return;
      await queued(async () => {
        const settled = joined ? await lastSettled(biz, last, saved.srv) : last;
        if (mayWrite(biz)) await store.removeUpTo(biz, settled);
      }).catch(() => undefined);
    },

    /** After a save that holds the whole business: drops entries under a key that no longer exists. */
    async dropUnreadable(biz: string, keys: JournalKeys, upto: number) {
      if (!unread.has(biz)) return;
      await queued(async () => {
        // Those may be under the key that this device is about to adopt.
        if ((await store.meta(biz)).adopt) return;
        const { unreadable } = await open(await entriesOf(biz), keys);
        if (mayWrite(biz)) await store.change({ remove: unreadable.filter(({ seq }) => seq <= upto) });
        unread.delete(biz);
      }).catch(() => undefined);
    },

    removeBusiness(biz: string) {
      failed = failed.filter((entry) => entry.biz !== biz);
      storage.remove(REFUSED + biz);
      return queued(() => store.removeBusiness(biz)).catch(() => undefined);
    },

    clearJournal() {
      failed = [];
      for (const key of storage.keys()) if (key.startsWith(REFUSED)) storage.remove(key);
      return queued(() => store.clear()).catch(() => undefined);
    },
  };
}
