import type { Business } from "@/store/records/business";
import { maySend } from "../account/remembered";
import { answerDigest } from "../cipher/answerDigest";
import { newSalt } from "../cipher/keys";
import type { Safe } from "../safe";
import type { RecoverySetup } from "../shared/recoveryMethod";
import { securityServer } from "../shared/securityServer";

/** A recovery key as it goes to the server, and whose account it is for. */
export interface KeyLetter {
  uid: string;
  setup: RecoverySetup;
}

/** The key pair as the server keeps it: under the answer, or as it is when a code by e-mail protects it. */
async function recoveryKeyFor(
  { cipher }: Safe,
  { recoveryMethod, securityQuestion }: Business,
  keyPair: string,
): Promise<string | null> {
  if (recoveryMethod === "otp") return JSON.stringify({ v: 2, kind: "raw", data: keyPair });
  if (!securityQuestion?.answer.trim()) return null;
  const salt = newSalt();
  const wrap = await cipher.wrapRecoveryKey(securityQuestion.answer, salt, keyPair);
  return JSON.stringify({ v: 2, kind: "wrapped", salt, ...wrap });
}

const mayGo = (safe: Safe, bizId: string, uid: string, isAsked: boolean) =>
  safe.get().user?.uid === uid && (isAsked || maySend(safe, bizId));

/** All that is to be sent, without the answer itself; null when nothing may go. */
export async function writeLetter(
  safe: Safe,
  bizId: string,
  business: Business,
  keyPair: string,
  isAsked: boolean,
): Promise<KeyLetter | null> {
  const { recoveryMethod: method, securityQuestion, recoveryEmail: email } = business;
  const uid = safe.get().user?.uid;
  if (!method || !uid || !mayGo(safe, bizId, uid, isAsked)) return null;
  const recoveryKey = await recoveryKeyFor(safe, business, keyPair);
  if (!recoveryKey) return null;
  const asked = securityQuestion?.question && securityQuestion.answer ? [securityQuestion] : [];
  const questionIds = asked.map(({ id }) => id);
  const answers = await Promise.all(asked.map(({ answer }) => answerDigest(answer.normalize(), uid)));
  return { uid, setup: { bizId, method, questionIds, answers, email, recoveryKey } };
}

/** False when nothing went. */
export async function sendLetter(safe: Safe, { uid, setup }: KeyLetter, isAsked: boolean): Promise<boolean> {
  if (!mayGo(safe, setup.bizId, uid, isAsked)) return false;
  await securityServer(safe.platform).setupRecovery(setup);
  return true;
}
