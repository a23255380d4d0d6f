import { isEmail } from "@/base/typed";
import type { Business } from "@/store/records/business";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import type { Done } from "../lock/ownerSecretActions";
import type { Saving } from "../record/saving";
import type { Safe } from "../safe";
import { PIN_RULE_MSG, isNewSecret } from "../shared/ownerSecret";
import { canMailCodes, type RecoveryMeta, WRONG_ANSWER } from "../shared/recoveryMethod";
import type { Recovery } from "./recovery";
import { readRecoveryMeta, readRecoveryWrap, recoveryMetaFor, recoveryMetaOf, writeRecoveryMeta } from "./recoveryMeta";

interface Question {
  id: string;
  question: string;
  answer: string;
}

/** Getting back in after forgetting the PIN: setting it up, and doing it. */
export interface RecoveryActions {
  setRecoveryConfig(
    current: string,
    config: { method: RecoveryMeta["method"]; securityQuestion?: Question; recoveryEmail?: string },
  ): Promise<Done>;
  setSecurityQuestion(current: string, question: Question): Promise<Done>;
  setRecoveryEmail(current: string, email: string): Promise<Done>;
  /** What anybody holding this device may know of the recovery. */
  getRecoveryPublicMeta(): RecoveryMeta | { configured: false };
  /** The other businesses of this device to which no recovery leads, once their PIN is forgotten. */
  withoutRecovery(): BusinessListEntry[];
  /** Whether this answer opens the recovery key that this device keeps. */
  answerOpensDevice(bizId: string, answer: string): Promise<boolean>;
  /** With the key that the recovery server released. */
  resetOwnerPinWithRecoveryKey(bizId: string, recoveryKey: string, answer: string, secret: string): Promise<Done>;
  /** Without a connection, with the key that this device keeps. */
  resetOwnerPinWithRecoveryAnswer(bizId: string, answer: string, secret: string): Promise<Done>;
}

const METHODS = ["question", "otp", "both"];

const NOT_SENT =
  "Nothing was changed: the recovery server did not answer, and only it can mail a code. Check the internet and try again.";
const NOT_SAVED = "This device could not save it yet. Make room on it and try again.";

const refused = (error: string): Done => ({ ok: false, error });

export function recoveryActions(safe: Safe, saving: Saving, recovery: Recovery): RecoveryActions {
  const { get, cipher } = safe;
  const { storage } = safe.platform;

  /** Why this may not be changed now; null when it may. */
  async function whyNot(current: string): Promise<Done | null> {
    if (get().session?.kind !== "owner") return refused("Owner session required.");
    return (await get().verifyOwnerPin(current)) ? null : refused("Current PIN is incorrect.");
  }

  async function store(patch: Partial<Business>): Promise<Done> {
    if (!safe.keys || !(await recovery.setUp(safe.keys, patch))) return refused(NOT_SENT);
    const meta = recoveryMetaOf(get().business);
    if (meta) writeRecoveryMeta(storage, { ...meta, keyOnly: false });
    safe.cancelSave();
    const [isSaved] = await Promise.all([saving.saveNow(), recovery.pushed()]);
    return isSaved ? { ok: true } : refused(NOT_SAVED);
  }

  return {
    async setRecoveryConfig(current, { method, securityQuestion, recoveryEmail }) {
      const why = await whyNot(current);
      if (why) return why;
      if (!METHODS.includes(method)) return refused("Invalid recovery method selected.");
      const { business } = get();
      const asked = securityQuestion ?? business.securityQuestion;
      const email = (recoveryEmail ?? business.recoveryEmail ?? "").trim().toLowerCase();
      const answer = asked?.answer?.trim() ?? "";
      if (method !== "otp") {
        if (!asked?.question.trim() || !answer)
          return refused("Security question and secret answer are required for this method.");
        if (answer.length < 2) return refused("Security answer must be at least 2 characters.");
      }
      if (method !== "question" && !isEmail(email))
        return refused("A valid recovery email address is required for this method.");
      return store({
        recoveryMethod: method,
        securityQuestion: asked?.question.trim() ? trimmed(asked) : business.securityQuestion,
        recoveryEmail: email || undefined,
      });
    },

    async setSecurityQuestion(current, question) {
      const why = await whyNot(current);
      if (why) return why;
      if (!question.question.trim() || !question.answer.trim()) return refused("Question and answer are required.");
      return store({ securityQuestion: trimmed(question) });
    },

    async setRecoveryEmail(current, typed) {
      const why = await whyNot(current);
      if (why) return why;
      const email = typed.trim().toLowerCase();
      if (email && !isEmail(email)) return refused("Please enter a valid email address.");
      return store({ recoveryEmail: email });
    },

    getRecoveryPublicMeta() {
      const { activeBizId, businesses } = get();
      // The latest note is of the business that was saved last, which may not be the one to open.
      return activeBizId && businesses.length > 1 ? recoveryMetaFor(storage, activeBizId) : readRecoveryMeta(storage);
    },

    withoutRecovery() {
      const { activeBizId, businesses, user } = get();
      const hasCodes = canMailCodes(safe.platform, user);
      return businesses.filter(({ id }) => {
        const meta = recoveryMetaFor(storage, id);
        return id !== activeBizId && !(meta.configured && (hasCodes || meta.method === "question"));
      });
    },

    async answerOpensDevice(bizId, answer) {
      const { salt, iv, data } = readRecoveryWrap(storage, bizId) ?? {};
      if (!salt || !iv || !data) return false;
      return cipher.unwrapRecoveryKey(answer, salt, iv, data).then(Boolean, () => false);
    },

    async resetOwnerPinWithRecoveryKey(bizId, recoveryKey, answer, secret) {
      if (!isNewSecret(secret)) return refused(PIN_RULE_MSG);
      let keyPair: string;
      try {
        const {
          v,
          kind,
          salt = "",
          iv = "",
          data,
        } = JSON.parse(recoveryKey) as Record<string, string> & { v?: unknown };
        if (v !== (2 as unknown) || !data) return refused("Recovery needs to be set up again on your device.");
        keyPair = kind === "raw" ? data : await cipher.unwrapRecoveryKey(answer, salt, iv, data);
      } catch {
        return refused(WRONG_ANSWER);
      }
      return recovery.reset(saving, bizId, keyPair, secret);
    },

    async resetOwnerPinWithRecoveryAnswer(bizId, answer, secret) {
      if (!isNewSecret(secret)) return refused(PIN_RULE_MSG);
      // The save on locking may still be making the key, as it does right after a restore.
      const wrap = await safe.inTurn(async () => readRecoveryWrap(storage, bizId));
      if (!wrap) return refused("No local recovery key found on this device.");
      const { salt, iv, data } = wrap;
      if (!salt || !iv || !data) return refused("Recovery key corrupted.");
      const keyPair = await cipher.unwrapRecoveryKey(answer, salt, iv, data).catch(() => null);
      if (!keyPair) return refused(WRONG_ANSWER);
      return recovery.reset(saving, bizId, keyPair, secret);
    },
  };
}

const trimmed = ({ id, question, answer }: Question) => ({
  id: id.trim() || "custom",
  question: question.trim(),
  answer: answer.trim(),
  updatedAt: new Date().toISOString(),
});
