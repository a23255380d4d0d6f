import { create } from "zustand";
import type { Texts } from "./texts";

/** Each language in a file of its own. English comes with whatever code reads the dictionary. */
const FILES: Readonly<Record<string, () => Promise<Texts>>> = {
  hi: async () => (await import("./hi/hi")).hi,
  bn: async () => (await import("./bn/bn")).bn,
  mr: async () => (await import("./mr/mr")).mr,
  es: async () => (await import("./es/es")).es,
  fr: async () => (await import("./fr/fr")).fr,
  de: async () => (await import("./de/de")).de,
  pt: async () => (await import("./pt/pt")).pt,
};

/** The tables that have come. They are constant texts, the same for every device, so one set serves all. */
export const useTables = create<Readonly<Record<string, Texts>>>(() => ({}));

const underWay = new Map<string, Promise<void>>();

/** Fetches a language's texts unless they are here. Where they can't be reached, English stays. */
export async function loadLanguage(lang: string): Promise<void> {
  if (Object.hasOwn(useTables.getState(), lang) || !Object.hasOwn(FILES, lang)) return;
  if (!underWay.has(lang)) underWay.set(lang, fetchTable(lang));
  await underWay.get(lang);
}

/** Fetches them all, so that a change of language shows at once, offline too. */
export async function loadLanguages(): Promise<void> {
  await Promise.all(Object.keys(FILES).map(loadLanguage));
}

/** What to wait for while a language's texts are on their way. */
export const arrivalOf = (lang: string) => underWay.get(lang);

async function fetchTable(lang: string) {
  // Offline before the file was ever fetched: the next change of language tries again.
  const texts = await FILES[lang]!().catch(() => null);
  underWay.delete(lang);
  if (texts) useTables.setState({ [lang]: texts });
}
