import { newestLines } from "@/store/activity/newestLines";
import type { AuditEntry } from "@/store/records/activity";
import type { BillMove } from "@/store/records/stock";
import { deletesBill } from "@/store/stock/billMoves";
import { wholeDocument } from "./wholeRecords";
import type { Cipher, CipherText } from "../cipher/cipher";
import type { JournalWatermark } from "../record/vaultRecord";
import type { Boxing } from "../staff/boxing";
import { LOG } from "../staff/ownerOnly";
import type { Run } from "./applyOps";
import type { Journal } from "./journal";
import { type Listed, createJournalIndex } from "./journalIndex";
import { type Fields, type JournalOp, recordsIn } from "./journalOps";
import type { JournalEntry, JournalMeta } from "./journalStore";
import { withListsOf } from "./merge3";
import type { JournalKeys } from "./openEntry";
import { haveRestored } from "./restoredFile";
import { saleIdOf } from "./paidAmounts";
import { lacksCosts } from "./saleCosts";
import { shallowOps, soundOps } from "./soundOps";

/** A push ends at so many entries, or after passing so many characters. */
const BATCH = { entries: 200, size: 4_000_000 };

/** An entry of another device, as the sync server hands it out. */
export interface RemoteEntry extends CipherText {
  by: string;
  srv: number;
}

/** A snapshot, and perhaps the server's entries after it up to `last`. */
interface Start {
  seq: number;
  state: Fields;
  /** What this device has of the business. */
  own?: Fields;
  entries?: (RemoteEntry & { ops: JournalOp[] })[];
  last?: number;
}

const isUnsent = ({ remote, srv }: Listed) => !remote && srv === undefined;
const isOursAfter = ({ remote, srv = Infinity }: Listed, after: number) => !remote && srv > after;

export type JournalSync = ReturnType<typeof createJournalSync>;

/**
 * What live sync does with the journal: sends our entries, keeps those of others beside them, and starts from snapshots.
 * It remembers what it has decrypted, so one is made for each session. Every call fails when the database does.
 */
export function createJournalSync(journal: Journal, cipher: Cipher, boxing: Boxing) {
  const { store } = journal;
  const index = createJournalIndex(journal);

  /** The entries, once all that were begun are written. */
  const list = (biz: string) => journal.journalIdle().then(() => index.list(biz));

  /** One transaction, worked out after everything queued before it. */
  const change = (biz: string, changes: () => Promise<Parameters<typeof store.change>[0]>) =>
    journal.queued(async () => {
      const changed = await changes();
      if (!journal.mayWrite(biz)) throw new Error("This window cannot store the business.");
      await store.change(changed);
      index.drop(biz, changed.remove ?? []);
      index.note(biz, changed.put ?? []);
    });

  async function opsOf(biz: string, entries: Listed[], keys: JournalKeys): Promise<JournalOp[][]> {
    const opened: JournalOp[][] = [];
    for (const entry of entries) opened.push((await index.opsOf(biz, entry, keys)) ?? []);
    return opened;
  }

  /** Lets go of the opened changes of all entries but ours that the server has after this number, or not at all. */
  async function forgetSettled(biz: string, after: number): Promise<Listed[]> {
    const entries = await list(biz);
    for (const entry of entries) if (!isOursAfter(entry, after)) delete entry.ops;
    return entries;
  }

  /** Of our entries up to the running number `upto`, those that the server has after its number `after`, or not at all. */
  async function ownRuns(biz: string, keys: JournalKeys, after: number, upto = Infinity): Promise<Run[]> {
    const entries = await forgetSettled(biz, after);
    const ours = entries.filter((entry) => isOursAfter(entry, after) && entry.seq <= upto);
    const opened = await opsOf(biz, ours, keys);
    return opened.map((ops, at) => ({ ops, mode: "had", ahead: true, lacksCosts: lacksCosts(keys, ours[at]!.by) }));
  }

  /** Those of other devices' entries that the journal does not hold yet, as it stores them. */
  function asStored(biz: string, entries: RemoteEntry[], held: Listed[]): JournalEntry[] {
    const numbers = new Set(held.map(({ srv }) => srv));
    return entries
      .filter(({ srv }) => !numbers.has(srv))
      .map(({ by, iv, data, srv }) => ({
        biz,
        seq: journal.nextJournalSeq(),
        t: Date.now(),
        by,
        iv,
        data,
        srv,
        remote: 1,
      }));
  }

  return {
    ownRuns,
    forgetSettled,

    /** Spares reading back, only to list them, entries that this device has just written. */
    noteWritten: index.note,

    /** Drops those of our unsent entries whose changes the server has got in another way. */
    async dropPending(biz: string, keys: JournalKeys, isThere: (ops: JournalOp[], seq: number) => boolean) {
      const pending = (await list(biz)).filter(isUnsent);
      const changes = await opsOf(biz, pending, keys);
      const remove = pending.filter(({ seq }, at) => isThere(changes[at], seq)).map(({ seq }) => ({ biz, seq }));
      await change(biz, async () => ({ remove }));
    },

    journalMeta: store.meta,

    setJournalMeta: (biz: string, patch: Partial<JournalMeta>) =>
      change(biz, async () => ({ meta: { biz, value: { ...(await store.meta(biz)), ...patch } } })),

    /**
     * The server's numbers of those pulled entries that are our own. `seq` is the running number in their name, which any
     * member could have given to an entry of his: the server's number tells, or the contents if its reply was lost.
     */
    async ownAmong(biz: string, pulled: (CipherText & { seq: number; srv: number })[]) {
      const held = new Map((await list(biz)).map((entry) => [entry.seq, entry]));
      const own = new Set<number>();
      for (const { seq, srv, iv, data } of pulled) {
        const entry = held.get(seq);
        if (!entry || entry.remote) continue;
        const [stored] = entry.srv === srv ? [] : await store.some(biz, [seq]);
        if (entry.srv === srv || (stored?.iv === iv && stored.data === data)) own.add(srv);
      }
      return own;
    },

    /** Whether a copy with this watermark holds a change of ours that the server has later, or not at all. */
    isAhead: async (biz: string, { seq, srv }: JournalWatermark) =>
      (await list(biz)).some((entry) => isOursAfter(entry, srv) && entry.seq <= seq),

    /** The next batch of our entries that the server does not have, the oldest first. */
    async pendingEntries(biz: string, keys: JournalKeys) {
      // The owner's entries under a key of his own wait until his session has adopted this one.
      const { adopt } = await store.meta(biz);
      const batch: JournalEntry[] = [];
      let size = 0;
      for (const pending of (await list(biz)).filter(isUnsent)) {
        if (batch.length === BATCH.entries || size > BATCH.size) break;
        if (adopt && !(await index.opsOf(biz, pending, keys))) continue;
        const [entry] = await store.some(biz, [pending.seq]);
        if (entry) batch.push(entry);
        size += entry?.data.length ?? 0;
      }
      return batch.map(({ seq, by, iv, data }) => ({ seq, by, iv, data }));
    },

    /** How many changes of this device the server does not have. */
    async pendingCount(biz: string, keys: JournalKeys) {
      let count = 0;
      for (const entry of (await list(biz)).filter(isUnsent))
        count += journal.knownCount(entry.seq) ?? (await index.opsOf(biz, entry, keys))?.length ?? 0;
      return count;
    },

    /** Writes our unsent entries down again where the browser has deleted the journal. */
    writeUnsentAgain: (biz: string) =>
      // One that was merely closed still has its notes, and all else.
      change(biz, async () => ((await store.meta(biz)).joined ? {} : { put: index.unsent(biz) })),

    /** Notes the server's numbers for our entries, by our own. */
    markPushed: (biz: string, numbers: Map<number, number>) =>
      change(biz, async () => {
        if (numbers.size === 0) return {};
        const ours = (await index.list(biz)).filter((entry) => isUnsent(entry) && numbers.has(entry.seq));
        const entries = await store.some(
          biz,
          ours.map(({ seq }) => seq),
        );
        return { put: entries.map((entry) => ({ ...entry, srv: numbers.get(entry.seq) })) };
      }),

    /** Has those of our entries sent again that the server once had, but not in this whole page of what follows `after`. */
    sendLostAgain: (biz: string, after: number, upto: number, there: Set<number>) =>
      change(biz, async () => {
        const isLost = ({ remote, srv = 0 }: Listed) => !remote && srv > after && srv <= upto && !there.has(srv);
        const lost = (await index.list(biz)).filter(isLost).map(({ seq }) => seq);
        return { put: (await store.some(biz, lost)).map((entry) => ({ ...entry, srv: undefined })) };
      }),

    /** Has those of our entries up to one of the server's numbers sent again whose lines the snapshot's activity log lacks. */
    async sendMissingAgain(biz: string, keys: JournalKeys, upto: number, snapshot: Fields) {
      const has = ({ k, id }: JournalOp) => recordsIn(snapshot[k]).some((record) => record.id === id);
      // A full log has let go of its oldest lines. Of one that it would not hold, only the bill itself tells.
      const isHeld = ({ v }: JournalOp) =>
        newestLines([v, ...recordsIn(snapshot[LOG])] as AuditEntry[]).includes(v as AuditEntry);
      // What was deleted or merged is in no snapshot either. An invoice may have gone with its sale.
      const moves = recordsIn(snapshot.billMoves) as unknown as BillMove[];
      const gone = new Set<unknown>(moves.map((move) => (deletesBill(move) ? move.billId : move.noteId)));
      for (const { id } of recordsIn(snapshot.deletedRecords)) gone.add(id);
      const isKnown = (op: JournalOp) => has(op) || gone.has(op.id) || gone.has(saleIdOf(op.v as Fields) ?? op.id);
      const ours = (await list(biz)).filter(({ remote, srv = Infinity }) => !remote && srv <= upto);
      const changes = await opsOf(biz, ours, keys);
      const missing = ours.filter((_, at) => {
        const made = changes[at].filter(({ id, d, f }) => id !== undefined && !d && !f);
        const lines = made.filter(({ k }) => k === LOG);
        if (lines.length === 0 || lines.some(has)) return false;
        // The party of a bill tells nothing of it: another device may have made the same one.
        const records = made.filter(({ k }) => k !== LOG);
        const bills = records.filter(({ k }) => k !== "contacts" && k !== "suppliers");
        const telling = bills.length > 0 ? bills : records;
        return lines.some(isHeld) || !telling.every(isKnown);
      });
      const numbers = missing.map(({ seq }) => seq);
      await change(biz, async () => ({
        put: (await store.some(biz, numbers)).map((entry) => ({ ...entry, srv: undefined })),
      }));
    },

    /** Keeps a page of other devices' entries, and how far the server's numbers went. */
    storeRemoteEntries: (biz: string, entries: RemoteEntry[], lastSeq: number) =>
      change(biz, async () => {
        const meta = await store.meta(biz);
        const value = { ...meta, lastSeq: Math.max(meta.lastSeq, lastSeq) };
        return { put: asStored(biz, entries, await index.list(biz)), meta: { biz, value } };
      }),

    /** After a snapshot was taken over: drops the entries that it holds, and keeps these later ones. */
    resetRemoteEntries: (biz: string, entries: RemoteEntry[], meta: JournalMeta) =>
      change(biz, async () => {
        const held = await index.list(biz);
        const isNeedless = ({ remote, srv = Infinity }: Listed) =>
          srv <= (meta.snapNo ?? 0) || (remote && srv > meta.lastSeq);
        const remove = held.filter(isNeedless).map(({ seq }) => ({ biz, seq }));
        return { remove, put: asStored(biz, entries, held), meta: { biz, value: meta } };
      }),

    /** The server's business as this device may see it, with our changes that it does not contain. */
    async rebaseOnSnapshot(
      biz: string,
      keys: JournalKeys,
      { seq, state, own, entries = [], last = seq }: Start,
      upto?: number,
    ) {
      const { document, setAside } = await boxing.unboxDocument(state, keys.ownerOnlyKey, own);
      const settled = entries.map((entry): Run => ({
        ops: entry.ops,
        entry,
        mode: "new",
        lacksCosts: lacksCosts(keys, entry.by),
      }));
      const ahead = (await ownRuns(biz, keys, last, upto)).map((run): Run => ({ ...run, mode: "new" }));
      // A restored file takes away what tells which moves of a bill count, so each entry is settled in its turn.
      const steps = haveRestored(entries) ? [...settled.map((run) => [run]), ahead] : [[...settled, ...ahead]];
      const start = own ? withListsOf(own, document) : document;
      let books: Fields = wholeDocument(start);
      for (const runs of steps) books = await journal.applyAll(biz, books, runs);
      return { document: books, setAside };
    },

    /** Moves the entries, and the owner's parts within them, to other keys. Those that do not open stay as they are. */
    rekeyJournal: (biz: string, from: JournalKeys, to: JournalKeys) =>
      change(biz, async () => {
        const put: JournalEntry[] = [];
        for (const entry of await store.entries(biz)) {
          const text = await cipher.decryptWithKey(from.businessKey, entry.iv, entry.data).catch(() => null);
          if (text === null) continue;
          const ops = await boxing.unboxJournalOps(shallowOps(soundOps(JSON.parse(text))), from.ownerOnlyKey);
          const boxed = await boxing.boxJournalOps(ops, to.ownerOnlyKey);
          put.push({ ...entry, ...(await cipher.encryptWithKey(to.businessKey, JSON.stringify(boxed))) });
        }
        index.forget(biz);
        return { put };
      }),
  };
}
