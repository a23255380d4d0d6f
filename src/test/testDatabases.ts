import type { Database, DatabaseChange, DatabaseKey, Databases, KeyRange, StoreShape } from "@/platform/platform";

/** The databases on a test device's disk. */
export type DatabaseDisk = Map<string, { version: number; stores: Map<string, Store> }>;

interface Store {
  keyPath?: string | string[];
  /** By the key's JSON text, which is the same for equal keys. */
  entries: Map<string, { key: DatabaseKey; value: unknown }>;
}

/** The indexed database in memory. `write` says for each transaction whether it reaches the disk. */
export function testDatabases(
  disk: DatabaseDisk,
  write: () => "done" | "failed" | "lost",
  refused: () => boolean,
): Databases {
  return {
    async open(name, version, shapes) {
      if (refused()) throw new Error("This device has no database.");
      return openDatabase(upgrade(disk, name, version, shapes), write);
    },
  };
}

function upgrade(disk: DatabaseDisk, name: string, version: number, shapes: StoreShape[]) {
  const database = disk.get(name) ?? { version: 0, stores: new Map<string, Store>() };
  if (version < database.version) throw new DOMException(`"${name}" has a newer version.`, "VersionError");
  if (version > database.version) {
    for (const { name: store, keyPath } of shapes)
      if (!database.stores.has(store)) database.stores.set(store, { keyPath, entries: new Map() });
    database.version = version;
    disk.set(name, database);
  }
  return database.stores;
}

function openDatabase(stores: Map<string, Store>, write: () => "done" | "failed" | "lost"): Database {
  let closed = false;

  const storeOf = (name: string) => {
    const store = stores.get(name);
    if (closed || !store)
      throw new DOMException(closed ? "The database is closed." : `No store "${name}".`, "NotFoundError");
    return store;
  };

  return {
    async get<T>(store: string, key: DatabaseKey) {
      return structuredClone(storeOf(store).entries.get(JSON.stringify(key))?.value) as T | undefined;
    },
    async getAll<T>(store: string, range?: KeyRange) {
      return select(storeOf(store), range).map((entry) => structuredClone(entry.value) as T);
    },
    async keys(store, range) {
      return select(storeOf(store), range).map((entry) => structuredClone(entry.key));
    },
    async write(changes) {
      // Everything that can go wrong with a change does so here, before the first one is made.
      const steps = changes.map((change) => prepare(storeOf(change.store), change));
      await Promise.resolve();
      if (steps.length === 0) return;
      const outcome = write();
      if (outcome === "failed") throw new DOMException("The device could not write.", "QuotaExceededError");
      if (outcome === "done") for (const step of steps) step();
    },
    close() {
      closed = true;
    },
  };
}

function prepare(store: Store, change: DatabaseChange): () => void {
  if ("clear" in change) return () => store.entries.clear();
  if ("remove" in change) {
    const { remove } = change;
    if (typeof remove !== "object" || Array.isArray(remove)) return () => store.entries.delete(JSON.stringify(remove));
    return () => select(store, remove).forEach((entry) => store.entries.delete(JSON.stringify(entry.key)));
  }

  const value: unknown = structuredClone(change.put);
  if ((store.keyPath === undefined) !== (change.key !== undefined))
    throw new DOMException("A value has a key of its own exactly when its store has no key path.", "DataError");
  const key = change.key ?? keyOf(value as Record<string, DatabaseKey>, store.keyPath!);
  if ([key].flat().some((part) => typeof part !== "string" && typeof part !== "number"))
    throw new DOMException("The value has no valid key.", "DataError");
  return () => store.entries.set(JSON.stringify(key), { key, value });
}

const keyOf = (value: Record<string, DatabaseKey>, path: string | string[]) =>
  typeof path === "string" ? value[path] : (path.map((field) => value[field]) as DatabaseKey);

function select(store: Store, range?: KeyRange) {
  const entries = [...store.entries.values()].sort((a, b) => compareKeys(a.key, b.key));
  if (!range) return entries;
  return entries.filter(({ key }) => compareKeys(range.from, key) <= 0 && compareKeys(key, range.to) <= 0);
}

/** The order of the real database: numbers, then texts, then lists part by part. */
function compareKeys(a: DatabaseKey, b: DatabaseKey): number {
  if (Array.isArray(a) && Array.isArray(b)) {
    for (let index = 0; index < Math.min(a.length, b.length); index++) {
      const order = compareKeys(a[index], b[index]);
      if (order !== 0) return order;
    }
    return a.length - b.length;
  }
  const rank = (key: DatabaseKey) => (typeof key === "number" ? 0 : typeof key === "string" ? 1 : 2);
  if (rank(a) !== rank(b)) return rank(a) - rank(b);
  return a < b ? -1 : a > b ? 1 : 0;
}
