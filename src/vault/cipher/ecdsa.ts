import type { Bytes } from "./base64";

/** Checks an ECDSA signature (P-256, SHA-256, r and s side by side). Rejects when the key is no such public key. */
export async function verifyP256(publicKey: Bytes, signature: Bytes, signed: Bytes): Promise<boolean> {
  const key = await crypto.subtle.importKey("spki", publicKey, { name: "ECDSA", namedCurve: "P-256" }, false, [
    "verify",
  ]);
  return crypto.subtle.verify({ name: "ECDSA", hash: "SHA-256" }, key, signature, signed);
}
