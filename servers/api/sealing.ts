import { createCipheriv, createDecipheriv, createHmac, hkdfSync, randomBytes } from "node:crypto";

/** Keeps what arrives readable out of the tables. */
export interface Sealing {
  /** Encrypts a value for a `text` column. `place` names its row, so that it opens nowhere else. */
  seal(place: string, value: unknown): string;
  open<T>(place: string, sealed: string): T;
  /** A text to compare or look up by, from which nothing can be guessed without the storage key. */
  digest(kind: string, ...texts: string[]): string;
}

const IV = 12;
const TAG = 16;

/** AES-256-GCM and HMAC-SHA-256, each under a key of its own derived from the storage key. */
export function createSealing(storageKey: Buffer): Sealing {
  const derive = (use: string) => Buffer.from(hkdfSync("sha256", storageKey, "", use, 32));
  const sealKey = derive("seal");
  const digestKey = derive("digest");

  return {
    seal(place, value) {
      const iv = randomBytes(IV);
      const cipher = createCipheriv("aes-256-gcm", sealKey, iv).setAAD(Buffer.from(place));
      return Buffer.concat([iv, cipher.update(JSON.stringify(value)), cipher.final(), cipher.getAuthTag()]).toString(
        "base64",
      );
    },
    open<T>(place: string, text: string) {
      const sealed = Buffer.from(text, "base64");
      const cipher = createDecipheriv("aes-256-gcm", sealKey, sealed.subarray(0, IV), { authTagLength: TAG });
      cipher.setAAD(Buffer.from(place)).setAuthTag(sealed.subarray(-TAG));
      return JSON.parse(Buffer.concat([cipher.update(sealed.subarray(IV, -TAG)), cipher.final()]).toString()) as T;
    },
    digest: (...texts) => createHmac("sha256", digestKey).update(JSON.stringify(texts)).digest("base64url"),
  };
}

/** An id that nobody can guess. */
export function randomId(): string {
  return randomBytes(18).toString("base64url");
}
