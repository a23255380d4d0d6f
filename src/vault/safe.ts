import { createQueue } from "@/base/queue";
import { EMPTY_STATE, type BusinessDocument, PERSISTED_KEYS, isNewerList } from "@/store/records/document";
import type { Slice } from "@/store/slice";
import { type SyncBases, createSyncBases } from "./backup/cloud/syncBase";
import { type ChatRecords, createChatRecords } from "./chat/chatRecords";
import { type Cipher, createCipher } from "./cipher/cipher";
import { joinKeys, randomKeyB64, splitKeys } from "./cipher/keys";
import { type Journal, createJournal } from "./journal/journal";
import type { Fields } from "./journal/journalOps";
import type { JournalKeys } from "./journal/openEntry";
import { wholeValue } from "./journal/wholeRecords";
import { onDemand } from "./onDemand";
import { type Boxing, createBoxing } from "./staff/boxing";
import type { Keeper } from "./keeper/keeper";
import { pageKeeper } from "./keeper/pageKeeper";
import type { Marks } from "./marks/marks";
import { type RecordStore, createRecordStore } from "./record/recordStore";
import { META_KEY, type RecordHead, type VaultMeta, listedOnes } from "./record/vaultRecord";
import { type WindowLock, createWindowLock } from "./lock/windowLock";
import { readSmall } from "./shared/smallTexts";
import { type VaultServices, notConfigured } from "./services";

/** What a session holds in memory, and nothing else does. */
export interface HeldKeys {
  kind: "owner" | "staff";
  /** The owner's PIN or passphrase, and the salt his copies are written with. Empty for staff. */
  secret: string;
  salt: string;
  /** Business keys by business id. */
  business: Map<string, string>;
  /** Owner-only keys by business id. Staff have none. */
  ownerOnly: Map<string, string>;
  /** Records of which staff may see nothing, by business id and list; they go back into each save. */
  setAside: Map<string, Record<string, Fields[]>>;
  /** Businesses whose keys are new: their recovery keys have to be made again. */
  renewed: Set<string>;
  /** Businesses whose keys are in no stored record yet: after a crash nothing would open their journal. */
  unsaved: Set<string>;
}

export const newKeys = (kind: HeldKeys["kind"], secret = "", salt = ""): HeldKeys => ({
  kind,
  secret,
  salt,
  business: new Map(),
  ownerOnly: new Map(),
  setAside: new Map(),
  renewed: new Set(),
  unsaved: new Set(),
});

/** Ends a session: whatever is still under way for it, such as a long upload, holds no key any more. */
export function emptyKeys(keys: HeldKeys): void {
  keys.secret = "";
  for (const held of [keys.business, keys.ownerOnly, keys.setAside]) held.clear();
}

export interface VaultOptions {
  /** Handles whole businesses; in the app beside the page, else within it. */
  keeper?: Keeper;
  /** In place of the vault's own. */
  services?: Partial<VaultServices>;
  /** Fewer rounds make tests quick. A vault opens only with the rounds it was made with. */
  rounds?: { rounds: number; olderRounds: number };
}

/** Everything that the vault's actions share. */
export interface Safe extends Slice {
  cipher: Cipher;
  boxing: Boxing;
  marks: Marks;
  records: RecordStore;
  journal: Journal;
  bases: SyncBases;
  chats: ChatRecords;
  services: VaultServices;
  window: WindowLock;
  /** The keys of the working session; null while locked. */
  keys: HeldKeys | null;
  /** The logins that the last `staffAuth` found, with the business keys they open. */
  verified: { bizId: string; staffId: string; businessKey: string }[];
  /** Which time that this window took the vault the known records are from. */
  knownSince: number;
  /** Businesses deleted since the start: whatever is still under way for them writes nothing. */
  deleted: Set<string>;
  /** Businesses whose record was replaced by a backup: what this window has of them is outdated until it starts again. */
  replaced: Set<string>;
  mayWrite(bizId: string): boolean;
  /** Runs after everything else that changes records. A task must not wait for another one. */
  inTurn<T>(task: () => Promise<T>): Promise<T>;
  readMeta(): VaultMeta | null;
  /** False when the device did not take it. */
  writeMeta(meta: VaultMeta): boolean;
}

export function createSafe(
  slice: Slice,
  marks: Marks,
  options: VaultOptions,
  giveUp: () => Promise<void>,
  onLost: () => void,
): Safe {
  const { platform } = slice;
  const cipher = createCipher(options.rounds);
  const check = onDemand(async () => (await import("./staff/soundFields")).soundValue);
  const boxing = createBoxing(cipher, check.load);
  const keeper = options.keeper ?? pageKeeper(platform.databases, options.rounds);
  const window = createWindowLock(platform, giveUp, onLost);
  const deleted = new Set<string>();
  const replaced = new Set<string>();
  const mayWrite = (bizId: string) => window.isHeld() && !deleted.has(bizId) && !replaced.has(bizId);

  return {
    ...slice,
    cipher,
    boxing,
    marks,
    records: createRecordStore(platform, keeper),
    journal: createJournal(platform, cipher, boxing, mayWrite),
    bases: createSyncBases(platform.databases),
    chats: createChatRecords(platform.databases, mayWrite),
    services: { ...notConfigured },
    window,
    keys: null,
    verified: [],
    knownSince: -1,
    deleted,
    replaced,
    mayWrite,
    inTurn: createQueue(),
    readMeta() {
      const { salt, activeId, businesses } = Object(readSmall(platform.storage.get(META_KEY))) as Partial<VaultMeta>;
      if (typeof salt !== "string") return null;
      return { salt, activeId: typeof activeId === "string" ? activeId : null, businesses: listedOnes(businesses) };
    },
    writeMeta: (meta) => platform.storage.set(META_KEY, JSON.stringify(meta)) === "ok",
  };
}

/** Every field of a business as the store opens it. What the document lacks is empty, and what no page can show is out. */
export function openedDocument(document: Fields): BusinessDocument {
  const whole = (keys: string[]) => Object.fromEntries(keys.map((key) => [key, wholeValue(key, document[key])]));
  const newerLists = whole(Object.keys(document).filter(isNewerList)) as BusinessDocument["newerLists"];
  return { ...EMPTY_STATE, ...whole(PERSISTED_KEYS), newerLists };
}

/** Takes an opened key pair into the session. Older ones lack the owner-only key: then a new one is made. */
export function holdKeyPair(keys: HeldKeys, bizId: string, keyPair: string): void {
  const { sk, ok } = splitKeys(keyPair);
  keys.business.set(bizId, sk);
  if (ok) keys.ownerOnly.set(bizId, ok);
  else ensureOwnerOnlyKey(keys, bizId);
}

export function ensureOwnerOnlyKey(keys: HeldKeys, bizId: string): void {
  if (keys.ownerOnly.has(bizId)) return;
  keys.ownerOnly.set(bizId, randomKeyB64());
  keys.renewed.add(bizId);
  keys.unsaved.add(bizId);
}

/** The key pair in the head of a record, or beside a cloud copy; null when the secret does not open it. */
export async function openKeyPair(
  { cipher }: Safe,
  from: Pick<RecordHead, "salt" | "ownerWrap"> | null,
  secret: string,
): Promise<string | null> {
  if (!from?.ownerWrap) return null;
  const { iv, data } = from.ownerWrap;
  return cipher.decryptVault(secret, from.salt, iv, data).catch(() => null);
}

/** Makes both keys of a business that has none. */
export function makeKeys(keys: HeldKeys, bizId: string): void {
  keys.business.set(bizId, randomKeyB64());
  keys.renewed.add(bizId);
  keys.unsaved.add(bizId);
  ensureOwnerOnlyKey(keys, bizId);
}

/** The keys that a business's changes are written down with; null when it has none in this session. */
export function journalKeys(keys: HeldKeys | null, bizId: string): JournalKeys | null {
  const businessKey = keys?.business.get(bizId);
  return businessKey ? { businessKey, ownerOnlyKey: keys?.ownerOnly.get(bizId) ?? null } : null;
}

export const keyPairOf = (keys: HeldKeys, bizId: string): string | null => {
  const businessKey = keys.business.get(bizId);
  return businessKey ? joinKeys(businessKey, keys.ownerOnly.get(bizId)) : null;
};
