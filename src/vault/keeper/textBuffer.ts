import type { Bytes } from "../cipher/base64";

/** A sign takes four bytes at most. */
const LONGEST_SIGN = 4;

/** Memory for one long text, used again for the next: new memory costs more than the writing. */
export function createTextBuffer() {
  const encoder = new TextEncoder();
  let bytes: Bytes = new Uint8Array(0);
  let length = 0;

  function makeRoom(needed: number) {
    if (needed <= bytes.length) return;
    const larger = new Uint8Array(Math.ceil(needed * 1.5));
    larger.set(bytes.subarray(0, length));
    bytes = larger;
  }

  return {
    /** Begins a text of about this length. */
    begin(expected = 0) {
      length = 0;
      makeRoom(expected);
    },
    add(text: string | Bytes) {
      if (typeof text !== "string") {
        makeRoom(length + text.length);
        bytes.set(text, length);
        length += text.length;
        return;
      }
      for (let rest = text; rest !== "";) {
        makeRoom(length + rest.length + LONGEST_SIGN);
        const { read, written } = encoder.encodeInto(rest, bytes.subarray(length));
        length += written;
        rest = rest.slice(read);
      }
    },
    /** In bytes. */
    length: () => length,
    /** Takes off all that follows the first bytes. */
    cut(from: number): Bytes {
      const rest = bytes.slice(from, length);
      length = from;
      return rest;
    },
    /** The text, until the next one begins. */
    written: () => bytes.subarray(0, length),
    forget() {
      bytes = new Uint8Array(0);
      length = 0;
    },
  };
}
