import type { Database, DatabaseChange, Databases } from "@/platform/platform";
import type { JournalWatermark } from "../record/vaultRecord";
import { wholeFile } from "../record/wholeFile";

/** One change of one business, encrypted with the business key. */
export interface JournalEntry {
  biz: string;
  /** This device's running number, in the order of the changes. */
  seq: number;
  /** When it was written, in milliseconds. */
  t: number;
  /** "owner", or the id of the staff member who made the change. */
  by: string;
  iv: string;
  data: string;
  /** The sync server's number, once it has the entry. 0: it never gets it. */
  srv?: number;
  /** Made on another device. */
  remote?: 1;
}

/** What travels of an entry. */
export type SealedEntry = Pick<JournalEntry, "by" | "iv" | "data" | "srv">;

/** Where a business stands with the sync server. */
export interface JournalMeta {
  lastSeq: number;
  joined?: 1;
  /** It came from a copy. Until it has joined, and has nothing to adopt, its latest bills may be at the server alone. */
  restored?: 1;
  /**
   * The last snapshot that this device sent or took over: its number, when, and its length as sent. Former releases kept
   * the number as `snapSeq`. Theirs have no proof, so each device of the owner's sends one at once.
   */
  snapNo?: number;
  snapAt?: number;
  snapSize?: number;
  /** Whose session must start from the server's snapshot before it pulls or uploads. */
  adopt?: "anybody" | "owner";
  /** Since when the owner works with what staff could have written. His device sends no snapshot of that for a while. */
  unproven?: number;
  /** His books lack something that his other devices have: each session looks for a snapshot of theirs. */
  seeks?: 1;
  /** The snapshot that staff took over. An owner's copy below it cannot go on by the journal. */
  staffSnap?: number;
}

const OPS = "ops";
const META = "meta";

export type JournalStore = ReturnType<typeof createJournalStore>;

/** The journal's database. Its writes follow one another; reads and writes fail when the database does. */
export function createJournalStore(databases: Databases, onClosed?: () => void) {
  let opening: Promise<Database> | null = null;
  const database = () => {
    const stores = [{ name: OPS, keyPath: ["biz", "seq"] }, { name: META }];
    opening ??= databases.open("ravelkit-journal", 2, stores, onClosed);
    opening.catch(() => (opening = null));
    return opening;
  };
  const write = async (changes: DatabaseChange[]) => {
    if (changes.length > 0) await (await database()).write(changes);
  };
  const leftKey = (biz: string) => `left:${biz}`;
  const ofBusiness = (biz: string, last = Infinity) => ({ from: [biz, 0], to: [biz, last] });

  return {
    entries: async (biz: string) => (await database()).getAll<JournalEntry>(OPS, ofBusiness(biz)),
    /** The running numbers of a business's entries, rising. */
    numbers: async (biz: string, last?: number) =>
      (await (await database()).keys(OPS, ofBusiness(biz, last))).map((key) => (key as [string, number])[1]),
    /** The entries with these running numbers, where they are still there. */
    async some(biz: string, numbers: number[]) {
      const opened = await database();
      const entries = await Promise.all(numbers.map((seq) => opened.get<JournalEntry>(OPS, [biz, seq])));
      return entries.filter((entry) => entry !== undefined);
    },
    /** How many entries lie after one running number, up to another. */
    count: async (biz: string, after: number, last: number) =>
      last > after ? (await (await database()).keys(OPS, { from: [biz, after + 1], to: [biz, last] })).length : 0,
    async meta(biz: string): Promise<JournalMeta> {
      const meta = await (await database()).get<JournalMeta>(META, biz);
      // Who works at a shared PC can write anything there.
      return Number.isSafeInteger(meta?.lastSeq) ? meta! : { lastSeq: 0 };
    },
    /** Everything in one transaction. */
    change: (changes: {
      put?: JournalEntry[];
      remove?: Pick<JournalEntry, "biz" | "seq">[];
      meta?: { biz: string; value: JournalMeta };
    }) =>
      write([
        ...(changes.remove ?? []).map(({ biz, seq }) => ({ store: OPS, remove: [biz, seq] })),
        ...(changes.put ?? []).map((entry) => ({ store: OPS, put: entry })),
        ...(changes.meta ? [{ store: META, put: changes.meta.value, key: changes.meta.biz }] : []),
      ]),
    /** Keeps a record's text that is about to be replaced by one from elsewhere. */
    keepSafetyCopy: async (biz: string, text: Blob) =>
      write([{ store: META, put: { at: Date.now(), blob: await wholeFile(text) }, key: `copy:${biz}` }]),
    /** Entries that could not be applied, which are kept for good. */
    leftOut: async (biz: string) => (await (await database()).get<SealedEntry[]>(META, leftKey(biz))) ?? [],
    keepLeftOut: (biz: string, entries: SealedEntry[]) => write([{ store: META, put: entries, key: leftKey(biz) }]),
    removeUpTo: async (biz: string, last: number) => {
      const range = ofBusiness(biz, last);
      if ((await (await database()).keys(OPS, range)).length > 0) await write([{ store: OPS, remove: range }]);
    },
    removeBusiness: (biz: string) =>
      write([
        { store: OPS, remove: ofBusiness(biz) },
        { store: META, remove: biz },
        { store: META, remove: `copy:${biz}` },
        { store: META, remove: leftKey(biz) },
      ]),
    clear: () =>
      write([
        { store: OPS, clear: true },
        { store: META, clear: true },
      ]),
  };
}

type Place = Pick<JournalEntry, "seq" | "srv" | "remote">;

/** Entries that the server has come in its order, then the rest in ours. */
export const inOrder = (a: Place, b: Place) => (a.srv || Infinity) - (b.srv || Infinity) || a.seq - b.seq;

/** Whether a copy that goes as far as the watermark has the change already. */
export const isContained = ({ remote, srv = 0, seq }: Place, watermark: JournalWatermark | undefined) =>
  watermark !== undefined && (remote ? srv <= watermark.srv : seq <= watermark.seq);

/** How far the changes of other devices go. */
export const lastServerSeq = (entries: JournalEntry[]) =>
  entries.reduce((last, { remote, srv = 0 }) => (remote ? Math.max(last, srv) : last), 0);
