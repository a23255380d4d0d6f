import type { BizActions } from "@/store/bizState";
import type { RecoveryServer } from "../accessServices";
import { PIN_RULE, PIN_RULE_MSG } from "@/vault/shared/ownerSecret";
import { type RecoveryMeta, SECURITY_QUESTIONS, WRONG_ANSWER } from "@/vault/shared/recoveryMethod";

/** Where an owner who forgot the PIN stands on the way to a new one. */
export interface RecoveryState {
  step: "loading" | "unconfigured" | "question" | "otp" | "new_pin" | "success";
  method: RecoveryMeta["method"];
  /** Without the recovery server, this device's own recovery key has to do. */
  isOffline: boolean;
  challengeId: string;
  questionId: string;
  question: string;
  /** Where codes go, as far as anybody may know it. */
  email: string;
  answer: string;
  isAnswered: boolean;
  otpId: string;
  code: string;
  isCodeRight: boolean;
  /** Seconds until another code may be sent. */
  resendIn: number;
  pin: string;
  confirmation: string;
}

export const START: RecoveryState = {
  step: "loading",
  method: "both",
  isOffline: false,
  challengeId: "",
  questionId: "",
  question: "",
  email: "",
  answer: "",
  isAnswered: false,
  otpId: "",
  code: "",
  isCodeRight: false,
  resendIn: 0,
  pin: "",
  confirmation: "",
};

/** What a step changes; with an error, the owner stays where he is. */
export type Progress = Partial<RecoveryState> & { error?: string };

const questionText = (id: string | undefined, meta: Partial<RecoveryMeta>) =>
  SECURITY_QUESTIONS.find((question) => question.id === id)?.label || meta.question || "Security Question";

/** Asks the recovery server for a challenge; where that fails, this device's own recovery has to do. */
export async function begin(server: RecoveryServer, meta: Partial<RecoveryMeta>): Promise<Progress> {
  const challenge = await server.startRecovery().catch(() => null);
  if (!challenge) return beginOffline(meta);
  const { challengeId, method, questions, maskedEmail } = challenge;
  const questionId = questions?.[0] || meta.questionId || "mother";
  return {
    step: method === "otp" ? "otp" : "question",
    method,
    challengeId,
    questionId,
    question: questionText(questionId, meta),
    email: maskedEmail || meta.maskedEmail || "your registered email",
  };
}

function beginOffline(meta: Partial<RecoveryMeta>): Progress {
  if (!meta.configured) return { step: "unconfigured" };
  const method = meta.method ?? "question";
  if (method === "otp" || (method === "both" && !meta.hasWrap))
    return {
      step: "unconfigured",
      error: "Recovery via email requires an active connection to the security server.",
    };
  return {
    step: "question",
    isOffline: true,
    method,
    questionId: meta.questionId || "mother",
    question: questionText(meta.questionId || "mother", meta),
    email: meta.maskedEmail || "your recovery email",
  };
}

/**
 * Offline any answer leads on: only the new PIN's own step can tell whether it opens the recovery key. An answer that was
 * changed without a connection is known to this device alone.
 */
export async function checkAnswer(
  server: RecoveryServer,
  store: Pick<BizActions, "answerOpensDevice"> & { activeBizId: string | null },
  state: RecoveryState,
): Promise<Progress> {
  const answer = state.answer.trim();
  if (!answer) return { error: "Please enter your secret answer." };
  const needsCode = state.method === "both";
  if (state.isOffline)
    return needsCode
      ? { isAnswered: true, error: "Email verification requires connecting to the security server." }
      : { isAnswered: true, step: "new_pin" };
  const { ok } = await server.verifyRecoveryQuestion(state.challengeId, state.questionId, answer);
  if (ok) return { isAnswered: true, step: needsCode ? "otp" : "new_pin" };
  const isNewer = await store.answerOpensDevice(store.activeBizId ?? "default", answer);
  return isNewer
    ? { isOffline: true, isAnswered: true, step: "new_pin" }
    : { error: "Incorrect answer. Please try again." };
}

export async function sendCode(server: RecoveryServer, state: RecoveryState): Promise<Progress> {
  const { otpId, to } = await server.sendOtp("pin_recovery");
  return { otpId, email: to || state.email, resendIn: 45 };
}

export async function checkCode(server: RecoveryServer, state: RecoveryState): Promise<Progress> {
  const code = state.code.trim();
  if (!/^\d{6}$/.test(code)) return { error: "Please enter the 6-digit numeric verification code." };
  if (!state.otpId) return { error: "Please request a verification code first." };
  const { ok } = await server.verifyRecoveryOtp(state.challengeId, state.otpId, code);
  return ok ? { isCodeRight: true, step: "new_pin" } : { error: "Invalid or expired verification code." };
}

type Resets = Pick<BizActions, "resetOwnerPinWithRecoveryAnswer" | "resetOwnerPinWithRecoveryKey">;

/** Gives the business its new PIN, which also opens it. Once the owner has given up, nothing is changed any more. */
export async function resetPin(
  server: RecoveryServer,
  store: Resets & { activeBizId: string | null },
  state: RecoveryState,
  hasGivenUp: () => boolean,
): Promise<Progress> {
  const { method, pin } = state;
  const answer = state.answer.trim();
  if (!PIN_RULE.test(pin)) return { error: PIN_RULE_MSG };
  if (pin !== state.confirmation) return { error: "New PIN and confirmation do not match." };
  if (method !== "otp" && !state.isAnswered) return { error: "Security question verification is required." };
  if (method !== "question" && !state.isOffline && !state.isCodeRight)
    return { error: "Email OTP verification is required." };

  const bizId = store.activeBizId ?? "default";
  if (state.isOffline) {
    const done = await store.resetOwnerPinWithRecoveryAnswer(bizId, answer, pin);
    if (done.ok) return { step: "success" };
    const error = done.error || "Failed to reset PIN.";
    // Only now it shows; the owner answers once more, and finds the new PIN as typed.
    return error === WRONG_ANSWER ? { step: "question", isAnswered: false, error } : { error };
  }
  const { ok, recoveryKey } = await server.completeRecovery(state.challengeId);
  if (hasGivenUp()) return {};
  if (!ok || !recoveryKey) return { error: "Recovery verification failed or timed out." };
  const done = await store.resetOwnerPinWithRecoveryKey(bizId, recoveryKey, answer, pin);
  return done.ok ? { step: "success" } : { error: done.error || "Failed to re-encrypt vault." };
}
