import type { Bytes } from "../cipher/base64";

const HEX = new TextEncoder().encode("0123456789abcdef");
const [BACKSLASH, U] = new TextEncoder().encode("\\u");
const decoder = new TextDecoder();

/** Reads JSON within the keeper. */
export const readJson = (json: Bytes): unknown => JSON.parse(asciiJson(json));

/** The text of JSON, with every character beyond ASCII escaped: so it takes half the memory. */
export function asciiJson(json: Bytes): string {
  let others = 0;
  for (let at = 0; at < json.length; at++) others += json[at] >> 7;
  if (others === 0) return decoder.decode(json);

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
  return decoder.decode(ascii.subarray(0, end));
}
