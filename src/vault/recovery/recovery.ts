import type { BizState } from "@/store/bizState";
import type { Business } from "@/store/records/business";
import { newSalt } from "../cipher/keys";
import { withVault } from "../lock/opening";
import { type Done, refused } from "../lock/ownerSecretActions";
import { type Saving, businessKeyFor } from "../record/saving";
import { rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import { type HeldKeys, type Safe, keyPairOf } from "../safe";
import { readRecoveryMeta, removeRecoveryWrap, writeRecoveryWrap } from "./recoveryMeta";
import { createServerKey } from "./serverKey";

export const NOT_LOADED = "This part of the program could not be loaded. Check the internet and try again.";

export type Recovery = ReturnType<typeof createRecovery>;

/** Keeps the keys that open a business after its PIN was forgotten, and opens it with them. */
export function createRecovery(safe: Safe) {
  const { cipher, platform } = safe;
  const { storage } = platform;
  const serverKey = createServerKey(safe);

  /** Leaves the key pair on this device, under the answer; for every method but the question alone, takes it away. */
  async function keepOnDevice(bizId: string, { recoveryMethod, securityQuestion }: Business, keyPair: string) {
    if (recoveryMethod !== "question" || !securityQuestion?.answer) return removeRecoveryWrap(storage, bizId);
    const { id, question, answer } = securityQuestion;
    const salt = newSalt();
    const wrap = await cipher.wrapRecoveryKey(answer, salt, keyPair);
    const kept = { bizId, questionId: id, question, salt, ...wrap, updatedAt: new Date().toISOString() };
    if (!writeRecoveryWrap(storage, kept)) throw new Error("The device could not store the recovery key.");
  }

  /** The key pair of the open business, when it has a way of recovery. */
  async function recoverable(keys: HeldKeys, { activeBizId, business }: BizState) {
    if (!activeBizId || !business.recoveryMethod || keys.kind !== "owner") return null;
    await businessKeyFor(safe, keys, activeBizId);
    const keyPair = keyPairOf(keys, activeBizId);
    return keyPair && { bizId: activeBizId, keyPair };
  }

  /**
   * Makes the recovery keys of the open business anew, here and on the server. Failures do not stop its owner; the next
   * unlock tries again.
   */
  async function renew(keys: HeldKeys, state: BizState) {
    try {
      const found = await recoverable(keys, state);
      if (!found) return;
      // A lock waits for this turn: what it then forgets is in no key that is still being made.
      const { made } = serverKey.push(found.bizId, state.business, found.keyPair, false);
      await Promise.all([made, keepOnDevice(found.bizId, state.business, found.keyPair)]);
    } catch {
      if (state.activeBizId) keys.renewed.add(state.activeBizId);
    }
  }

  return {
    recoverable,
    keepOnDevice,
    push: serverKey.push,
    pushed: serverKey.pushed,

    /** After each save of the owner's: keys that are new are of no use for recovery before this. */
    async renewWhenChanged(keys: HeldKeys, state: BizState) {
      const { activeBizId } = state;
      if (activeBizId && keys.renewed.delete(activeBizId)) await renew(keys, state);
    },

    /** After an unlock: makes up for recovery keys that did not get to this device or to the server. */
    async pushWhenDue() {
      const { keys } = safe;
      const meta = readRecoveryMeta(storage);
      if (!keys || !meta.configured || meta.keyOnly === 2) return;
      // The keys may have changed just before the last session broke off, so they are made in any case.
      await safe.inTurn(async () => (safe.keys === keys ? renew(keys, safe.get()) : undefined));
    },

    /** Gives a business a new PIN, with the key pair that its recovery released. */
    async reset(saving: Saving, bizId: string, keyPair: string, secret: string): Promise<Done> {
      const rekeying = await import("./rekey").catch(() => null);
      if (!rekeying) return refused(NOT_LOADED);
      const done = await withVault(safe, async () => {
        const opened = await rekeying.rekeyFromRecovery(safe, bizId, keyPair, secret);
        if (opened.ok && safe.keys) {
          await saving.write(safe.keys, safe.get());
          await renew(safe.keys, safe.get());
        }
        return opened;
      }).catch((error: unknown) => refused((error as Error).message || "Failed to reset PIN."));
      const { activeBizId, staff } = safe.get();
      if (!done.ok || !activeBizId) return done;
      rebuildStaffLoginIndex(storage, activeBizId, staff);
      safe.services.liveSync.start();
      safe.services.cloudVault.startTimers();
      safe.services.cloudVault.schedulePush(true);
      return done;
    },
  };
}
