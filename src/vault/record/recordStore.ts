import { createPauses } from "@/platform/inSlices";
import type { Platform } from "@/platform/platform";
import type { Bytes } from "../cipher/base64";
import type { CipherText } from "../cipher/cipher";
import type { Fields } from "../journal/journalOps";
import type { JournalKeys } from "../journal/openEntry";
import { type FieldValues, createReader } from "../keeper/documentText";
import type { Keeper, Written, SaveJob } from "../keeper/keeper";
import { createLayouts } from "../keeper/layouts";
import type { CopyKey, OwnerCopy, OwnersKey, SealedCopy } from "../keeper/sealedCopy";
import { readSmall } from "../shared/smallTexts";
import { type KeyWrap, OLD_VAULT_KEY, type StoredHead, VAULT_PREFIX, reached, vaultKey } from "./vaultRecord";

/**
 * "aside" when the database refused and only the storage took the record, which on a full disk it never writes. "full"
 * when the storage has no room left, "refused" for any other failure.
 */
export type Outcome = "ok" | "aside" | "full" | "refused";

/** Several records on their way into the device's storage, which has no transactions: all of them in one text. */
const UNDER_WAY = "ravelkit.vaultChange";

/** Enough for the keeper never to wait for the page. */
const PIECES_AHEAD = 6;

/** A document with the owner's copy that it was read from, and the secret that opened it. */
interface DownloadedDocument {
  document: Fields;
  copy: OwnerCopy;
  secret: string;
}

type Save = Omit<SaveJob, "key" | "layout">;

/** Whether the download is all that a save would seal. */
const serves = (download: DownloadedDocument, document: Fields, { owner, staff, salt }: Save) =>
  !staff &&
  owner?.secret === download.secret &&
  salt === download.copy.salt &&
  Object.keys({ ...download.document, ...document }).every((name) => document[name] === download.document[name]);

export type RecordStore = ReturnType<typeof createRecordStore>;

/**
 * The records of all businesses, kept in the device's database; its storage of small texts steps in where that fails.
 * The page knows the head of each; everything else is the keeper's.
 */
export function createRecordStore({ storage }: Pick<Platform, "storage">, keeper: Keeper) {
  const layouts = createLayouts(keeper.learn);
  let heads: Record<string, StoredHead> = {};
  let complete = false;
  let isFull = false;
  let download: DownloadedDocument | null = null;

  const isCopy = (key: string) => key.startsWith(VAULT_PREFIX) && key !== OLD_VAULT_KEY;

  function finishChange() {
    for (const [key, record] of Object.entries(Object(readSmall(storage.get(UNDER_WAY)))))
      if (isCopy(key) && typeof record === "string") storage.set(key, record);
    storage.remove(UNDER_WAY);
  }

  async function accept({ heads: changed, local, isRefused }: Written): Promise<Outcome> {
    // The keeper goes on with the new records even when the device takes none of them, and so does the page.
    heads = { ...heads, ...changed };
    const texts: Record<string, string> = {};
    for (const [key, text] of Object.entries(local)) texts[key] = await text.text();
    const several = Object.keys(texts).length > 1;
    if (several) {
      const outcome = storage.set(UNDER_WAY, JSON.stringify(texts));
      if (outcome !== "ok") return outcome;
      finishChange();
    } else
      for (const [key, text] of Object.entries(texts)) {
        const outcome = storage.set(key, text);
        if (outcome !== "ok") return outcome;
      }
    for (const key of Object.keys(changed)) if (!(key in texts)) storage.remove(key);
    return isRefused ? "aside" : "ok";
  }

  /** Changes who of the staff can open a business. */
  const rewrap = async (bizId: string, wraps: Record<string, KeyWrap>) =>
    accept(await keeper.rewrap(vaultKey(bizId), wraps));

  /**
   * Looks for all records. With `takeIn`, what the storage holds moves into the database. `older` are records found
   * elsewhere. Answers which of them are in the database now.
   */
  async function load(deviceSalt: string, takeIn: boolean, older: Record<string, string> = {}): Promise<string[]> {
    if (takeIn) finishChange();
    const copies = { ...older };
    for (const key of storage.keys()) if (isCopy(key)) copies[key] = storage.get(key) ?? "";
    const found = await keeper.load(copies, deviceSalt, takeIn);
    heads = found.heads;
    complete = found.inDatabase;
    isFull = found.isFull;
    for (const key of found.moved) if (isCopy(key)) storage.remove(key);
    return found.moved;
  }

  /**
   * Reads a text that the keeper has opened, while that prepares the next pieces. What `adopt` numbers, the keeper learns
   * by these numbers.
   */
  async function read(reading: number, adopt?: (found: FieldValues[]) => number): Promise<Fields> {
    const reader = createReader();
    const pause = createPauses();
    const ask = () => {
      const piece = keeper.readOn(reading);
      piece.catch(() => undefined);
      return piece;
    };
    const asked = Array.from({ length: PIECES_AHEAD }, ask);
    let first: number | undefined;
    try {
      for (let piece = await asked.shift()!; piece; piece = await asked.shift()!) {
        asked.push(ask());
        reader.add(piece);
        await pause();
      }
      const { document, found } = reader.parsed();
      first = adopt?.(found);
      return document;
    } finally {
      void keeper.endReading(reading, first).catch(() => undefined);
    }
  }

  return {
    load,
    /** Reads a document. The text is given away. */
    readText: async (text: Bytes) => read(await keeper.openText({ text })),
    findFields: keeper.findFields,

    /** False when the database could not be read, so that a missing record may still be there. */
    isComplete: () => complete,
    /** The disk is too full to tell whether there are records. */
    isFull: () => isFull,

    readHead: (bizId: string): StoredHead | null => heads[vaultKey(bizId)] ?? null,

    /** The businesses that have a record, the one saved last first. */
    storedIds: (): string[] =>
      Object.keys(heads)
        .toSorted((a, b) => reached(heads[b]) - reached(heads[a]))
        .map((key) => key.slice(VAULT_PREFIX.length)),

    /** Writes a business. */
    async save(bizId: string, document: Fields, job: Save): Promise<Outcome> {
      const key = vaultKey(bizId);
      if (download && !serves(download, document, job)) download = null;
      const owner = download && job.owner && { ...job.owner, copy: download.copy };
      const write = async () =>
        keeper.save(
          owner ? { key, layout: [], ...job, owner } : { key, layout: await layouts.describe(document), ...job },
        );
      let kept = await write();
      if (kept === "unknown") {
        layouts.forget();
        kept = await write();
      }
      const outcome = kept === "unknown" ? "refused" : await accept(kept);
      if (outcome !== "aside" || complete) return outcome;
      // The database did not even open so far; there may be room by now.
      return (await load(job.salt, true)).includes(key) ? "ok" : outcome;
    },

    /** Until the document changes, saves of the owner's copy alone take the one that it came in, and seal nothing. */
    noteDownload: (known: DownloadedDocument) => void (download = known),

    /** Does ahead what the next save of this document would. */
    prepare: async (document: Fields, { secret, salt }: OwnersKey, staff: JournalKeys) =>
      keeper.prepare(await layouts.describe(document), { secret, salt }, staff),

    /** Reads a business from the disk while its PIN is being typed. */
    readAhead: (bizId: string) => void keeper.readAhead(vaultKey(bizId)).catch(() => undefined),
    /** Decrypts it while the hand moves on to the button, if that is its PIN. */
    openAhead: (bizId: string, secret: string) => void keeper.openAhead(vaultKey(bizId), secret).catch(() => undefined),

    /** The owner's document and the key pair of the business, each where it can be opened; null for a wrong PIN. */
    async openOwner(bizId: string, secret: string) {
      const opened = await keeper.openOwner(vaultKey(bizId), secret);
      if (!opened) return null;
      const { reading, keyPair } = opened;
      return { document: reading === null ? null : await read(reading, layouts.adopt), keyPair };
    },
    openStaff: async (bizId: string, businessKey: string) => read(await keeper.openStaff(vaultKey(bizId), businessKey)),

    /** A stored copy as it goes to a server, with the head of its record. */
    sealedCopy: (bizId: string, whose: "owner" | "staff") => keeper.sealedCopy(vaultKey(bizId), whose),
    /** The document of a copy that came from a server. Throws when the key does not open it. */
    openSealed: async (copy: SealedCopy, key: CopyKey) => read(await keeper.openSealed(copy, key)),
    readSealed: keeper.readSealed,
    snapshotBody: keeper.snapshotBody,
    isOwners: keeper.isOwners,
    resealCopy: keeper.resealCopy,
    mergeCopy: keeper.mergeCopy,
    compareCopy: keeper.compareCopy,
    areAlike: keeper.areAlike,

    rewrap,

    replace: async (bizId: string, text: string) => accept(await keeper.replace(vaultKey(bizId), text)),

    replaceOwner: async (bizId: string, owner: OwnerCopy, ownerWrap: CipherText, keepsStaffs: boolean) =>
      accept(await keeper.replaceOwner(vaultKey(bizId), owner, ownerWrap, keepsStaffs)),

    /** Seals businesses under a new PIN, all or none. */
    async changeSecret(bizIds: string[], from: string, to: { secret: string; salt: string }) {
      // A copy left in the storage would come back after a power cut, with the old PIN, beside others with the new one.
      for (const bizId of bizIds)
        if (storage.get(vaultKey(bizId)) !== null) await rewrap(bizId, heads[vaultKey(bizId)].wraps);
      return accept(await keeper.changeSecret(bizIds.map(vaultKey), from, to));
    },

    /** The record as backups take it. */
    text: (bizId: string) => keeper.text(vaultKey(bizId)),

    /** False when the database may still have the record. */
    async remove(bizId: string) {
      delete heads[vaultKey(bizId)];
      storage.remove(vaultKey(bizId));
      return succeeds(keeper.remove(vaultKey(bizId)));
    },

    async clear() {
      heads = {};
      for (const key of storage.keys()) if (isCopy(key)) storage.remove(key);
      storage.remove(UNDER_WAY);
      return succeeds(keeper.clear());
    },

    async forget() {
      download = null;
      layouts.forget();
      await keeper.forget();
    },

    /** Another window has the vault: what is being written is given up, until the records are loaded again. */
    async stop() {
      download = null;
      layouts.forget();
      await keeper.stop();
    },
  };
}

const succeeds = (task: Promise<void>) =>
  task.then(
    () => true,
    () => false,
  );
