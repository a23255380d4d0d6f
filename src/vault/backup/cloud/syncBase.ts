import { createQueue } from "@/base/queue";
import type { Database, DatabaseChange, Databases } from "@/platform/platform";
import type { OwnerCopy } from "../../keeper/sealedCopy";
import { wholeFile } from "../../record/wholeFile";

/** What this device last knew to be the cloud copy of a business. See docs/cloud-copy.md. */
export interface SyncBase {
  /** Absent while no copy is known to have been on the server. */
  blob?: OwnerCopy;
  /** That copy's version; empty without one. */
  at: string;
  /** When device and server last agreed; empty when they never did. */
  syncedAt: string;
  /** The account whose copy it is. */
  uid: string;
  /** An upload whose reply has not come, and the `iv` by which it is known on the server. */
  pending?: OwnerCopy & { sentAs: string };
  /** A download that is being taken over, and some records by which to tell after a crash that it was. */
  arriving?: { blob: OwnerCopy; at: string; brings: [list: string, id: string][] };
}

const STORE = "base";

export type SyncBases = ReturnType<typeof createSyncBases>;

/** The time of the last agreement in milliseconds; 0 when there was none, or the clock has been put back since. */
export function agreementOf({ syncedAt }: SyncBase): number {
  const time = Date.parse(syncedAt);
  return time <= Date.now() ? time : 0;
}

async function withCopies(base: SyncBase, anew: (copy: OwnerCopy) => Promise<OwnerCopy>): Promise<SyncBase> {
  const { blob, pending, arriving } = base;
  return {
    ...base,
    ...(blob && { blob: await anew(blob) }),
    ...(pending && { pending: { ...(await anew(pending)), sentAs: pending.sentAs } }),
    ...(arriving && { arriving: { ...arriving, blob: await anew(arriving.blob) } }),
  };
}

/** Keeps the `SyncBase` of each business. Nothing here throws: what cannot be read counts as missing. */
export function createSyncBases(databases: Databases) {
  async function inDatabase<T>(task: (database: Database) => Promise<T>): Promise<T> {
    const database = await databases.open("ravelkit-sync", 1, [{ name: STORE }]);
    return task(database).finally(() => database.close());
  }
  const inTurn = createQueue();
  // Reading a copy takes its time, and what is removed meanwhile must stay away.
  const change = (next: () => DatabaseChange | Promise<DatabaseChange>) =>
    inTurn(() => inDatabase(async (database) => database.write([await next()]))).then(
      () => true,
      () => false,
    );
  const read = (bizId: string) => inDatabase((database) => database.get<SyncBase>(STORE, bizId)).catch(() => undefined);
  const remove = (bizId: string) => change(() => ({ store: STORE, remove: bizId }));

  /** A base that cannot be renewed goes: merging against a stale one would count sales twice. */
  async function write(bizId: string, base: SyncBase) {
    const whole = async (copy: OwnerCopy) => ({ ...copy, data: await wholeFile(copy.data) });
    const isWritten = await change(async () => ({ store: STORE, put: await withCopies(base, whole), key: bizId }));
    if (!isWritten) await remove(bizId);
  }

  return {
    read,
    write,
    remove,
    clear: () => change(() => ({ store: STORE, clear: true })),

    /** Moves the copies of a base to a new PIN. One that the old PIN does not open stays as it is. */
    async reseal(bizId: string, anew: (copy: OwnerCopy) => Promise<OwnerCopy>) {
      const base = await read(bizId);
      if (base) await write(bizId, await withCopies(base, (copy) => anew(copy).catch(() => copy)));
    },

    /** When the business last agreed with its cloud copy, in milliseconds; null when it has no base. */
    async agreedAt(bizId: string): Promise<number | null> {
      const base = await read(bizId);
      return base ? agreementOf(base) : null;
    },
  };
}
