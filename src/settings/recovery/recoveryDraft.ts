import { isEmail } from "@/base/typed";
import type { Business } from "@/store/records/business";
import { SECURITY_QUESTIONS } from "@/vault/shared/recoveryMethod";

export type Method = NonNullable<Business["recoveryMethod"]>;

/** What the owner has typed about getting back in after forgetting the PIN. */
export interface RecoveryDraft {
  method: Method;
  questionId: string;
  /** The owner's own question, asked while the id is "custom". */
  customQuestion: string;
  answer: string;
  email: string;
}

/** The ways that can work, the best one first. Without codes by e-mail, only the question is left. */
export const waysWith = (hasCodes: boolean): Method[] => (hasCodes ? ["both", "question", "otp"] : ["question"]);

/** The form as the stored profile fills it. Older profiles name no method. */
export function startDraft({ recoveryMethod, securityQuestion, recoveryEmail }: Business): RecoveryDraft {
  const question = securityQuestion?.question;
  const stored = question && !recoveryEmail ? "question" : recoveryEmail && !question ? "otp" : "both";
  return {
    method: recoveryMethod ?? stored,
    questionId: securityQuestion?.id || "mother",
    customQuestion: (securityQuestion?.id === "custom" && question) || "",
    answer: securityQuestion?.answer ?? "",
    email: recoveryEmail ?? "",
  };
}

export const needsQuestion = ({ method }: RecoveryDraft) => method !== "otp";
export const needsEmail = ({ method }: RecoveryDraft) => method !== "question";

const questionText = ({ questionId, customQuestion }: RecoveryDraft): string =>
  questionId === "custom"
    ? customQuestion.trim()
    : (SECURITY_QUESTIONS.find((question) => question.id === questionId)?.label ?? "");

export const isAnswerShort = ({ answer }: RecoveryDraft) => answer.trim().length === 1;
export const isEmailWrong = ({ email }: RecoveryDraft) => email.trim() !== "" && !isEmail(email.trim());

/** What the chosen method still needs, in the words of the warning. */
export function missingOf(draft: RecoveryDraft): string[] {
  const missing: string[] = [];
  if (needsQuestion(draft) && !(questionText(draft) && draft.answer.trim().length >= 2))
    missing.push("Security Question and secret answer");
  if (needsEmail(draft) && !isEmail(draft.email.trim())) missing.push("Valid Recovery Email address");
  return missing;
}

/** What is stored; a part that the method does not need keeps its stored value. */
export function storedRecovery(draft: RecoveryDraft) {
  return {
    method: draft.method,
    ...(needsQuestion(draft) && {
      securityQuestion: { id: draft.questionId, question: questionText(draft), answer: draft.answer.trim() },
    }),
    ...(needsEmail(draft) && { recoveryEmail: draft.email.trim().toLowerCase() }),
  };
}

const METHOD_NAMES: Record<Method, string> = { both: "Both", question: "Question", otp: "Email OTP" };

/** Names the method by which a forgotten PIN can be recovered today; null when there is none. */
export function activeMethod(business: Business, hasCodes: boolean): string | null {
  const { recoveryMethod, securityQuestion, recoveryEmail } = business;
  const question = Boolean(securityQuestion?.question);
  const email = hasCodes && Boolean(recoveryEmail);
  if (!recoveryMethod) return question || email ? "Configured" : null;
  const isUsable = { both: question && email, question, otp: email }[recoveryMethod];
  return isUsable ? METHOD_NAMES[recoveryMethod] : null;
}
