import type { SealedCopy } from "../keeper/sealedCopy";
import { fromBase64, toBase64 } from "./base64";

/** What the key is for: nothing that it vouches for passes for something else. Changed, it refuses every stored proof. */
const PURPOSE = "hatuvesk:snapshot";

/** The owner-only key encrypts. It vouches for nothing itself, but a key of its own that is made of it. */
async function proofKey(ownerOnlyKey: string): Promise<CryptoKey> {
  const material = await crypto.subtle.importKey("raw", fromBase64(ownerOnlyKey), "HKDF", false, ["deriveKey"]);
  const by = { name: "HKDF", hash: "SHA-256", salt: new Uint8Array(), info: new TextEncoder().encode(PURPOSE) };
  const to = { name: "HMAC", hash: "SHA-256", length: 256 };
  return crypto.subtle.deriveKey(by, material, to, false, ["sign", "verify"]);
}

/** What a proof covers: the number of the snapshot and all that is encrypted, as it is sent. */
const provenBytes = (seq: number, { iv, data }: SealedCopy) => new Blob([`${seq}.${iv}.`, data]).arrayBuffer();

/** The owner's proof that he has made a staff copy, which goes up as the snapshot with this number. */
export async function proofOf(seq: number, copy: SealedCopy, ownerOnlyKey: string): Promise<string> {
  const proof = await crypto.subtle.sign("HMAC", await proofKey(ownerOnlyKey), await provenBytes(seq, copy));
  return toBase64(new Uint8Array(proof));
}

/** Whether a snapshot that came with this proof is the owner's. */
export async function isOwners(seq: number, copy: SealedCopy, proof: string, ownerOnlyKey: string): Promise<boolean> {
  const [key, bytes] = [await proofKey(ownerOnlyKey), await provenBytes(seq, copy)];
  // Another text in its place can be no base64.
  const check = async () => crypto.subtle.verify("HMAC", key, fromBase64(proof), bytes);
  return check().catch(() => false);
}
