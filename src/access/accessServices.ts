import type { Challenge } from "@/vault/shared/recoveryMethod";

/**
 * What the screens before an open business ask of the outside, each in one place: the fingerprint reader, the cloud
 * account and the server that keeps recovery keys.
 */
export interface AccessServices {
  /** Opening with a fingerprint. The device then keeps the PIN behind its sensor. */
  fingerprint: {
    bioOn(): boolean;
    /** Asks for the finger; null when that was cancelled or failed. */
    bioGetPin(prompt: { title: string; cancel: string }): Promise<string | null>;
    bioDisable(): Promise<void>;
    /** Lets the program offer it once, after the unlock that follows. */
    markOfferAfterPin(): void;
    /** Takes that offer back, and answers whether there was one. */
    takeOffer(): boolean;
  };
  /** Brings the businesses that gave this e-mail a login to this device. */
  staffCloudLogin(
    email: string,
    pin: string,
  ): Promise<{ ok: true } | { ok: false; needSignIn?: boolean; error?: string }>;
  recoveryServer: RecoveryServer;
}

/** Releases an owner's recovery key to whoever passes the challenge. Every call rejects with a message to show. */
export interface RecoveryServer {
  startRecovery(): Promise<Challenge>;
  verifyRecoveryQuestion(challengeId: string, questionId: string, answer: string): Promise<{ ok: boolean }>;
  /** Sends a code by e-mail, and tells where to. */
  sendOtp(purpose: "pin_recovery"): Promise<{ otpId: string; to?: string }>;
  verifyRecoveryOtp(challengeId: string, otpId: string, code: string): Promise<{ ok: boolean }>;
  completeRecovery(challengeId: string): Promise<{ ok: boolean; recoveryKey?: string }>;
}
