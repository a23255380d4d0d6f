import { en } from "./en/en";
import { lookUp } from "./lookUp";
import { useTables } from "./tables";
import type { TextKey } from "./texts";

/** Every key of the dictionary. */
export const KEYS: readonly string[] = Object.keys(en);

/** The text of a key in a language, else in English, else the key itself. */
export function t(lang: string, key: TextKey): string {
  return lookUp({ en, ...useTables.getState() }, lang, key);
}
