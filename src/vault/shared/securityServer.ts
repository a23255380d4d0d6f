import { APP_NAME, MAKER_API_BASE } from "@/base/config";
import type { Platform } from "@/platform/platform";
import { answerDigest } from "../cipher/answerDigest";
import type { Challenge, RecoverySetup } from "./recoveryMethod";

const DEVICE_KEY = "rvl_device_id";

const unreached = (): never => {
  throw new Error("Could not reach the server. Check the internet and try again.");
};

/** The server that mails codes, checks new devices and keeps recovery keys. Calls reject with a message to show. */
export function securityServer({ network, signIn, storage }: Platform) {
  async function ask<Reply>(path: string, body: object | ((uid: string) => Promise<object>)): Promise<Reply> {
    const token = await signIn.idToken();
    const user = signIn.currentUser();
    if (!token || !user) throw new Error("Not signed in.");
    const request = {
      method: "POST",
      headers: { Authorization: `Bearer ${token}`, "Content-Type": "application/json" },
      body: JSON.stringify(typeof body === "function" ? await body(user.uid) : body),
      timeout: 15_000,
    };
    const response = await network.request(`${MAKER_API_BASE}/api/security/${path}`, request).catch(unreached);
    if (response.ok) return ((await response.json().catch(unreached)) as Reply | null) ?? unreached();
    if (response.status === 401) throw new Error("Session expired — sign in again.");
    const refusal = (await response.json().catch(() => null)) as { error?: string } | null;
    throw new Error(refusal?.error || `Request failed (${response.status}).`);
  }

  let unstoredId: string | undefined;
  function deviceId(): string {
    const known = storage.get(DEVICE_KEY) ?? unstoredId;
    if (known) return known;
    const made = crypto.randomUUID();
    // A code is good only for the device that asked for it.
    if (storage.set(DEVICE_KEY, made) !== "ok") unstoredId = made;
    return made;
  }

  return {
    /** Sends a code by e-mail, and tells where to. */
    sendOtp: (purpose: "pin_recovery", to = "") =>
      ask<{ otpId: string; to?: string }>("otp/send", { purpose, to, app: APP_NAME }),

    /** Tells whether this device has to prove itself; if so, a code is on its way. */
    async start2fa(signup = false) {
      const body = { deviceId: deviceId(), signup, app: APP_NAME };
      const reply = await ask<{ required: boolean; otpId?: string; to?: string }>("2fa/start", body);
      // Only a clear "no" lets a device in without a code.
      return typeof reply.required === "boolean" ? reply : unreached();
    },

    /** False also when the code could not be checked. */
    verify2fa: (otpId: string, code: string) =>
      ask<{ ok?: boolean }>("2fa/verify", { otpId, code, deviceId: deviceId() }).then(
        ({ ok }) => ok === true,
        () => false,
      ),

    async setupRecovery(setup: RecoverySetup): Promise<void> {
      await ask("recovery/setup", async (uid) => ({
        ...setup,
        answers: await Promise.all(setup.answers.map((answer) => answerDigest(answer, uid))),
      }));
    },

    startRecovery: (bizId: string) => ask<Challenge>("recovery/start", { bizId }),

    verifyRecoveryQuestion: (challengeId: string, questionId: string, answer: string) =>
      ask<{ ok: boolean }>("recovery/verify", async (uid) => ({
        challengeId,
        questionId,
        answer: await answerDigest(answer, uid),
      })),

    verifyRecoveryOtp: (challengeId: string, otpId: string, code: string) =>
      ask<{ ok: boolean }>("recovery/verify", { challengeId, otpId, code }),

    /** Releases the recovery key, once, to whoever has passed the challenge. */
    completeRecovery: (challengeId: string) =>
      ask<{ ok: boolean; recoveryKey?: string }>("recovery/complete", { challengeId }),
  };
}
