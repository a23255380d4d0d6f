import type { BizState } from "@/store/bizState";
import type { Business } from "@/store/records/business";
import { businessKeyId, joinKeys, newSalt, splitKeys } from "../cipher/keys";
import { beginSession, openedState, withVault } from "../lock/opening";
import { noteStaffCopy, unboxStaffCopy } from "../lock/ownerCopy";
import { type Done, refused } from "../lock/ownerSecretActions";
import { type Saving, businessKeyFor, listEntry } from "../record/saving";
import { rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import { noteNewPin } from "../account/unsettled";
import { type HeldKeys, type Safe, keyPairOf, newKeys, openedDocument } from "../safe";
import { readRecoveryMeta, removeRecoveryWrap, writeRecoveryWrap } from "./recoveryMeta";
import { createServerKey } from "./serverKey";

const NOT_OF_THIS = "The recovery key does not match this business. Set up recovery again from the device you use.";

export type Recovery = ReturnType<typeof createRecovery>;

/** Keeps the keys that open a business after its PIN was forgotten, and opens it with them. */
export function createRecovery(safe: Safe) {
  const { cipher, records, journal, platform } = safe;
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
      void serverKey.push(found.bizId, state.business, found.keyPair, false);
      await keepOnDevice(found.bizId, state.business, found.keyPair);
    } catch {
      if (state.activeBizId) keys.renewed.add(state.activeBizId);
    }
  }

  /** Opens the business from its staff copy, and seals it as the owner's copy under the new secret. */
  async function rekeyFromRecovery(bizId: string, keyPair: string, secret: string): Promise<Done> {
    const { sk: businessKey, ok: ownerOnlyKey } = splitKeys(keyPair);
    // Staff have the business key too: alone it does not make anybody the owner.
    if (!ownerOnlyKey) return refused(NOT_OF_THIS);
    const meta = safe.readMeta();
    const target = records.readHead(bizId)?.staff ? bizId : (meta?.activeId ?? bizId);
    const head = records.readHead(target);
    if (!head?.staff)
      return refused("This device has no copy of the business to recover. Use the device where you run the app.");
    const isOwners = !head.ownersKey || head.ownersKey === (await businessKeyId(ownerOnlyKey));
    const stored = isOwners && (await records.openStaff(target, businessKey).catch(() => null));
    if (!stored) return refused(NOT_OF_THIS);
    const document = await unboxStaffCopy(safe, stored, ownerOnlyKey, { document: null });
    const keys = newKeys("owner", secret, newSalt());
    keys.business.set(target, businessKey);
    keys.ownerOnly.set(target, ownerOnlyKey);
    const journalled = { businessKey, ownerOnlyKey };
    // Staff saved without seeing the owner's last changes of hidden lists.
    const current = await journal.replay(target, journalled, document, head.jw?.staff, head.jw?.owner);
    // Only the owner's real key opens where he has set up recovery.
    if (!openedDocument(current).business.recoveryMethod) return refused(NOT_OF_THIS);

    // Before the change, for a power cut in it; and after it, for an upload that ended meanwhile.
    noteNewPin(storage, target);
    await noteStaffCopy(safe, target, journalled);
    await safe.marks.stored();
    const outcome = await records
      .save(target, current, {
        salt: keys.salt,
        wraps: head.wraps,
        jw: { ...head.jw, owner: journal.currentWatermark(target) },
        owner: { secret, keyPair: joinKeys(businessKey, keys.ownerOnly.get(target)) },
        hasNewSecret: true,
      })
      .catch(() => "refused");
    if (outcome !== "ok") return refused("Failed to reset PIN.");
    noteNewPin(storage, target);
    const state = openedState(current, target);
    const businesses = meta?.businesses ?? [listEntry(target, state.business?.name)];
    safe.writeMeta({ salt: keys.salt, activeId: target, businesses });
    beginSession(safe, keys, { ...state, businesses, session: { kind: "owner" }, pickBiz: false });
    return { ok: true };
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
      const done = await withVault(safe, async () => {
        const opened = await rekeyFromRecovery(bizId, keyPair, secret);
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
