import type { Business } from "@/store/records/business";
import type { Safe } from "../safe";
import { readRecoveryMeta, writeRecoveryMeta } from "./recoveryMeta";
import type { KeyLetter } from "./sendRecoveryKey";

/** A recovery key on its way. */
interface KeySent {
  /** Once it is made: from then on, nothing holds the answer or the profile for it. Never rejects. */
  made: Promise<unknown>;
  /** Whether it arrived. */
  arrived: Promise<boolean>;
}

/** The recovery keys that the server keeps, one for each business of the account. */
export function createServerKey(safe: Safe) {
  const { platform, get } = safe;
  const { storage } = platform;
  let latest: Promise<void> = Promise.resolve();
  /** The key that was made last, by business: one that still waits then is needless. */
  const newest = new Map<string, Promise<KeyLetter | null>>();

  function note(bizId: string, keyOnly: false | 2) {
    const meta = readRecoveryMeta(storage);
    if (meta.configured && get().activeBizId === bizId) writeRecoveryMeta(storage, { ...meta, keyOnly });
  }

  /** Sends a key after those before it. It may arrive long after a lock, so nothing of the books is in reach here. */
  function sendInTurn(bizId: string, letter: Promise<KeyLetter | null>, isAsked: boolean): Promise<boolean> {
    newest.set(bizId, letter);
    const sent = latest
      .then(async () => {
        const [made, { sendLetter }] = await Promise.all([letter, import("./sendRecoveryKey")]);
        const isNeedless = !isAsked && newest.has(bizId) && newest.get(bizId) !== letter;
        if (newest.get(bizId) === letter) newest.delete(bizId);
        return made !== null && !isNeedless && sendLetter(safe, made, isAsked);
      })
      .catch(() => false);
    const turn: Promise<void> = sent.then((hasArrived) => {
      if (hasArrived && latest === turn) note(bizId, 2);
    });
    latest = turn;
    return sent;
  }

  return {
    /**
     * Makes a recovery key and sends it beside the saves. Unless the owner has just asked for it, it goes only to the
     * business's own account, and not while sync is off. What does not arrive is due at the next unlock.
     */
    push(bizId: string, business: Business, keyPair: string, isAsked: boolean): KeySent {
      if (!platform.signIn.configured) return { made: Promise.resolve(), arrived: Promise.resolve(false) };
      note(bizId, false);
      const made = import("./sendRecoveryKey")
        .then(({ writeLetter }) => writeLetter(safe, bizId, business, keyPair, isAsked))
        .catch(() => null);
      return { made, arrived: sendInTurn(bizId, made, isAsked) };
    },

    /** Answers when nothing is under way. */
    pushed: () => latest,
  };
}
