import type { Databases } from "@/platform/platform";
import type { Bytes } from "../cipher/base64";
import { type CipherBytes, type CipherText, createCipher } from "../cipher/cipher";
import { businessKeyId, splitKeys } from "../cipher/keys";
import type { JournalKeys } from "../journal/openEntry";
import { createBoxing } from "../staff/boxing";
import { valueTexts } from "./documentText";
import { createLastSealed } from "./lastSealed";
import { createOpenedBoxes, sealingId } from "./openedBoxes";
import { createReadings } from "./readings";
import type { OwnerCopy, OwnersKey, SealedCopy } from "./sealedCopy";
import { createTravelling } from "./travelling";
import { type TextLayout, UnknownRecord, createTextCache } from "./textCache";
import { createRecordDatabase, isFailingDatabase, isFullDisk } from "../record/recordDatabase";
import {
  type VaultRecord,
  composeRecord,
  copyOf,
  headOf,
  joinCopy,
  parseRecord,
  readCopy,
  splitCopy,
} from "../record/recordFormat";
import { type KeyWrap, type RecordHead, type StoredHead, reached } from "../record/vaultRecord";
import { wholeFile } from "../record/wholeFile";

/** What was written: the heads as they are now, and the texts that the database did not take. */
export interface Written {
  heads: Record<string, StoredHead>;
  local: Record<string, Blob>;
  /** The device has a database, and it refused. */
  isRefused: boolean;
}

/** A save. A copy that is not asked for stays as it is. */
export interface SaveJob {
  key: string;
  layout: TextLayout;
  salt: string;
  wraps: Record<string, KeyWrap>;
  jw: RecordHead["jw"];
  /** With `copy`, that is the document under this secret and salt already. */
  owner?: { secret: string; keyPair: string; copy?: SealedCopy };
  /** Without an owner-only key the document is staff's own and sealed already. */
  staff?: JournalKeys;
  /** It goes into the database or nowhere, where there is one. */
  hasNewSecret?: boolean;
}

export type Keeper = ReturnType<typeof createKeeper>;

/**
 * Handles whole businesses: encrypts, writes, reads and decrypts them. In the app it runs in a worker, so that the page
 * never waits for it; the page holds on to the heads of the records only. Calls must not overlap. `holder` tells which
 * window has the vault; it fails where the browser does not know.
 */
export function createKeeper(
  databases: Databases,
  rounds?: { rounds: number; olderRounds: number },
  holder: () => Promise<string | undefined> = async () => undefined,
) {
  const cipher = createCipher(rounds);
  const boxing = createBoxing(cipher);
  const texts = createTextCache(boxing);
  const sealed = createLastSealed();
  const boxes = createOpenedBoxes(cipher, texts);
  const readings = createReadings();
  const database = createRecordDatabase(databases, boxes.forget);
  let records = new Map<string, VaultRecord>();
  /** False when the records could not be read; then nothing may be written over them. */
  let inDatabase = false;
  let hasDatabase = false;
  let isStopped = false;
  /** The window that had the vault when the records were read. */
  let reader: string | undefined;
  /** An owner's copy that was read while the lock screen waits for the PIN, and its text once the right one is typed. */
  let ahead: {
    copy: Blob;
    read: Promise<CipherBytes | null>;
    opened?: { secret: string; document: Promise<Bytes> };
  } | null = null;

  /** A record whose copies can be read. What was read ahead takes the place of an owner's copy that the browser has deleted. */
  async function readable(key: string): Promise<VaultRecord | undefined> {
    const record = records.get(key);
    const renewed = record && (await database.readable(key, record));
    if (!renewed || renewed === record) return renewed;
    const read = !renewed.owner && ahead?.copy === record.owner && (await ahead.read);
    if (read) renewed.owner = copyOf(read);
    records.set(key, renewed);
    return renewed;
  }

  /** Ends with what is being decrypted ahead: nobody can break that off. */
  let opening: Promise<unknown> = Promise.resolve();

  const readOwners = async (copy: Blob) => (ahead?.copy === copy && (await ahead.read)) || readCopy(copy);

  /**
   * All records in one transaction, or none. Where the database fails, the page may store the texts itself; but not under
   * a new PIN, which a storage that is written late would take back.
   */
  async function put(changed: Map<string, VaultRecord>, hasNewSecret = false): Promise<Written> {
    const local: Written["local"] = {};
    // What cannot be read stays as it is: the other copy may be sound. Beside the page, nobody waits for a long read.
    const whole = async (copy: Blob | null) => copy && database.reading(wholeFile(copy, copy.size).catch(() => copy));
    for (const [key, record] of changed) {
      const { owner, staff } = await database.readable(key, record);
      changed.set(key, { ...record, owner: await whole(owner), staff: await whole(staff) });
    }
    // A page that was halted hears only later that the vault was taken from it.
    if (reader && (await holder().catch(() => reader)) !== reader) isStopped = true;
    if (isStopped) throw new Error("Another window has the vault.");
    try {
      if (!inDatabase) throw new Error("The database could not be read.");
      await database.put(changed);
    } catch (error) {
      if (hasDatabase && hasNewSecret) throw error;
      for (const [key, record] of changed) local[key] = composeRecord(record).text;
    }
    for (const [key, record] of changed) records.set(key, record);
    return { heads: headsOf(changed), local, isRefused: hasDatabase && Object.keys(local).length > 0 };
  }

  /** Either part is null when it is damaged; the other one proves that the secret is right. Null for a wrong secret. */
  async function decryptOwner(
    key: string,
    secret: string,
  ): Promise<{ document: Bytes | null; keyPair: string | null } | null> {
    const record = await readable(key);
    if (!record) return null;
    const { head, owner } = record;
    const { salt, ownerWrap } = head;
    const known = ahead?.copy === owner && ahead.opened?.secret === secret ? ahead.opened.document : null;
    const open = async () => owner && (known ?? cipher.openOwnerCopy(secret, salt, readOwners(owner)));
    const document = await open().catch(() => null);
    const keyPair = ownerWrap
      ? await cipher.decryptVault(secret, salt, ownerWrap.iv, ownerWrap.data).catch(() => null)
      : null;
    if (!document && !keyPair) {
      // One digit away, it tells the right one to whoever comes next.
      cipher.clearKeyCache();
      return null;
    }
    ahead = null;
    return { document, keyPair };
  }

  const sealOwners = (layout: TextLayout, secret: string, salt: string) =>
    sealed.copy("owner", layout, [secret, salt], async () =>
      copyOf(await cipher.sealOwnerCopy(secret, salt, await texts.write(layout, null))),
    );

  const sealStaffs = (layout: TextLayout, keys: JournalKeys) =>
    sealed.copy("staff", layout, [keys.businessKey, keys.ownerOnlyKey], async () => {
      await database.reading(boxes.take(keys));
      return copyOf(await cipher.sealStaffCopy(keys.businessKey, await texts.write(layout, keys.ownerOnlyKey)));
    });

  async function openAhead(key: string, secret: string) {
    const read = ahead;
    if (!read || read.opened?.secret === secret) return;
    delete read.opened;
    cipher.clearKeyCache();
    if (!secret) return;
    const { salt, ownerWrap } = records.get(key)?.head ?? {};
    if (!salt || !ownerWrap || records.get(key)?.owner !== read.copy) return;
    await cipher.decryptVault(secret, salt, ownerWrap.iv, ownerWrap.data);
    if (ahead !== read) return;
    read.opened = { secret, document: cipher.openOwnerCopy(secret, salt, readOwners(read.copy)) };
    await read.opened.document;
  }

  const forget = async () => {
    ahead = null;
    await opening;
    texts.forget();
    sealed.forget();
    boxes.forget();
    cipher.clearKeyCache();
  };

  return {
    ...createTravelling(cipher, readings),

    /**
     * Finds all records: those of the database and the copies that the device's storage took in its place, the newer
     * one of each. With `takeIn`, such copies are moved into the database; `moved` can then leave the storage. With
     * `isFull` the disk was too full to read the database.
     */
    async load(copies: Record<string, string>, deviceSalt: string, takeIn: boolean) {
      const moved: string[] = [];
      let isFull = false;
      isStopped = false;
      reader = await holder().catch(() => undefined);
      const local = Object.entries(copies).map(([key, text]) => [key, parseRecord(text, deviceSalt)] as const);
      records = new Map(local);
      inDatabase = false;
      try {
        const found = await database.readAll(deviceSalt);
        for (const [key, record] of local) {
          const stored = found.get(key);
          if (!stored || isNewer(record, stored)) found.set(key, record);
          else if (takeIn && !record.damaged) moved.push(key);
        }
        records = found;
        if (takeIn)
          for (const [key, record] of found) {
            const isCopy = local.some(([copied, copy]) => copied === key && copy === record);
            if ((isCopy || record.oldest) && (await database.take(key, record)) && isCopy) moved.push(key);
          }
        inDatabase = hasDatabase = true;
      } catch (error) {
        // Until the next try the device's storage takes what is written.
        hasDatabase ||= isFailingDatabase(error);
        isFull = isFullDisk(error);
      }
      return { heads: headsOf(records), inDatabase, moved, isFull };
    },

    /** Takes the texts of records that `save` will name by number. */
    learn: async (first: number, newTexts: string[]) => texts.learn(first, newTexts),

    /** Encrypts and writes a business. "unknown" when the layout names records that were not learnt. */
    async save({ key, layout, salt, wraps, jw, owner, staff, hasNewSecret }: SaveJob): Promise<Written | "unknown"> {
      try {
        const before = records.get(key);
        const record: VaultRecord = {
          head: { salt, wraps, ownerWrap: before?.head.ownerWrap ?? null, jw, ownersKey: before?.head.ownersKey },
          owner: before?.owner ?? null,
          staff: before?.staff ?? null,
        };
        if (owner) {
          record.owner = owner.copy ? joinCopy(owner.copy) : await sealOwners(layout, owner.secret, salt);
          record.head.ownerWrap = await cipher.encryptVault(owner.secret, salt, owner.keyPair);
          const { ok } = splitKeys(owner.keyPair);
          if (ok) record.head.ownersKey = await businessKeyId(ok);
        }
        if (staff) record.staff = await sealStaffs(layout, staff);
        if (owner && staff?.ownerOnlyKey) record.head.boxedUnder = await sealingId(staff.ownerOnlyKey);
        if (!owner?.copy) texts.tidy(layout);
        const kept = await put(new Map([[key, record]]), hasNewSecret);
        // The copy itself may be what the device could not read or write.
        if (kept.isRefused) sealed.forget();
        return kept;
      } catch (error) {
        sealed.forget();
        if (error instanceof UnknownRecord) return "unknown";
        throw error;
      }
    },

    /** Seals both copies, which is most of the work of the save that follows. Writes nothing. */
    async prepare(layout: TextLayout, { secret, salt }: OwnersKey, staff: JournalKeys) {
      await sealOwners(layout, secret, salt);
      await sealStaffs(layout, staff);
    },

    /** Begins to read a business that is about to be opened, and does not wait for it. */
    async readAhead(key: string) {
      const copy = records.get(key)?.owner;
      ahead = copy ? { copy, read: database.reading(readCopy(copy)).catch(() => null) } : null;
    },

    /**
     * Begins to decrypt that business if this is its PIN, which the small key pair tells. Nobody learns whether it is. What
     * was typed before is forgotten.
     */
    openAhead(key: string, secret: string): Promise<void> {
      const opened = openAhead(key, secret);
      opening = Promise.allSettled([opening, opened]).then(() => undefined);
      return opened;
    },

    /** Begins to read the owner's copy, and answers the key pair of the business, each where it can be opened; else null. */
    async openOwner(key: string, secret: string) {
      const opened = await decryptOwner(key, secret);
      if (!opened) return null;
      const { document, keyPair } = opened;
      const reading = document && readings.begin(document);
      if (reading) boxes.begin(reading, records.get(key)!);
      return { reading, keyPair };
    },

    /** Begins to read the staff's copy. */
    async openStaff(key: string, businessKey: string): Promise<number> {
      const copy = (await readable(key))?.staff;
      ahead = null;
      if (!copy) throw new Error("There is no staff copy.");
      return readings.begin(await cipher.openStaffCopy(businessKey, await readCopy(copy)));
    },

    /** The next piece of a text that is being read, null at its end. */
    readOn: async (reading: number) => readings.next(reading),

    /** Ends a reading. With `first` the texts of its values are learnt, so that the first save need not send them. */
    async endReading(reading: number, first?: number) {
      const { text, fields } = readings.end(reading);
      if (first === undefined) return;
      texts.open(first, valueTexts(text, fields));
      boxes.end(reading, fields);
    },

    /** Puts an owner's copy from elsewhere in place of ours. The staff's stay only if it has the same keys. */
    async replaceOwner(key: string, owner: OwnerCopy, ownerWrap: CipherText, keepsStaffs: boolean): Promise<Written> {
      const before = keepsStaffs ? records.get(key) : undefined;
      const head = { salt: owner.salt, wraps: before?.head.wraps ?? {}, ownerWrap };
      return put(new Map([[key, { head, owner: joinCopy(owner), staff: before?.staff ?? null }]]));
    },

    /** Puts a whole record from a backup in place of ours. It may be under another PIN. */
    async replace(key: string, text: string): Promise<Written> {
      const record = parseRecord(text, "");
      if (record.damaged) throw new Error("This is no record.");
      return put(new Map([[key, record]]), true);
    },

    /** Changes who of the staff can open a business. */
    async rewrap(key: string, wraps: Record<string, KeyWrap>): Promise<Written> {
      const record = records.get(key);
      return record
        ? put(new Map([[key, { ...record, head: { ...record.head, wraps } }]]))
        : { heads: {}, local: {}, isRefused: false };
    },

    /**
     * Seals businesses under a new PIN, all in one write. Those that the old one does not open belong to another PIN and
     * stay as they are. The keys of a business do not change, so its staff copy stays too.
     */
    async changeSecret(keys: string[], from: string, to: { secret: string; salt: string }): Promise<Written> {
      const changed = new Map<string, VaultRecord>();
      for (const key of keys) {
        const opened = await decryptOwner(key, from);
        const record = records.get(key);
        if (!opened || !record) continue;
        const owner = opened.document
          ? copyOf(await cipher.sealOwnerCopy(to.secret, to.salt, opened.document))
          : record.owner;
        const ownerWrap = opened.keyPair && (await cipher.encryptVault(to.secret, to.salt, opened.keyPair));
        changed.set(key, { ...record, owner, head: { ...record.head, salt: to.salt, ownerWrap: ownerWrap || null } });
      }
      return put(changed, true);
    },

    /** One copy of a record as it is stored, to be sent to a server. */
    async sealedCopy(key: string, whose: "owner" | "staff") {
      const record = records.get(key);
      return record?.[whose] ? { ...(await splitCopy(record[whose])), head: record.head } : null;
    },

    /** The record's text, as backups take it; null once another window may have written a newer one. */
    text: async (key: string): Promise<Blob | null> => {
      const record = isStopped ? undefined : records.get(key);
      return record ? composeRecord(record).text : null;
    },

    async remove(key: string) {
      records.delete(key);
      await database.remove(key);
    },

    async clear() {
      records.clear();
      await database.clear();
    },

    /** Forgets every key and every text of a record. */
    forget,

    /** Writes nothing more, not even what is being encrypted, until the records are loaded again. */
    async stop() {
      isStopped = true;
      await forget();
    },
  };
}

const headsOf = (records: Map<string, VaultRecord>): Record<string, StoredHead> =>
  Object.fromEntries([...records].map(([key, record]) => [key, headOf(record)]));

/** A copy in the device's storage is there because the database failed; it never takes the place of an owner's copy. */
function isNewer(copy: VaultRecord, stored: VaultRecord): boolean {
  if (Boolean(copy.damaged) !== Boolean(stored.damaged)) return !copy.damaged;
  if (Boolean(copy.owner) !== Boolean(stored.owner)) return Boolean(copy.owner);
  const lead = reached(copy.head) - reached(stored.head);
  // With the same contents and another salt, the database has the new PIN.
  return lead > 0 || (lead === 0 && (copy.head.salt === stored.head.salt || !stored.head.jw));
}
