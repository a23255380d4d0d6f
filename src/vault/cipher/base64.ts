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
    pieces.push((piece as BuiltIn).toBase64?.() ?? encode(piece));
  }
  return pieces;
}

const LETTERS = new TextEncoder().encode("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/");
const PADDING = 61;

/** `btoa` takes ten times as long in Node. */
function encode(bytes: Uint8Array): string {
  const text = new Uint8Array(Math.ceil(bytes.length / 3) * 4).fill(PADDING);
  for (let from = 0, to = 0; from < bytes.length; from += 3, to += 4) {
    const a = bytes[from];
    const b = bytes[from + 1] ?? 0;
    const c = bytes[from + 2] ?? 0;
    text[to] = LETTERS[a >> 2];
    text[to + 1] = LETTERS[((a & 3) << 4) | (b >> 4)];
    if (from + 1 < bytes.length) text[to + 2] = LETTERS[((b & 15) << 2) | (c >> 6)];
    if (from + 2 < bytes.length) text[to + 3] = LETTERS[c & 63];
  }
  return new TextDecoder("latin1").decode(text);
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
