import type { Bytes } from "../cipher/base64";

/** Characters that become a text in one go; many more would not fit the stack. */
const AT_ONCE = 8192;

const HEX = new TextEncoder().encode("0123456789abcdef");
const [BACKSLASH, U] = new TextEncoder().encode("\\u");

/** Reads JSON within the keeper. */
export const readJson = (json: Bytes): unknown => JSON.parse(readAscii(asciiJson(json)));

/** A copy of JSON with every character beyond ASCII escaped. As a text that takes half the memory. */
export function asciiJson(json: Bytes): Bytes {
  let others = 0;
  for (let at = 0; at < json.length; at++) others += json[at] >> 7;
  if (others === 0) return json.slice();

  // Escaped, two or three bytes become six, and four become twelve.
  const ascii = new Uint8Array(json.length + 2 * others);
  let end = 0;
  const escape = (code: number) => {
    ascii[end++] = BACKSLASH;
    ascii[end++] = U;
    for (let shift = 12; shift >= 0; shift -= 4) ascii[end++] = HEX[(code >> shift) & 15];
  };
  for (let at = 0; at < json.length;) {
    const first = json[at++];
    if (first < 0x80) {
      ascii[end++] = first;
      continue;
    }
    const more = first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3;
    let point = first & (0x3f >> more);
    for (const stop = at + more; at < stop; at++) point = (point << 6) | (json[at] & 0x3f);
    if (point >= 0x10000) escape(0xd7c0 + (point >> 10));
    escape(point < 0x10000 ? point : 0xdc00 + (point & 0x3ff));
  }
  return ascii.subarray(0, end);
}

/**
 * `TextDecoder` is faster, but its texts lie outside the memory of JavaScript: they are all cleared away together, long
 * after a business was opened or saved, and that holds up the page.
 */
export function readAscii(bytes: Bytes): string {
  let text = "";
  for (let from = 0; from < bytes.length; from += AT_ONCE)
    text += String.fromCharCode.apply(null, bytes.subarray(from, from + AT_ONCE) as unknown as number[]);
  return text;
}
