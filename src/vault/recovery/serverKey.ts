import type { Business } from "@/store/records/business";
import { maySend } from "../account/remembered";
import { newSalt } from "../cipher/keys";
import type { Safe } from "../safe";
import { readRecoveryMeta, writeRecoveryMeta } from "./recoveryMeta";

/** The recovery keys that the server keeps, one for each business of the account. */
export function createServerKey(safe: Safe) {
  const { cipher, platform, get } = safe;
  const { storage } = platform;
  let latest: Promise<void> = Promise.resolve();

  /** The key pair as the server keeps it: under the answer, or as it is when a code by e-mail protects it. */
  async function recoveryKeyFor({ recoveryMethod, securityQuestion }: Business, keyPair: string) {
    if (recoveryMethod === "otp") return JSON.stringify({ v: 2, kind: "raw", data: keyPair });
    if (!securityQuestion?.answer.trim()) return null;
    const salt = newSalt();
    const wrap = await cipher.wrapRecoveryKey(securityQuestion.answer, salt, keyPair);
    return JSON.stringify({ v: 2, kind: "wrapped", salt, ...wrap });
  }

  /** False when nothing went. */
  async function upload(bizId: string, business: Business, keyPair: string, isAsked: boolean) {
    const { recoveryMethod: method, securityQuestion, recoveryEmail: email } = business;
    const uid = get().user?.uid;
    const mayGo = () => get().user?.uid === uid && (isAsked || maySend(safe, bizId));
    if (!method || !uid || !mayGo()) return false;
    const { securityServer } = await import("../shared/securityServer");
    const recoveryKey = await recoveryKeyFor(business, keyPair);
    if (!recoveryKey || !mayGo()) return false;
    const asked = securityQuestion?.question && securityQuestion.answer ? [securityQuestion] : [];
    const questionIds = asked.map(({ id }) => id);
    const answers = asked.map(({ answer }) => answer);
    await securityServer(platform).setupRecovery({ bizId, method, questionIds, answers, email, recoveryKey });
    return true;
  }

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
      const sent = latest.then(() => upload(bizId, business, keyPair, isAsked)).catch(() => false);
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
