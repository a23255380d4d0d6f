import { APP_NAME, MAKER_API_BASE } from "@/base/config";
import { done, flag, listOf, maybe, object, oneOf, readReply, type Shape, text } from "@/base/reply";
import { textOf } from "@/base/unknown";
import type { Platform } from "@/platform/platform";
import { answerDigest } from "../cipher/answerDigest";
import type { Challenge, RecoverySetup } from "./recoveryMethod";

const DEVICE_KEY = "rvl_device_id";

const verdict = object({ ok: flag });
const mailed = object({ otpId: text, to: maybe(text) });
/** Only a clear "no" lets a device in without a code. */
const twoFactor = object({ required: flag, otpId: maybe(text), to: maybe(text) });
const challenge: Shape<Challenge> = object({
  challengeId: text,
  method: oneOf("question", "otp", "both"),
  questions: maybe(listOf(text)),
  maskedEmail: maybe(text),
});
const released = object({ ok: flag, recoveryKey: maybe(text) });
const refusal = object({ error: textOf });

const unreached = (): never => {
  throw new Error("Could not reach the server. Check the internet and try again.");
};

/** The server that mails codes, checks new devices and keeps recovery keys. Calls reject with a message to show. */
export function securityServer({ network, signIn, storage }: Platform) {
  async function ask<Reply>(
    path: string,
    shape: Shape<Reply>,
    body: object | ((uid: string) => Promise<object>),
  ): Promise<Reply> {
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
    // Such as the page with which a public network asks for a login.
    if (response.ok) return readReply(response, shape).catch(unreached);
    if (response.status === 401) throw new Error("Session expired — sign in again.");
    const { error } = await response.json().then(refusal, () => ({ error: "" }));
    throw new Error(error || `Request failed (${response.status}).`);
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
    sendOtp: (purpose: "pin_recovery", to = "") => ask("otp/send", mailed, { purpose, to, app: APP_NAME }),

    /** Tells whether this device has to prove itself; if so, a code is on its way. */
    start2fa: (signup = false) => ask("2fa/start", twoFactor, { deviceId: deviceId(), signup, app: APP_NAME }),

    /** False also when the code could not be checked. */
    verify2fa: (otpId: string, code: string) =>
      ask("2fa/verify", verdict, { otpId, code, deviceId: deviceId() }).then(
        ({ ok }) => ok,
        () => false,
      ),

    /** Its answers are digests: the server never learns one. */
    async setupRecovery(setup: RecoverySetup): Promise<void> {
      await ask("recovery/setup", done, setup);
    },

    startRecovery: (bizId: string) => ask("recovery/start", challenge, { bizId }),

    async verifyRecoveryQuestion(challengeId: string, questionId: string, answer: string) {
      const verify = (typed: string) =>
        ask("recovery/verify", verdict, async (uid) => ({
          challengeId,
          questionId,
          answer: await answerDigest(typed, uid),
        }));
      const reply = await verify(answer.normalize());
      // An older digest is that of the answer as it was typed.
      return reply.ok || answer === answer.normalize() ? reply : verify(answer);
    },

    verifyRecoveryOtp: (challengeId: string, otpId: string, code: string) =>
      ask("recovery/verify", verdict, { challengeId, otpId, code }),

    /** Releases the recovery key, once, to whoever has passed the challenge. */
    completeRecovery: (challengeId: string) => ask("recovery/complete", released, { challengeId }),
  };
}
