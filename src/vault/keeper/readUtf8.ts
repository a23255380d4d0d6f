import type { Bytes } from "../cipher/base64";

const codes = new Uint16Array(8192);

/**
 * Reads valid UTF-8 beside the page. `TextDecoder` is faster, but its texts lie outside the memory of JavaScript: clearing
 * thousands of them away holds up every thread, and with them the page.
 */
export function readUtf8(bytes: Bytes): string {
  let text = "";
  let count = 0;
  const flush = () => {
    text += String.fromCharCode.apply(null, codes.subarray(0, count) as unknown as number[]);
    count = 0;
  };
  for (let at = 0; at < bytes.length;) {
    const first = bytes[at++];
    if (first < 0x80) codes[count++] = first;
    else {
      const more = first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3;
      let point = first & (0x3f >> more);
      for (const end = at + more; at < end; at++) point = (point << 6) | (bytes[at] & 0x3f);
      if (point < 0x10000) codes[count++] = point;
      else {
        codes[count++] = 0xd7c0 + (point >> 10);
        codes[count++] = 0xdc00 + (point & 0x3ff);
      }
    }
    // The next character may take two places.
    if (count > codes.length - 2) flush();
  }
  flush();
  return text;
}
