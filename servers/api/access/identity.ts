import { createRemoteJWKSet, errors, jwtVerify, UnsecuredJWT, type JWTPayload } from "jose";
import { Refusal } from "../http/refusal.ts";
import type { Sealing } from "../sealing.ts";
import { MINUTE } from "../services.ts";
import type { Settings } from "../settings.ts";

/** Whoever sent a request, as the sign-in service vouches. */
export interface Account {
  uid: string;
  /** In lower case; empty for an account without one. */
  email: string;
  /** The digest under which members and proofs of that address are stored. */
  address: string;
  /** The sign-in service has seen proof of the address. */
  verified: boolean;
  /** When its holder signed in, in seconds. It stays so for as long as he is, and tells his sign-ins apart. */
  signedInAt: number;
}

/** Half of the time that a withdrawn key may count, so that a single failure does not prolong it. */
const ASK_FOR_KEYS = 5 * MINUTE;

const isWhole = (value: unknown): value is number => Number.isSafeInteger(value);
const signedOut = () => new Refusal(401, "SIGNED_OUT", "Session expired — sign in again.");

/** The digest that stands for an e-mail address in the tables. */
export const addressOf = (sealing: Sealing, email: string) => sealing.digest("address", email);

/** Makes the check that turns an Authorization header into its account, or refuses it. */
export function createTokenCheck(settings: Settings, sealing: Sealing) {
  // Keys count until others have come, so the clock asks for those: a withdrawn one must not last because nobody asks.
  const remoteKeys = createRemoteJWKSet(new URL(settings.keysUrl), { cacheMaxAge: Infinity });
  const refresh = () =>
    remoteKeys
      .reload()
      .catch(({ message }: Error) => console.error(`Google's sign-in keys cannot be fetched: ${message}`));
  if (!settings.development) {
    void refresh();
    setInterval(refresh, ASK_FOR_KEYS).unref();
  }
  const expected = {
    issuer: `https://securetoken.google.com/${settings.projectId}`,
    audience: settings.projectId,
    requiredClaims: ["sub", "exp", "iat"],
  };

  // Keys that cannot be fetched are the server's trouble; 401 would sign everybody out.
  const keyFor = (...token: Parameters<typeof remoteKeys>) =>
    remoteKeys(...token).catch((error: unknown) => {
      if (error instanceof errors.JWKSNoMatchingKey || error instanceof errors.JWKSMultipleMatchingKeys) throw error;
      throw new Refusal(503, "NO_SIGN_IN_KEYS", "The sign-in cannot be checked right now. Try again.");
    });

  async function claimsOf(token: string): Promise<JWTPayload> {
    if (settings.development && token.endsWith(".")) return UnsecuredJWT.decode(token, expected).payload;
    return (await jwtVerify(token, keyFor, { ...expected, algorithms: ["RS256"] })).payload;
  }

  return async (header: string | undefined): Promise<Account> => {
    const token = /^Bearer (\S+)$/i.exec(header ?? "")?.[1];
    if (!token) throw signedOut();
    const claims = await claimsOf(token).catch((error: unknown) => {
      throw error instanceof Refusal ? error : signedOut();
    });
    const { sub: uid, auth_time: signedInAt } = claims;
    if (typeof uid !== "string" || !uid || !isWhole(signedInAt)) throw signedOut();
    const email = typeof claims.email === "string" ? claims.email.toLowerCase() : "";
    const verified = claims.email_verified === true;
    return { uid, email, address: addressOf(sealing, email), verified, signedInAt };
  };
}
