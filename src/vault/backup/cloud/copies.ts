import { persistedDocument } from "@/store/records/document";
import { type CloudCopy, restGetBiz, restPutBiz } from "../../account/api";
import { moveToAccount, noteMove, rememberAccount } from "../../account/remembered";
import { splitKeys } from "../../cipher/keys";
import type { Fields } from "../../journal/journalOps";
import type { CopyWithKeys, OwnerCopy } from "../../keeper/sealedCopy";
import type { Saving } from "../../record/saving";
import { type Safe, openKeyPair } from "../../safe";
import { formerPins, owedUnderNewPin, settle } from "../../account/unsettled";
import { type Push, isOpen } from "./push";
import type { SyncBase } from "./syncBase";

/** How a push ended. "held": it was not this device's turn to send. */
export type Pushed = "pushed" | "same" | "held" | "stopped";

export const OTHER_PIN = "The cloud copy was saved with a different owner PIN. Use the same PIN on both devices.";
export const OTHER_ACCOUNT = "This business belongs to another account.";
export const KEPT_SAVING = "Another device kept saving. Try again in a minute.";

/** The stored owner's copy; with the store's own document when that is what it holds. */
export interface Own {
  copy: CopyWithKeys;
  takenAt: string;
  document?: Fields;
}

export type Copies = ReturnType<typeof createCopies>;

/** The document alone, as a base keeps it. */
export const documentOf = ({ iv, data, salt }: OwnerCopy): OwnerCopy => ({ iv, data, salt });

/** The steps that every exchange of a copy is made of. */
export function createCopies(safe: Safe, saving: Saving) {
  const { records, bases, cipher, platform } = safe;
  const { storage } = platform;
  /** Versions that a session's PIN did not open; they are not downloaded again and again. */
  const shut = new WeakMap<object, string>();
  const nameOf = ({ bizId, keys }: Push, version: string) => [bizId, keys.salt, version].join();

  /** Whether the errand may still send anything. */
  const goesOn = ({ uid, bizId, isAsked }: Push) =>
    safe.mayWrite(bizId) && platform.signIn.currentUser()?.uid === uid && (isAsked || !safe.get().cloudOff);

  async function writeBase({ uid, bizId }: Push, base: Omit<SyncBase, "uid">) {
    if (safe.mayWrite(bizId)) await bases.write(bizId, { ...base, uid });
  }

  /** A download as the present PIN opens it: one under a former or `typed` PIN is sealed anew. Null when none opens it. */
  async function underPresentPin(
    { bizId, keys }: Pick<Push, "bizId" | "keys">,
    copy: CloudCopy,
    typed: string[] = [],
  ): Promise<CloudCopy | null> {
    const { secret, salt } = keys;
    if (!copy.ownerWrap || (await openKeyPair(safe, copy, secret))) return copy;
    const { ok } = splitKeys((await openKeyPair(safe, records.readHead(bizId), secret)) ?? "");
    for (const pin of [...typed, ...(await formerPins(storage, cipher, bizId, ok))]) {
      const keyPair = await openKeyPair(safe, copy, pin);
      if (!keyPair) continue;
      const moved = await records.resealCopy(copy, pin, { secret, salt });
      return { ...copy, ...moved, ownerWrap: await cipher.encryptVault(secret, salt, keyPair) };
    }
    return null;
  }

  return {
    goesOn,
    writeBase,
    isOwed: ({ bizId }: Push) => owedUnderNewPin(storage, "copy").includes(bizId),
    isShut: (push: Push, version: string) => shut.get(push.keys) === nameOf(push, version),
    noteShut: (push: Push, version: string) => void shut.set(push.keys, nameOf(push, version)),

    /** Null when the business is gone. `exactly` saves in any case, so that copy and document are the same. */
    own: (push: Push, exactly = false): Promise<Own | null> =>
      safe.inTurn(async () => {
        const { bizId, keys } = push;
        const takenAt = new Date().toISOString();
        const state = safe.get();
        const [saved, now] = [records.readHead(bizId)?.jw?.owner, safe.journal.currentWatermark(bizId)];
        const saves = isOpen(safe, push) && (exactly || saved?.seq !== now.seq || saved.srv !== now.srv);
        if (saves && !(await saving.write(keys, state, now))) {
          // On a full disk the keeper has the copy all the same, and the cloud is needed all the more.
          if (records.readHead(bizId)?.jw?.owner?.seq !== now.seq) throw new Error("Sync failed");
        }
        const stored = await records.sealedCopy(bizId, "owner");
        if (!stored) return null;
        const { salt, ownerWrap } = stored.head;
        const copy = { iv: stored.iv, data: stored.data, salt, ownerWrap };
        return { copy, takenAt, ...(saves && { document: persistedDocument(state) as Fields }) };
      }),

    /** What this device knows of the account's copy. A download that a crash interrupted counts if its records came. */
    async readBase(push: Push): Promise<SyncBase> {
      const base = await bases.read(push.bizId);
      if (base?.uid !== push.uid) return { at: "", syncedAt: base?.syncedAt ?? "", uid: push.uid };
      if (!base.arriving || !isOpen(safe, push)) return base;
      const { arriving, ...before } = base;
      const lists = safe.get() as unknown as Record<string, { id?: string }[] | undefined>;
      const hasCome = arriving.brings.some(([list, id]) => lists[list]?.some((record) => record.id === id));
      return hasCome ? { blob: arriving.blob, at: arriving.at, syncedAt: base.syncedAt, uid: base.uid } : before;
    },

    async download(bizId: string, salt: string): Promise<CloudCopy | null> {
      const copy = await restGetBiz(platform, bizId, records.readSealed);
      return copy && { ...copy, salt: copy.salt || salt };
    },

    underPresentPin,

    /**
     * Moves the account's copy of a business that is not open to the new PIN as it is. What another device has saved in it
     * is merged when the business is next opened, so the base stays.
     */
    async moveToNewPin(push: Push, copy: CloudCopy): Promise<Pushed | "conflict"> {
      const { secret } = push.keys;
      const moved = await underPresentPin(push, copy);
      if (!moved || !goesOn(push)) return "stopped";
      const at = moved === copy ? "" : await restPutBiz(platform, push.bizId, moved, copy.updatedAt);
      if (at === "conflict") return at;
      // The PIN may have changed once more meanwhile.
      if (push.keys.secret === secret) settle(storage, "copy", push.bizId);
      return "pushed";
    },

    /** Sends a copy in place of a version. It is noted before it goes, since the reply may get lost. */
    async upload(push: Push, base: SyncBase, { copy, takenAt }: Own, version?: string): Promise<Pushed | "conflict"> {
      if (!goesOn(push)) return "stopped";
      const sent = documentOf(copy);
      await writeBase(push, { ...base, pending: { ...sent, sentAs: copy.iv } });
      if (!goesOn(push)) return "stopped";
      noteMove(storage, push.bizId, push.uid);
      rememberAccount(storage, push.bizId, push.uid);
      const at = await restPutBiz(platform, push.bizId, copy, version);
      if (at === "conflict") return at;
      if (push.isAsked) moveToAccount(storage, push.bizId, push.uid);
      await writeBase(push, { blob: sent, at, syncedAt: takenAt });
      // The PIN may have changed once more meanwhile.
      if (records.readHead(push.bizId)?.salt === copy.salt) settle(storage, "copy", push.bizId);
      return "pushed";
    },
  };
}
