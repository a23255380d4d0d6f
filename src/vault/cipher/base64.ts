export type Bytes = Uint8Array<ArrayBuffer>;

/** What newer browsers do themselves, much faster. */
interface BuiltIn {
  fromBase64?(text: string): Bytes;
  toBase64?(): string;
}

/** Whole groups of three bytes, so that pieces can be written one after another. */
const PIECE = 3 * 8192;

/** Base64 of the bytes in pieces that together are the whole text; a document can be longer than one string may be. */
export function base64Pieces(bytes: Uint8Array): string[] {
  const pieces: string[] = [];
  for (let from = 0; from < bytes.length; from += PIECE) {
    const piece = bytes.subarray(from, from + PIECE);
    pieces.push((piece as BuiltIn).toBase64?.() ?? btoa(String.fromCharCode(...piece)));
  }
  return pieces;
}

export const toBase64 = (bytes: Uint8Array): string => base64Pieces(bytes).join("");

/** Throws when the text is no base64. */
export function fromBase64(text: string): Bytes {
  const built = Uint8Array as unknown as BuiltIn;
  if (built.fromBase64) return built.fromBase64(text);
  const raw = atob(text);
  const bytes = new Uint8Array(raw.length);
  for (let at = 0; at < raw.length; at++) bytes[at] = raw.charCodeAt(at);
  return bytes;
}
