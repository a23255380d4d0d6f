import { IS_HATU } from "@/base/config";
import { en } from "./en/en";
import { type TextKey, useTables } from "./tables";

const ALL_LANGS = [
  { code: "en", label: "English" },
  { code: "hi", label: "हिन्दी" },
  { code: "bn", label: "বাংলা" },
  { code: "mr", label: "मराठी" },
  { code: "es", label: "Español" },
  { code: "fr", label: "Français" },
  { code: "de", label: "Deutsch" },
  { code: "pt", label: "Português" },
];

/** The languages a picker offers, each named in its own script. */
export const LANGS = IS_HATU ? ALL_LANGS.slice(0, 4) : ALL_LANGS;

export const DEFAULT_LANG = "en";

/** Every key of the dictionary. */
export const KEYS: readonly string[] = Object.keys(en);

/** The text of a key in a language, else in English, else the key itself. */
export function t(lang: string, key: TextKey): string {
  const tables = useTables.getState();
  for (const code of [lang, DEFAULT_LANG]) {
    const table = Object.hasOwn(tables, code) ? tables[code] : undefined;
    if (table && Object.hasOwn(table, key)) return table[key]!;
  }
  return key;
}
