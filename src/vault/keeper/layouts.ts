import { nextTurn } from "@/platform/nextTurn";
import { type Fields, isFields } from "../journal/journalOps";
import type { Layout } from "./textCache";

/** What is written out in one go: this many milliseconds, or characters; long messages take long to send. */
const SLICE = 8;
const LONGEST = 500_000;

type Learn = (first: number, texts: string[]) => Promise<void>;

/**
 * Describes documents to the keeper. A record that is the same object as before has been sent already; new ones are
 * written out in slices between which the page goes on. Records never change, so the description stays true meanwhile.
 */
export function createLayouts(learn: Learn) {
  let numbers = new WeakMap<object, number>();
  let count = 0;

  async function describe(document: Fields): Promise<Layout> {
    const layout: Layout = [];
    let texts: string[] = [];
    let length = 0;
    let since = performance.now();

    const send = async () => {
      if (texts.length > 0) await learn(count - texts.length + 1, texts);
      texts = [];
      length = 0;
    };
    const numberOf = (record: object) => {
      const known = numbers.get(record);
      if (known) return known;
      const text = JSON.stringify(record);
      texts.push(text);
      length += text.length;
      numbers.set(record, ++count);
      return count;
    };
    const pauseWhenDue = async () => {
      if (length < LONGEST && performance.now() - since < SLICE) return;
      await send();
      await nextTurn();
      since = performance.now();
    };

    for (const [name, value] of Object.entries(document)) {
      if (value === undefined) continue;
      if (isFields(value)) layout.push([name, { record: numberOf(value) }]);
      else if (!Array.isArray(value) || !value.every(isFields)) layout.push([name, { text: JSON.stringify(value) }]);
      else {
        const records = new Uint32Array(value.length);
        for (let at = 0; at < value.length; at++) {
          records[at] = numberOf(value[at]);
          if (at % 32 === 0) await pauseWhenDue();
        }
        layout.push([name, { records }]);
      }
      await pauseWhenDue();
    }
    await send();
    return layout;
  }

  return {
    describe,
    /** Numbers the values of a document whose text the keeper has already; answers the first number. */
    adopt(values: unknown[]): number {
      const first = count + 1;
      values.forEach((value, at) => isFields(value) && numbers.set(value, first + at));
      count += values.length;
      return first;
    },
    /** The keeper has forgotten the records; the next description sends them all. */
    forget() {
      numbers = new WeakMap();
    },
  };
}
