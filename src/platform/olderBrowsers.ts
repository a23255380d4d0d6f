/**
 * Lends an older browser what the program uses and it lacks. Old systems get no new one: Chrome ends at 109 on Windows 7
 * and at 119 on Android 7, Safari at 16 on an iPhone 8.
 */
function lend<Owner extends object, Name extends keyof Owner>(
  owner: Owner,
  methods: Pick<Owner, Name> & ThisType<Owner>,
) {
  for (const [name, value] of Object.entries(methods))
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true });
}

lend(Array.prototype as unknown[], {
  toReversed() {
    return [...this].reverse();
  },
  toSorted(compare) {
    return [...this].sort(compare);
  },
  toSpliced(...change: [number, number, ...unknown[]]) {
    const copy = [...this];
    copy.splice(...change);
    return copy;
  },
  with(place, value) {
    const copy = [...this];
    const at = place < 0 ? copy.length + place : place;
    if (!(at in copy)) throw new RangeError(`There is no place ${place}.`);
    copy[at] = value;
    return copy;
  },
});

lend(URL, {
  canParse(...address) {
    try {
      return Boolean(new URL(...address));
    } catch {
      return false;
    }
  },
});

// A worker has no elements.
if ("Element" in globalThis)
  lend(Element.prototype, {
    checkVisibility() {
      return this.getClientRects().length > 0;
    },
  });

export {};
