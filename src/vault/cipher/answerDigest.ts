import { toBase64 } from "./base64";

/**
 * What the recovery server gets in place of the answer to a security question: it keeps the key that the answer opens.
 * As slow to make as that key, and of no use for opening it. Changing anything here refuses every stored answer.
 */
export async function answerDigest(answer: string, uid: string): Promise<string> {
  const utf8 = (text: string) => new TextEncoder().encode(text);
  const plain = utf8(`hatuvesk:answer:${answer.trim().toLowerCase()}`);
  const material = await crypto.subtle.importKey("raw", plain, "PBKDF2", false, ["deriveBits"]);
  const by = { name: "PBKDF2", hash: "SHA-256", salt: utf8(uid), iterations: 600_000 };
  return toBase64(new Uint8Array(await crypto.subtle.deriveBits(by, material, 256)));
}
