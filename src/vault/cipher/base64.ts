export type Bytes = Uint8Array<ArrayBuffer>;

/** What newer browsers do themselves, much faster. */
interface BuiltIn {
  fromBase64?(text: string): Bytes;
  toBase64?(): string;
}

const LETTERS = new TextEncoder().encode("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/");
const PADDING = 61;
/** What each letter counts for; -1 for any other sign. */
const VALUES = Int8Array.from({ length: 256 }, (_, sign) => LETTERS.indexOf(sign));

const roomFor = (bytes: number) => new Uint8Array(Math.ceil(bytes / 3) * 4);

/** Writes the letters of some bytes, and answers the part of the room that they fill. */
function encode(bytes: Uint8Array, room: Bytes): Bytes {
  const { length } = bytes;
  let to = 0;
  for (let from = 0; from < length; from += 3, to += 4) {
    const hasSecond = from + 1 < length;
    const hasThird = from + 2 < length;
    const bits = (bytes[from] << 16) | (hasSecond ? bytes[from + 1] << 8 : 0) | (hasThird ? bytes[from + 2] : 0);
    room[to] = LETTERS[bits >> 18];
    room[to + 1] = LETTERS[(bits >> 12) & 63];
    room[to + 2] = hasSecond ? LETTERS[(bits >> 6) & 63] : PADDING;
    room[to + 3] = hasThird ? LETTERS[bits & 63] : PADDING;
  }
  return room.subarray(0, to);
}

/** `btoa` takes ten times as long in Node. */
export const toBase64 = (bytes: Uint8Array): string =>
  (bytes as BuiltIn).toBase64?.() ?? new TextDecoder().decode(encode(bytes, roomFor(bytes.length)));

/** Throws when the text is no base64. */
export function fromBase64(text: string): Bytes {
  const built = Uint8Array as unknown as BuiltIn;
  if (built.fromBase64) return built.fromBase64(text);
  const raw = atob(text);
  const bytes = new Uint8Array(raw.length);
  for (let at = 0; at < raw.length; at++) bytes[at] = raw.charCodeAt(at);
  return bytes;
}

/** Bytes that go into one file part: whole groups of three, so that parts can follow one another. */
const PART = 3 * 1024 * 1024;

/**
 * The base64 of a whole document as file parts: it would be longer than a text may be. All of them are written in the
 * same memory and by way of no text, since new memory costs more than the writing.
 */
export function toBase64File(bytes: Uint8Array): Blob[] {
  const parts: Blob[] = [];
  const room = roomFor(Math.min(bytes.length, PART));
  for (let from = 0; from < bytes.length; from += PART)
    parts.push(new Blob([encode(bytes.subarray(from, from + PART), room)]));
  return parts;
}

/** Reads such a file back. Throws when it is no base64. */
export const fromBase64File = async (file: Blob): Promise<Bytes> => decode(new Uint8Array(await file.arrayBuffer()));

/** Bytes are fewer than their letters, so they take the place of those that are read already. */
function decode(text: Bytes): Bytes {
  const { length } = text;
  if (length % 4 !== 0) throw new Error("This is no base64.");
  const padding = text.at(-1) !== PADDING ? 0 : text.at(-2) === PADDING ? 2 : 1;
  text.fill(LETTERS[0], length - padding);
  let to = 0;
  for (let from = 0; from < length; from += 4, to += 3) {
    const high = (VALUES[text[from]] << 18) | (VALUES[text[from + 1]] << 12);
    const bits = high | (VALUES[text[from + 2]] << 6) | VALUES[text[from + 3]];
    if (bits < 0) throw new Error("This is no base64.");
    text[to] = bits >> 16;
    text[to + 1] = bits >> 8;
    text[to + 2] = bits;
  }
  return text.subarray(0, to - padding);
}
