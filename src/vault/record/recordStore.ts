import type { Platform } from "@/platform/platform";
import type { Bytes } from "../cipher/base64";
import type { CipherText } from "../cipher/cipher";
import type { Fields } from "../journal/journalOps";
import type { Keeper, Kept, SaveJob } from "../keeper/keeper";
import { createLayouts } from "../keeper/layouts";
import { type KeyWrap, OLD_VAULT_KEY, type StoredHead, VAULT_PREFIX, vaultKey } from "./vaultRecord";

/** "full" when the device has no room left, "refused" for any other failure. */
export type Outcome = "ok" | "full" | "refused";

/** Several records on their way into the device's storage, which has no transactions: all of them in one text. */
const UNDER_WAY = "ravelkit.vaultChange";

export type RecordStore = ReturnType<typeof createRecordStore>;

/**
 * The records of all businesses, kept in the device's database; its storage of small texts steps in where that fails.
 * The page knows the head of each; everything else is the keeper's.
 */
export function createRecordStore({ storage }: Pick<Platform, "storage">, keeper: Keeper) {
  const layouts = createLayouts(keeper.learn);
  let heads: Record<string, StoredHead> = {};
  let complete = false;

  const isCopy = (key: string) => key.startsWith(VAULT_PREFIX) && key !== OLD_VAULT_KEY;

  function finishChange() {
    const text = storage.get(UNDER_WAY);
    if (text === null) return;
    for (const [key, record] of Object.entries(JSON.parse(text) as Record<string, string>)) storage.set(key, record);
    storage.remove(UNDER_WAY);
  }

  async function accept({ heads: changed, local }: Kept): Promise<Outcome> {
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
    return "ok";
  }

  /** Changes who of the staff can open a business. */
  const rewrap = async (bizId: string, wraps: Record<string, KeyWrap>) =>
    accept(await keeper.rewrap(vaultKey(bizId), wraps));

  return {
    /**
     * Looks for all records. With `settle`, what the storage holds moves into the database. `older` are records found
     * elsewhere. Answers which of them are in the database now.
     */
    async load(deviceSalt: string, settle: boolean, older: Record<string, string> = {}): Promise<string[]> {
      if (settle) finishChange();
      const copies = { ...older };
      for (const key of storage.keys()) if (isCopy(key)) copies[key] = storage.get(key) ?? "";
      const found = await keeper.load(copies, deviceSalt, settle);
      heads = found.heads;
      complete = found.inDatabase;
      for (const key of found.moved) if (isCopy(key)) storage.remove(key);
      return found.moved;
    },

    /** False when the database could not be read, so that a missing record may still be there. */
    isComplete: () => complete,

    readHead: (bizId: string): StoredHead | null => heads[vaultKey(bizId)] ?? null,

    /** Writes a business. */
    async save(bizId: string, document: Fields, job: Omit<SaveJob, "key" | "layout">): Promise<Outcome> {
      const write = async () => keeper.save({ key: vaultKey(bizId), layout: await layouts.describe(document), ...job });
      let kept = await write();
      if (kept === "unknown") {
        layouts.forget();
        kept = await write();
      }
      return kept === "unknown" ? "refused" : accept(kept);
    },

    /** The owner's document, and the key pair of the business where it can be opened. Throws for a wrong PIN. */
    async openOwner(bizId: string, secret: string) {
      const opened = await keeper.openOwner(vaultKey(bizId), secret);
      const document = parseDocument(opened.document);
      void keeper.learnOpened(layouts.adopt(document)).catch(() => undefined);
      return { document, keyPair: opened.keyPair };
    },
    openStaff: async (bizId: string, businessKey: string) =>
      parseDocument((await keeper.openStaff(vaultKey(bizId), businessKey)).document),

    rewrap,

    replaceOwner: async (bizId: string, salt: string, owner: CipherText, ownerWrap: CipherText | null) =>
      accept(await keeper.replaceOwner(vaultKey(bizId), salt, owner, ownerWrap)),

    /** Seals businesses under a new PIN, all or none. */
    async changeSecret(bizIds: string[], from: string, to: { secret: string; salt: string }) {
      // A copy left in the storage would come back after a power cut, with the old PIN, beside others with the new one.
      for (const bizId of bizIds)
        if (storage.get(vaultKey(bizId)) !== null) await rewrap(bizId, heads[vaultKey(bizId)].wraps);
      return accept(await keeper.changeSecret(bizIds.map(vaultKey), from, to));
    },

    /** The record as backups take it. */
    text: (bizId: string) => keeper.text(vaultKey(bizId)),

    async remove(bizId: string) {
      delete heads[vaultKey(bizId)];
      storage.remove(vaultKey(bizId));
      await keeper.remove(vaultKey(bizId)).catch(() => undefined);
    },

    async clear() {
      heads = {};
      for (const key of storage.keys()) if (isCopy(key)) storage.remove(key);
      storage.remove(UNDER_WAY);
      await keeper.clear().catch(() => undefined);
    },

    async forget() {
      layouts.forget();
      await keeper.forget();
    },

    /** Another window has the vault: what is being written is given up, until the records are loaded again. */
    async stop() {
      layouts.forget();
      await keeper.stop();
    },
  };
}

/** Reads a decrypted document. */
const parseDocument = (text: Bytes): Fields => JSON.parse(new TextDecoder().decode(text)) as Fields;
