import type { TextLayout } from "./textCache";

type Keys = (string | null)[];

/** Remembers the copies of the last save, so that one of the same document under the same keys is not sealed again. */
export function createLastSealed() {
  let last = new Map<string, { layout: TextLayout; keys: Keys; copy: Blob }>();
  return {
    async copy(whose: "owner" | "staff", layout: TextLayout, keys: Keys, seal: () => Promise<Blob>): Promise<Blob> {
      // What is forgotten during the sealing stays forgotten.
      const copies = last;
      const known = copies.get(whose);
      if (known && areSame(known.keys, keys) && isSameLayout(known.layout, layout)) return known.copy;
      const copy = await seal();
      copies.set(whose, { layout, keys, copy });
      return copy;
    },
    forget() {
      last = new Map();
    },
  };
}

function areSame(one: ArrayLike<unknown>, other: ArrayLike<unknown>): boolean {
  if (one.length !== other.length) return false;
  for (let at = 0; at < one.length; at++) if (one[at] !== other[at]) return false;
  return true;
}

const isSameLayout = (one: TextLayout, other: TextLayout) =>
  one.length === other.length &&
  one.every(([name, value], at) => {
    const [otherName, otherValue] = other[at];
    if (name !== otherName) return false;
    if ("records" in value) return "records" in otherValue && areSame(value.records, otherValue.records);
    if ("record" in value) return "record" in otherValue && value.record === otherValue.record;
    return "text" in otherValue && value.text === otherValue.text;
  });
