import type { Database, DatabaseChange, Databases } from "@/platform/platform";
import {
  type RecordMap,
  type VaultRecord,
  composeRecord,
  damagedRecord,
  parseRecord,
  recordFromMap,
} from "./recordFormat";

/** A record of the database; older ones hold a text and no map. */
interface Entry {
  k: string;
  v: string | Blob;
  h?: RecordMap;
}

const STORE = "blobs";

/** The database of the records. Every call fails when the device's database does. */
export function createRecordDatabase(databases: Databases, onClosed?: () => void) {
  let opening: Promise<Database> | null = null;
  /** Aborted when the browser closes the database: copies that were read from it before never answer again. */
  let connection = new AbortController();
  const readBy = new WeakMap<Blob, AbortSignal>();
  const isLost = (copy: Blob | null) => copy !== null && readBy.get(copy)?.aborted === true;

  const database = () => {
    opening ??= databases.open("ravelkit-vault", 1, [{ name: STORE, keyPath: ["k"] }], () => {
      connection.abort();
      connection = new AbortController();
      onClosed?.();
    });
    opening.catch(() => (opening = null));
    return opening;
  };
  const write = async (changes: DatabaseChange[]) => (await database()).write(changes);

  const toPut = (key: string, record: VaultRecord) => {
    const { text, map } = composeRecord(record);
    return { store: STORE, put: { k: key, v: text, h: map } satisfies Entry };
  };

  async function readAll(deviceSalt: string): Promise<Map<string, VaultRecord>> {
    const found = new Map<string, VaultRecord>();
    const read = async ({ v, h }: Entry) =>
      (h && typeof v !== "string" && recordFromMap(v, h)) || parseRecord(await asText(v), deviceSalt);
    const { signal } = connection;
    for (const entry of await (await database()).getAll<Entry>(STORE)) {
      const record = await read(entry).catch(() => damagedRecord(entry.v));
      for (const copy of [record.owner, record.staff]) if (copy) readBy.set(copy, signal);
      found.set(entry.k, record);
    }
    return found;
  }

  return {
    readAll,

    /** The record with copies that can be read: null where the browser has deleted one. */
    async readable(key: string, record: VaultRecord): Promise<VaultRecord> {
      if (!isLost(record.owner) && !isLost(record.staff)) return record;
      const { owner = null, staff = null } = (await readAll("")).get(key) ?? {};
      return {
        ...record,
        owner: isLost(record.owner) ? owner : record.owner,
        staff: isLost(record.staff) ? staff : record.staff,
      };
    },

    /** Fails when the browser closes the database while copies are being read. */
    async reading<T>(task: Promise<T>): Promise<T> {
      const { signal } = connection;
      return new Promise((resolve, reject) => {
        const fail = () => reject(signal.reason as Error);
        signal.addEventListener("abort", fail);
        task.finally(() => signal.removeEventListener("abort", fail)).then(resolve, reject);
      });
    },

    /** All records in one transaction, or none. */
    put: (records: Map<string, VaultRecord>) => write([...records].map(([key, record]) => toPut(key, record))),

    /**
     * Takes over a copy of the device's storage, and makes sure that it can be read again. False when there is no room
     * for it; it then stays where it is.
     */
    async take(key: string, record: VaultRecord): Promise<boolean> {
      const change = toPut(key, record);
      const isWritten = await write([change]).then(
        () => true,
        () => false,
      );
      if (!isWritten) return false;
      const back = await (await database()).get<Entry>(STORE, [key]);
      if (!back || (await asText(back.v)) !== (await change.put.v.text())) throw new Error("read-back differs");
      return true;
    },

    remove: (key: string) => write([{ store: STORE, remove: [key] }]),
    clear: () => write([{ store: STORE, clear: true }]),
  };
}

/** Whether a database that did not open is there all the same, as on a full disk; else it is missing or forbidden. */
export const isFailingDatabase = (error: unknown): boolean =>
  error instanceof DOMException && !["SecurityError", "InvalidStateError"].includes(error.name);

/** On a full disk a browser does not even open what is there. */
export const isFullDisk = (error: unknown): boolean =>
  error instanceof DOMException && error.name === "QuotaExceededError";

const asText = async (text: string | Blob) => (typeof text === "string" ? text : text.text());
