import { openDB, type IDBPDatabase, type IDBPObjectStore } from "idb";
import { SLICE } from "./inSlices";
import type { Database, DatabaseChange, DatabaseKey, Databases, KeyRange, StoreShape } from "./platform";

export const browserDatabases: Databases = {
  async open(name, version, stores, onClosed) {
    const connection = new Connection(name, version, stores, onClosed);
    await connection.get();
    return database(connection);
  },
};

/** One connection, opened again when the browser or a newer version of the program has closed it. */
class Connection {
  #open: Promise<IDBPDatabase> | null = null;
  #connect: () => Promise<IDBPDatabase>;

  constructor(name: string, version: number, stores: StoreShape[], onClosed?: () => void) {
    this.#connect = () =>
      openDB(name, version, {
        upgrade(db, _, __, transaction) {
          // Where it fails, so does the opening.
          transaction.done.catch(() => {});
          for (const store of stores)
            if (!db.objectStoreNames.contains(store.name)) db.createObjectStore(store.name, { keyPath: store.keyPath });
        },
        // Another window needs a newer version and waits for this one to let go.
        blocking: () => this.close(),
        terminated: () => {
          this.#forget();
          onClosed?.();
        },
      });
  }

  get(): Promise<IDBPDatabase> {
    this.#open ??= this.#connect();
    this.#open.catch(() => this.#forget());
    return this.#open;
  }

  close() {
    this.#open?.then((db) => db.close()).catch(() => {});
    this.#forget();
  }

  #forget() {
    this.#open = null;
  }
}

function database(connection: Connection): Database {
  return {
    get: (store, key) => untilClosed(connection, (db) => ask(db, store, (from) => from.get(key))),
    getAll: (store, range) => untilClosed(connection, (db) => ask(db, store, (from) => from.getAll(toRange(range)))),
    keys: (store, range) =>
      untilClosed(connection, (db) =>
        ask(db, store, (from) => from.getAllKeys(toRange(range)) as Promise<DatabaseKey[]>),
      ),
    async write(changes) {
      if (changes.length > 0) await untilClosed(connection, (db) => writeAll(db, changes));
    },
    close: () => connection.close(),
  };
}

/**
 * Fails also when the browser closes the database: what begins in just that moment is neither done nor refused, and all
 * that comes later would wait for it.
 */
async function untilClosed<T>(connection: Connection, work: (db: IDBPDatabase) => Promise<T>): Promise<T> {
  const db = await connection.get();
  const done = work(db);
  return new Promise((resolve, reject) => {
    const fail = () => reject(new DOMException("The browser has closed the database.", "AbortError"));
    db.addEventListener("close", fail);
    done.finally(() => db.removeEventListener("close", fail)).then(resolve, reject);
  });
}

/**
 * Asks one thing. A transaction that is not committed ends only once the page has heard of each step; a page that is
 * halted before that would hold up every other one.
 */
function ask<T>(db: IDBPDatabase, name: string, question: (from: IDBPObjectStore) => Promise<T>): Promise<T> {
  const transaction = db.transaction(name);
  const answer = question(transaction.store as unknown as IDBPObjectStore);
  transaction.commit();
  return answer;
}

const toRange = (range?: KeyRange) => range && IDBKeyRange.bound(range.from, range.to);

/** Each value is copied on the page as it is put, so an import of many MB goes in slices, all in one transaction. */
async function writeAll(db: IDBPDatabase, changes: DatabaseChange[]) {
  const names = [...new Set(changes.map((change) => change.store))];
  const transaction = db.transaction(names, "readwrite", { durability: "strict" });
  const steps: Promise<unknown>[] = [];
  let since = performance.now();
  try {
    for (const change of changes) {
      if (steps.length > 0 && performance.now() - since >= SLICE) {
        // Only its own requests may be awaited: any other pause would end the transaction.
        await Promise.all(steps);
        since = performance.now();
      }
      const store = transaction.objectStore(change.store);
      if ("clear" in change) steps.push(store.clear());
      else if ("remove" in change)
        steps.push(store.delete(isRange(change.remove) ? toRange(change.remove)! : change.remove));
      else steps.push(store.put(change.put, change.key));
    }
    transaction.commit();
  } catch (error) {
    // A value that cannot be stored: the changes before it must not stay.
    const ended = Promise.allSettled([transaction.done, ...steps]);
    try {
      transaction.abort();
    } catch {
      // The browser has broken it off already, as on a full disk.
    }
    await ended;
    throw transaction.error ?? error;
  }
  await Promise.all([transaction.done, ...steps]);
}

const isRange = (key: DatabaseKey | KeyRange): key is KeyRange => typeof key === "object" && !Array.isArray(key);
