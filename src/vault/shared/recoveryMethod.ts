import { MAKER_API_BASE } from "@/base/config";
import type { Platform } from "@/platform/platform";
import type { Business } from "@/store/records/business";

type RecoveryMethod = NonNullable<Business["recoveryMethod"]>;

/** The questions an owner can choose from to get back in after forgetting the PIN. */
export const SECURITY_QUESTIONS = [
  { id: "mother", label: "Mother's name" },
  { id: "father", label: "Father's name" },
  { id: "sister", label: "Sibling's name" },
  { id: "brother", label: "Sibling's name" },
  { id: "pet", label: "First pet's name" },
  { id: "teacher", label: "Favourite teacher" },
  { id: "place", label: "Favourite place" },
] as const;

/** Why a recovery is refused whose answer does not open the key. */
export const WRONG_ANSWER = "Incorrect answer to security question.";

/**
 * Whether a forgotten PIN could be recovered by a code that is mailed: the server that does so keeps a key for the cloud
 * account, so there must be both.
 */
export const canMailCodes = ({ signIn }: Pick<Platform, "signIn">, user: object | null): boolean =>
  Boolean(signIn.configured && MAKER_API_BASE && user);

/** How the PIN can be recovered, as anybody holding the device may know it. */
export interface RecoveryMeta {
  configured: boolean;
  method: RecoveryMethod;
  questionId?: string;
  question?: string;
  maskedEmail?: string;
  /** The answer alone opens the business on this device. */
  hasWrap: boolean;
  /** What the recovery server has: 2 the whole key pair, true the business key alone. Else it is still to be sent. */
  keyOnly?: boolean | 2;
}

/** How one business can be recovered, for the server that keeps its recovery key. */
export interface RecoverySetup {
  bizId: string;
  method: RecoveryMethod;
  questionIds: string[];
  /** As typed; the server gets only their digests. */
  answers: string[];
  email?: string;
  recoveryKey: string;
}

/** What the server asks before it releases that key. */
export interface Challenge {
  challengeId: string;
  method: RecoveryMethod;
  questions?: string[];
  maskedEmail?: string;
}
