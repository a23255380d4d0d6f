import type { Database, KeyValues, Platform } from "@/platform/platform";

/** The keys that are marks. One that ends in a dot or an underscore stands for all that begin so. */
const MARKS = [
  "ravelkit.meta.v2",
  "ravelkit.deletedBiz",
  "ravelkit.removing",
  "ravelkit.authidx.v1",
  "ravelkit.recovery_meta",
  "ravelkit.recovery_meta.",
  "ravelkit.recwrap.",
  "ravelkit.pass",
  "ravelkit.series.",
  "ravelkit.stopgapSeries.",
  "ravelkit.live.",
  "ravelkit.liveDevice",
  "ravelkit.login.",
  "ravelkit.account.",
  "ravelkit.newPin.",
  "ravelkit.cloudOff",
  "ravelkit.deviceId",
  "ravelkit.r2undecided.",
  "ravelkit.foldbak_dir.",
  "fbInbox_",
  "fbSecret_",
];

const isMark = (key: string) => MARKS.some((mark) => (/[._]$/.test(mark) ? key.startsWith(mark) : key === mark));

/** Followed by a mark's key: its latest change, for as long as the database does not have it. */
const UNSTORED = "ravelkit.unstored.";
const STORE = "marks";

interface Mark {
  key: string;
  /** Null when it was removed. */
  text: string | null;
  /** When, in milliseconds; it rises with each change, also when the clock is put back. */
  at: number;
}

export type Marks = ReturnType<typeof createMarks>;

/**
 * Marks are the small texts without which a device cannot find or open its businesses. A browser writes its storage up
 * to a minute late, so each also goes into a database at once. See "Marks" in docs/what-is-stored-where.md.
 */
export function createMarks({ storage, databases }: Pick<Platform, "storage" | "databases">) {
  let opening: Promise<Database> | null = null;
  let chain: Promise<unknown> = Promise.resolve();
  let latest = 0;
  const waiting = new Map<string, Mark>();
  /** What the storage did not take. */
  const refused = new Map<string, string>();

  const database = () => {
    opening ??= databases.open("ravelkit-marks", 1, [{ name: STORE, keyPath: "key" }]);
    opening.catch(() => (opening = null));
    return opening;
  };

  const get = (key: string) => refused.get(key) ?? storage.get(key);

  function show({ key, text }: Mark): ReturnType<KeyValues["set"]> {
    refused.delete(key);
    if (text === null) storage.remove(key);
    const outcome = text === null ? "ok" : storage.set(key, text);
    if (text !== null && outcome !== "ok") refused.set(key, text);
    return outcome;
  }

  function unstored(key: string): Mark | undefined {
    try {
      const { text, at } = JSON.parse(storage.get(UNSTORED + key) ?? "") as Partial<Mark>;
      const isText = typeof text === "string" || text === null;
      return isText && typeof at === "number" ? { key, text, at } : undefined;
    } catch {
      return undefined;
    }
  }

  /** Everything that waits, in one transaction; what fails waits for the next one. */
  async function write() {
    const marks = [...waiting.values()];
    if (marks.length === 0) return;
    await (await database()).write(marks.map((put) => ({ store: STORE, put })));
    for (const mark of marks) {
      if (waiting.get(mark.key) === mark) waiting.delete(mark.key);
      if ((unstored(mark.key)?.at ?? 0) <= mark.at) storage.remove(UNSTORED + mark.key);
    }
  }

  function queued(task: () => Promise<void>): Promise<boolean> {
    const done = chain.then(task).then(
      () => true,
      () => false,
    );
    chain = done;
    return done;
  }

  function change(key: string, text: string | null) {
    if (text === get(key) && !refused.has(key)) return "ok";
    const mark = { key, text, at: (latest = Math.max(latest + 1, Date.now())) };
    storage.set(UNSTORED + key, JSON.stringify({ text, at: mark.at }));
    waiting.set(key, mark);
    void queued(write);
    return show(mark);
  }

  async function compare(settle: boolean) {
    const names = storage.keys().map((key) => (key.startsWith(UNSTORED) ? key.slice(UNSTORED.length) : key));
    const before = new Map(names.filter(isMark).map((key) => [key, { text: storage.get(key), own: unstored(key) }]));
    const stored = new Map((await (await database()).getAll<Mark>(STORE)).map((mark) => [mark.key, mark]));
    for (const key of new Set([...before.keys(), ...stored.keys()])) {
      const { text = null, own } = before.get(key) ?? {};
      const kept = stored.get(key);
      latest = Math.max(latest, kept?.at ?? 0, own?.at ?? 0);
      // Changed while the database was being read, here or in another window: that is newer than both.
      if (storage.get(key) !== text || (waiting.get(key)?.at ?? -1) > Math.max(kept?.at ?? 0, own?.at ?? 0)) continue;
      const newer = own && own.at > (kept?.at ?? -1) ? own : (kept ?? { key, text, at: 0 });
      waiting.delete(key);
      if (newer.text !== text || refused.has(key)) show(newer);
      if (settle && newer !== kept) waiting.set(key, newer);
      else if (settle && own) storage.remove(UNSTORED + key);
    }
  }

  return {
    /** The device's storage, in which every mark also goes to the database. */
    storage: {
      get,
      set: (key, text) => (isMark(key) ? change(key, text) : storage.set(key, text)),
      remove: (key) => (isMark(key) ? void change(key, null) : storage.remove(key)),
      keys: () => [...new Set([...storage.keys(), ...refused.keys()])],
    } satisfies KeyValues,

    /** Puts the newer copy of each mark into the storage; with `settle`, into the database too. */
    async load(settle: boolean): Promise<void> {
      await queued(() => compare(settle));
      void queued(write);
    },

    /** Waits until the database has every mark of this window; false when it refuses them. */
    stored: () => queued(write),
  };
}
