import { beforeAll, expect, it } from "vitest";
import { KEYS, t } from "./dictionary";
import { en } from "./en/en";
import { fill } from "./fill";
import { LOCK_TEXTS, lockText } from "./lockTexts";
import { loadLanguages, useTables } from "./tables";

beforeAll(loadLanguages);

const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join();

const keysIn = (lang: string) => Object.keys(useTables.getState()[lang]!);

/** The keys that each language lacks: "hi.save". */
const lacking = (languages: string[], keys: readonly string[]) =>
  languages.flatMap((lang) => {
    const own = new Set(keysIn(lang));
    return keys.filter((key) => !own.has(key)).map((key) => `${lang}.${key}`);
  });

it("has every text in Hindi, Bengali and Marathi", () => expect(lacking(["hi", "bn", "mr"], KEYS)).toEqual([]));

it("has the same common texts in Spanish, French, German and Portuguese", () => {
  const languages = ["es", "fr", "de", "pt"];
  expect(lacking(languages, [...new Set(languages.flatMap(keysIn))])).toEqual([]);
});

it("translates only keys of the dictionary, with the placeholders of the English text", () => {
  const wrong = Object.entries({ en, ...useTables.getState() }).flatMap(([lang, texts]) =>
    Object.entries(texts)
      .filter(([key, text]) => !text || placeholders(text) !== placeholders(en[key as keyof typeof en] ?? "{?}"))
      .map(([key]) => `${lang}.${key}`),
  );
  expect(wrong).toEqual([]);
});

it.each([
  ["hi", "save", "सेव करें"],
  ["bn", "save", "সেভ করুন"],
  ["mr", "save", "सेव्ह करा"],
  ["es", "home", "Inicio"],
  ["es", "pos_scan_sell", "Scan & sell"],
  ["xx", "save", "Save"],
  ["constructor", "save", "Save"],
  ["hi", "constructor", "constructor"],
  ["hi", "no_such_key", "no_such_key"],
])("reads in %s %s as %s", (lang, key, text) => {
  expect(t(lang, key)).toBe(text);
});

it("fills in values as they are, and leaves a placeholder without a value", () => {
  expect(fill(t("en", "sh_udhar_sub"), { n: 3 })).toBe("3 customers are waiting to pay. Oldest is {date}.");
  expect(fill("Delete {name}", { name: "$& Sons" })).toBe("Delete $& Sons");
});

it("words the lock screen fully in eight languages", () => {
  for (const texts of Object.values(LOCK_TEXTS)) expect(Object.keys(texts)).toEqual(Object.keys(LOCK_TEXTS.en));
  expect(Object.keys(LOCK_TEXTS)).toHaveLength(8);
  expect(lockText("toString", "unlock")).toBe("Unlock");
});
