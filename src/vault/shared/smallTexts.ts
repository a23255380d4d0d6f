import { recordsIn } from "../journal/journalOps";

/**
 * Reads one of the small texts that the program notes on the device. Anybody there can write another one from the browser's
 * console: what cannot be read counts as nothing, and stops no start.
 */
export function readSmall(text: string | null): unknown {
  try {
    return JSON.parse(text ?? "null");
  } catch {
    return null;
  }
}

/** The records of a list in such a text that have all these texts. */
export const recordsWith = <T>(list: unknown, ...texts: (keyof T & string)[]): T[] =>
  recordsIn(list).filter((record) => texts.every((name) => typeof record[name] === "string")) as T[];
