import type { RecoveryMeta } from "../shared/recoveryMethod";
import type { KeyValues } from "@/platform/platform";
import type { Business } from "@/store/records/business";
import type { CipherText } from "../cipher/cipher";

/** A business's key pair under the answer to its security question. */
interface RecoveryWrap extends CipherText {
  bizId: string;
  questionId: string;
  question: string;
  salt: string;
  updatedAt: string;
}

const META_KEY = "ravelkit.recovery_meta";
const ownMetaKey = (bizId: string) => `${META_KEY}.${bizId}`;
const wrapKey = (bizId: string) => `ravelkit.recwrap.${bizId}`;

const parsed = <T>(text: string | null): T | null => {
  try {
    const value: unknown = JSON.parse(text ?? "null");
    return typeof value === "object" ? (value as T) : null;
  } catch {
    return null;
  }
};

export const readRecoveryMeta = (storage: KeyValues): RecoveryMeta | { configured: false } =>
  parsed<RecoveryMeta>(storage.get(META_KEY)) ?? { configured: false };

export const writeRecoveryMeta = (storage: KeyValues, meta: RecoveryMeta): void =>
  void storage.set(META_KEY, JSON.stringify(meta));

/** Notes the recovery of a business that is saved, also for the time when another one was saved since. */
export function noteRecovery(storage: KeyValues, bizId: string, meta: RecoveryMeta): void {
  writeRecoveryMeta(storage, meta);
  const text = JSON.stringify(meta);
  if (storage.get(ownMetaKey(bizId)) !== text) storage.set(ownMetaKey(bizId), text);
}

export const readRecoveryWrap = (storage: KeyValues, bizId: string): Partial<RecoveryWrap> | null =>
  parsed<Partial<RecoveryWrap>>(storage.get(wrapKey(bizId)));

/** False when the device did not take it. */
export const writeRecoveryWrap = (storage: KeyValues, wrap: RecoveryWrap): boolean =>
  storage.set(wrapKey(wrap.bizId), JSON.stringify(wrap)) === "ok";

export const removeRecoveryWrap = (storage: KeyValues, bizId: string): void => storage.remove(wrapKey(bizId));

/** A business's own recovery, where the device's latest note may be of another business. */
export const recoveryMetaFor = (storage: KeyValues, bizId: string): RecoveryMeta | { configured: false } =>
  parsed<RecoveryMeta>(storage.get(ownMetaKey(bizId))) ?? { configured: false };

/** "ravi@example.com" as "ra***@example.com"; an address too short to hide anything stays whole. */
const masked = (email: string) => email.replace(/^(..).+(@[^@]*)$/s, "$1***$2");

/** What this device notes of a business's recovery; null when none is set up. */
export function recoveryMetaOf({ recoveryMethod, securityQuestion, recoveryEmail }: Business): RecoveryMeta | null {
  const question = securityQuestion?.question;
  const method =
    recoveryMethod ?? (question && recoveryEmail ? "both" : question ? "question" : recoveryEmail ? "otp" : null);
  if (!method) return null;
  return {
    configured: true,
    method,
    questionId: securityQuestion?.id,
    question,
    maskedEmail: recoveryEmail && masked(recoveryEmail),
    // With both, the answer alone must not open the business; so only this method leaves a key on the device.
    hasWrap: method === "question" && Boolean(securityQuestion?.answer),
  };
}
