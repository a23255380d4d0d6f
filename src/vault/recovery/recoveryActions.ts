import type { BusinessListEntry } from "@/store/session/sessionFields";
import type { CipherText } from "../cipher/cipher";
import { type Done, refused } from "../lock/ownerSecretActions";
import type { Saving } from "../record/saving";
import type { Safe } from "../safe";
import { PIN_RULE_MSG, isNewSecret } from "../shared/ownerSecret";
import { canMailCodes, type RecoveryMeta, WRONG_ANSWER } from "../shared/recoveryMethod";
import { onDemand } from "../onDemand";
import { NOT_LOADED, type Recovery } from "./recovery";
import type { RecoverySetup } from "./recoverySetup";
import { readRecoveryWrap, recoveryMetaFor } from "./recoveryMeta";

export interface Question {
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

/** What the server releases, as `sendRecoveryKey.ts` has made it. */
interface RecoveryKey extends Partial<CipherText> {
  v?: number;
  kind?: "raw" | "wrapped";
  salt?: string;
}

export function recoveryActions(safe: Safe, saving: Saving, recovery: Recovery): RecoveryActions {
  const { get, cipher } = safe;
  const { storage } = safe.platform;

  const setup = onDemand(async () => (await import("./recoverySetup")).recoverySetup(safe, saving, recovery));
  const settingUp = (act: (actions: RecoverySetup) => Promise<Done>) =>
    setup.load().then(act, () => refused(NOT_LOADED));

  return {
    setRecoveryConfig: (...values) => settingUp((actions) => actions.setRecoveryConfig(...values)),
    setSecurityQuestion: (...values) => settingUp((actions) => actions.setSecurityQuestion(...values)),
    setRecoveryEmail: (...values) => settingUp((actions) => actions.setRecoveryEmail(...values)),

    getRecoveryPublicMeta() {
      // The device's latest note may be of another business, also of one that is gone.
      return recoveryMetaFor(storage, get().activeBizId ?? "");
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
        const { v, kind, salt = "", iv = "", data } = JSON.parse(recoveryKey) as RecoveryKey;
        if (v !== 2 || !data) return refused("Recovery needs to be set up again on your device.");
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
