export type Bytes = Uint8Array<ArrayBuffer>;

/** What newer browsers do themselves, much faster. */
interface BuiltIn {
  fromBase64?(text: string): Bytes;
  toBase64?(): string;
  setFromBase64?(text: string): { written: number };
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

export const toBase64 = (bytes: Uint8Array): string => (bytes as BuiltIn).toBase64?.() ?? encode(bytes);

/** Throws when the text is no base64. */
export function fromBase64(text: string): Bytes {
  const built = Uint8Array as unknown as BuiltIn;
  if (built.fromBase64) return built.fromBase64(text);
  const raw = atob(text);
  const bytes = new Uint8Array(raw.length);
  for (let at = 0; at < raw.length; at++) bytes[at] = raw.charCodeAt(at);
  return bytes;
}

/** Whole groups of three bytes, so that pieces can be written one after another. */
const PIECE = 3 * 8192;
/** Pieces that go into one file part. */
const PART = 128 * PIECE;

/**
 * The base64 of a whole document as file parts: it would be longer than a text may be. All of them are written in the
 * same memory, since new memory costs more than the writing.
 */
export function toBase64File(bytes: Uint8Array): Blob[] {
  const parts: Blob[] = [];
  const text = new Uint8Array(Math.ceil(Math.min(bytes.length, PART) / 3) * 4);
  for (let start = 0; start < bytes.length; start += PART) {
    const part = bytes.subarray(start, start + PART);
    let length = 0;
    for (let from = 0; from < part.length; from += PIECE)
      length += new TextEncoder().encodeInto(
        toBase64(part.subarray(from, from + PIECE)),
        text.subarray(length),
      ).written;
    parts.push(new Blob([text.subarray(0, length)]));
  }
  return parts;
}

/** Reads such a file back. Throws when it is no base64. */
export async function fromBase64File(file: Blob): Promise<Bytes> {
  const text = new Uint8Array(await file.arrayBuffer());
  const padding = text.at(-1) !== PADDING ? 0 : text.at(-2) === PADDING ? 2 : 1;
  const bytes = new Uint8Array((text.length / 4) * 3 - padding);
  const latin = new TextDecoder("latin1");
  let length = 0;
  for (let from = 0; from < text.length; from += (PIECE / 3) * 4) {
    const piece = latin.decode(text.subarray(from, from + (PIECE / 3) * 4));
    const target = bytes.subarray(length) as BuiltIn & Bytes;
    if (target.setFromBase64) length += target.setFromBase64(piece).written;
    else {
      const read = fromBase64(piece);
      target.set(read);
      length += read.length;
    }
  }
  return bytes;
}
