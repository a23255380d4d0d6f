import type { Business } from "@/store/records/business";
import type { Safe } from "../safe";
import { readRecoveryMeta, writeRecoveryMeta } from "./recoveryMeta";

/** The recovery keys that the server keeps, one for each business of the account. */
export function createServerKey(safe: Safe) {
  const { platform, get } = safe;
  const { storage } = platform;
  let latest: Promise<void> = Promise.resolve();
  /** The way of recovery that was handed in last, by business: one that still waits then is needless. */
  const newest = new Map<string, object>();

  function note(bizId: string, keyOnly: false | 2) {
    const meta = readRecoveryMeta(storage);
    if (meta.configured && get().activeBizId === bizId) writeRecoveryMeta(storage, { ...meta, keyOnly });
  }

  return {
    /**
     * Sends a recovery key, after those before it and beside the saves, and answers whether it arrived. Unless the owner has
     * just asked for it, it goes only to the business's own account, and not while sync is off. What does not arrive is due
     * at the next unlock.
     */
    push(bizId: string, business: Business, keyPair: string, isAsked: boolean): Promise<boolean> {
      if (!platform.signIn.configured) return Promise.resolve(false);
      note(bizId, false);
      // It may arrive long after a lock, and holds no more of the profile than it needs.
      const { recoveryMethod, securityQuestion, recoveryEmail } = business;
      const way = { recoveryMethod, securityQuestion, recoveryEmail };
      newest.set(bizId, way);
      const sent = latest
        .then(() => import("./sendRecoveryKey"))
        .then(({ sendRecoveryKey }) => {
          const isNeedless = !isAsked && newest.has(bizId) && newest.get(bizId) !== way;
          if (newest.get(bizId) === way) newest.delete(bizId);
          return !isNeedless && sendRecoveryKey(safe, bizId, way, keyPair, isAsked);
        })
        .catch(() => false);
      const turn: Promise<void> = sent.then((hasArrived) => {
        if (hasArrived && latest === turn) note(bizId, 2);
      });
      latest = turn;
      return sent;
    },

    /** Answers when nothing is under way. */
    pushed: () => latest,
  };
}
