import { IS_HATU } from "@/base/config";
import { en } from "./en/en";
import { useTables } from "./tables";
import type { TextKey } from "./texts";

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
  return lookUp(useTables.getState(), lang, key);
}

/** The same for any set of tables. Only own entries count: a stored language "constructor" reads English. */
export function lookUp(tables: Readonly<Record<string, object>>, lang: string, key: string): string {
  return ownText(tables, lang, key) ?? ownText(tables, DEFAULT_LANG, key) ?? key;
}

function ownText(tables: Readonly<Record<string, object>>, lang: string, key: string): string | undefined {
  const texts = Object.hasOwn(tables, lang) ? (tables[lang] as Record<string, string>) : undefined;
  return texts && Object.hasOwn(texts, key) ? texts[key] : undefined;
}
