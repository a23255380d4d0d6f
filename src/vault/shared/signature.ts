import { fromBase64 } from "../cipher/base64";
import { verifyP256 } from "../cipher/ecdsa";

/** Whether the holder of this key signed the text. Key and signature are base64; what cannot be read is a no. */
export async function isSignedBy(publicKey: string, text: string, signature: string): Promise<boolean> {
  try {
    return await verifyP256(fromBase64(publicKey), fromBase64(signature), new TextEncoder().encode(text));
  } catch {
    return false;
  }
}
