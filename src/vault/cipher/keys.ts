import { type Bytes, fromBase64, toBase64 } from "./base64";

/** Any of the texts below, changed, makes what was written with it unreadable. */
const KEY_ID = "hatuvesk.key-id:";

const KEY_LENGTH = 32;

export const randomBytes = (length: number): Bytes => crypto.getRandomValues(new Uint8Array(length));

/** A new key of 32 random bytes, in base64. */
export const randomKeyB64 = (): string => toBase64(randomBytes(KEY_LENGTH));

/** A new salt of 16 random bytes, in base64. */
export const newSalt = (): string => toBase64(randomBytes(16));

/** The business key and the owner-only key as one text, or the business key alone when there is no second one. */
export function joinKeys(businessKey: string, ownerOnlyKey?: string | null): string {
  if (!ownerOnlyKey) return businessKey;
  return toBase64(new Uint8Array([...fromBase64(businessKey), ...fromBase64(ownerOnlyKey)]));
}

/** Takes a key pair apart: `sk` the business key, `ok` the owner-only key or null for a lone business key. */
export function splitKeys(text: string): { sk: string; ok: string | null } {
  const bytes = fromBase64(text);
  if (bytes.length !== 2 * KEY_LENGTH) return { sk: text, ok: null };
  return { sk: toBase64(bytes.subarray(0, KEY_LENGTH)), ok: toBase64(bytes.subarray(KEY_LENGTH)) };
}

/** SHA-256 of the text as 64 lower-case hexadecimal characters. */
export async function sha256hex(text: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest("SHA-256", new TextEncoder().encode(text)));
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, "0")).join("");
}

/** Names a business key to a server without revealing it. */
export const businessKeyId = async (businessKey: string): Promise<string> =>
  (await sha256hex(KEY_ID + businessKey)).slice(0, 16);
