import { DEFAULT_LANG } from "./languages";

/** The text in a language, else in English, else the key. Only own entries count: a language "constructor" is none. */
export function lookUp(tables: Readonly<Record<string, object>>, lang: string, key: string): string {
  return ownText(tables, lang, key) ?? ownText(tables, DEFAULT_LANG, key) ?? key;
}

function ownText(tables: Readonly<Record<string, object>>, lang: string, key: string): string | undefined {
  const texts = Object.hasOwn(tables, lang) ? (tables[lang] as Record<string, string>) : undefined;
  return texts && Object.hasOwn(texts, key) ? texts[key] : undefined;
}
