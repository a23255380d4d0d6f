import type { Cipher, CipherText } from "../cipher/cipher";
import type { Boxing } from "../staff/boxing";
import { applyOps } from "./applyOps";
import type { Journal } from "./journal";
import type { Fields, JournalOp } from "./journalOps";
import type { JournalEntry, JournalMeta } from "./journalStore";
import type { JournalKeys } from "./openEntry";

/** An entry of another device, as the sync server hands it out. */
export interface RemoteEntry extends CipherText {
  by: string;
  srv: number;
}

const isPending = ({ remote, srv }: JournalEntry) => !remote && srv === undefined;

/** What live sync does with the journal: sends our entries, keeps those of others beside them, and starts from snapshots. */
export function createJournalSync(journal: Journal, cipher: Cipher, boxing: Boxing) {
  const { store, queued } = journal;

  /** Works on entries at rest, and once more when new ones came in meanwhile. */
  async function atRest<T>(read: () => Promise<T>): Promise<T> {
    for (;;) {
      await journal.journalIdle();
      const seq = journal.journalSeq();
      const result = await read();
      if (seq === journal.journalSeq()) return result;
    }
  }

  const opsOf = async (entries: JournalEntry[], keys: JournalKeys): Promise<JournalOp[]> =>
    (await Promise.all(entries.map((entry) => journal.decrypt(entry, keys)))).flatMap((ops) => ops ?? []);

  /** Writes entries anew; those that do not open stay as they are. */
  const rewrite = (biz: string, change: (entry: JournalEntry) => Promise<CipherText>) =>
    queued(async () => {
      const changed: JournalEntry[] = [];
      for (const entry of await store.entries(biz)) {
        const text = await change(entry).catch(() => null);
        if (text) changed.push({ ...entry, ...text });
      }
      await store.change({ put: changed });
    });

  return {
    journalMeta: (biz: string): Promise<JournalMeta> => store.meta(biz).catch(() => ({ lastSeq: 0 })),

    setJournalMeta: (biz: string, patch: Partial<JournalMeta>) =>
      queued(async () => store.change({ meta: { biz, value: { ...(await store.meta(biz)), ...patch } } })).catch(
        () => undefined,
      ),

    /** Our entries that the server does not have, the oldest first. */
    async pendingEntries(biz: string, limit = 200) {
      const entries = await store.entries(biz).catch(() => []);
      return entries
        .filter(isPending)
        .toSorted((a, b) => a.seq - b.seq)
        .slice(0, limit)
        .map(({ seq, by, iv, data }) => ({ seq, by, iv, data }));
    },

    /** Notes the server's numbers for our entries, by our own. */
    markPushed: (biz: string, numbers: Map<number, number>) =>
      queued(async () => {
        const ours = (await store.entries(biz)).filter(({ seq, remote }) => !remote && numbers.has(seq));
        await store.change({ put: ours.map((entry) => ({ ...entry, srv: numbers.get(entry.seq) })) });
      }),

    /** Keeps a page of other devices' entries, and how far the server's numbers went. */
    storeRemoteEntries: (biz: string, entries: RemoteEntry[], lastSeq: number) =>
      queued(async () => {
        const t = Date.now();
        const put = entries.map((entry): JournalEntry => ({
          ...entry,
          biz,
          seq: journal.nextJournalSeq(),
          t,
          remote: 1,
        }));
        const meta = await store.meta(biz);
        await store.change({ put, meta: { biz, value: { ...meta, lastSeq: Math.max(meta.lastSeq, lastSeq) } } });
      }),

    /** A snapshot that was taken over holds them all. */
    resetRemoteEntries: (biz: string, snapSeq: number) =>
      queued(async () => {
        const remove = (await store.entries(biz)).filter(({ remote }) => remote);
        const meta = { ...(await store.meta(biz)), lastSeq: snapSeq, joined: 1 as const };
        await store.change({ remove, meta: { biz, value: meta } });
      }),

    /** Every change of this device that the server does not have. */
    pendingOps: (biz: string, keys: JournalKeys) =>
      atRest(async () => opsOf((await store.entries(biz)).filter(isPending), keys)),

    /** A snapshot as this device may see it, with our changes that it does not contain. */
    async rebaseOnSnapshot(biz: string, keys: JournalKeys, { seq, state }: { seq: number; state: Fields }) {
      const { document } = await boxing.unboxDocument(state, keys.ownerOnlyKey);
      return atRest(async () => {
        const ours = (await store.entries(biz)).filter(({ remote, srv = Infinity }) => !remote && srv > seq);
        return applyOps(document, await opsOf(ours, keys), "new");
      });
    },

    /** Moves the entries to another business key. */
    rekeyJournal: (biz: string, from: string, to: string) =>
      rewrite(biz, async ({ iv, data }) => cipher.encryptWithKey(to, await cipher.decryptWithKey(from, iv, data))),

    /** Seals the owner's parts of the entries with another owner-only key. */
    reboxJournal: (biz: string, businessKey: string, from: string, to: string) =>
      rewrite(biz, async ({ iv, data }) => {
        const ops = JSON.parse(await cipher.decryptWithKey(businessKey, iv, data)) as JournalOp[];
        const boxed = await boxing.boxJournalOps(await boxing.unboxJournalOps(ops, from), to);
        return cipher.encryptWithKey(businessKey, JSON.stringify(boxed));
      }),
  };
}
