import type { Journal } from "./journal";
import type { JournalOp } from "./journalOps";
import { type JournalEntry, inOrder } from "./journalStore";
import type { JournalKeys } from "./openEntry";

/** Entries that are read from the disk in one go. */
const AT_ONCE = 20;

/** An entry without its long text. */
export interface Listed extends Pick<JournalEntry, "seq" | "srv" | "remote" | "by"> {
  /** With that text, while the server does not have it: the browser may delete the journal. */
  unsent?: JournalEntry;
  /** Its changes, once they were needed; null when it does not open. */
  ops?: JournalOp[] | null;
}

/** Knows which entries a journal holds, so that a cycle reads only those that are new: a day without signal leaves many MB. */
export function createJournalIndex({ store, decrypt }: Journal) {
  const businesses = new Map<string, Map<number, Listed>>();

  function knownOf(biz: string) {
    if (!businesses.has(biz)) businesses.set(biz, new Map());
    return businesses.get(biz)!;
  }

  /** Notes entries as they were just written. */
  function note(biz: string, entries: JournalEntry[]) {
    const known = knownOf(biz);
    for (const entry of entries) {
      const { seq, srv, remote, by } = entry;
      const unsent = remote || srv !== undefined ? undefined : entry;
      known.set(seq, Object.assign(known.get(seq) ?? {}, { seq, srv, remote, by, unsent }));
    }
  }

  return {
    note,
    drop: (biz: string, entries: Pick<JournalEntry, "seq">[]) => entries.forEach(({ seq }) => knownOf(biz).delete(seq)),
    unsent: (biz: string) => [...knownOf(biz).values()].flatMap(({ unsent }) => unsent ?? []),

    /** All entries of a business: those the server has in its order, then the rest in ours. */
    async list(biz: string): Promise<Listed[]> {
      const known = knownOf(biz);
      const numbers = await store.numbers(biz);
      const unknown = numbers.filter((seq) => !known.has(seq));
      for (let from = 0; from < unknown.length; from += AT_ONCE) {
        const read = await store.some(biz, unknown.slice(from, from + AT_ONCE));
        note(
          biz,
          read.filter(({ seq }) => !known.has(seq)),
        );
      }
      return numbers.flatMap((seq) => known.get(seq) ?? []).toSorted(inOrder);
    },

    /** The changes of an entry; null when the keys do not open it. */
    async opsOf(biz: string, listed: Listed, keys: JournalKeys): Promise<JournalOp[] | null> {
      if (listed.ops !== undefined) return listed.ops;
      const entry = listed.unsent ?? (await store.some(biz, [listed.seq])).at(0);
      return (listed.ops = entry ? await decrypt(entry, keys) : null);
    },

    forget: (biz: string) => void businesses.delete(biz),
  };
}
