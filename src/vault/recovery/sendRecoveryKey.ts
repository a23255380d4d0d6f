import type { Business } from "@/store/records/business";
import { maySend } from "../account/remembered";
import { newSalt } from "../cipher/keys";
import type { Safe } from "../safe";
import { securityServer } from "../shared/securityServer";

/** How the owner has chosen to recover his PIN. */
type Way = Pick<Business, "recoveryMethod" | "securityQuestion" | "recoveryEmail">;

/** The key pair as the server keeps it: under the answer, or as it is when a code by e-mail protects it. */
async function recoveryKeyFor(
  { cipher }: Safe,
  { recoveryMethod, securityQuestion }: Way,
  keyPair: string,
): Promise<string | null> {
  if (recoveryMethod === "otp") return JSON.stringify({ v: 2, kind: "raw", data: keyPair });
  if (!securityQuestion?.answer.trim()) return null;
  const salt = newSalt();
  const wrap = await cipher.wrapRecoveryKey(securityQuestion.answer, salt, keyPair);
  return JSON.stringify({ v: 2, kind: "wrapped", salt, ...wrap });
}

/** False when nothing went. */
export async function sendRecoveryKey(
  safe: Safe,
  bizId: string,
  way: Way,
  keyPair: string,
  isAsked: boolean,
): Promise<boolean> {
  const { recoveryMethod: method, securityQuestion, recoveryEmail: email } = way;
  const uid = safe.get().user?.uid;
  const mayGo = () => safe.get().user?.uid === uid && (isAsked || maySend(safe, bizId));
  if (!method || !uid || !mayGo()) return false;
  const recoveryKey = await recoveryKeyFor(safe, way, keyPair);
  if (!recoveryKey || !mayGo()) return false;
  const asked = securityQuestion?.question && securityQuestion.answer ? [securityQuestion] : [];
  const questionIds = asked.map(({ id }) => id);
  const answers = asked.map(({ answer }) => answer);
  await securityServer(safe.platform).setupRecovery({ bizId, method, questionIds, answers, email, recoveryKey });
  return true;
}
