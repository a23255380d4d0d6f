import { create } from "zustand";
import { en } from "./en/en";
import type { Texts } from "./texts";

/** English comes with the program's first code, every other language in a file of its own. */
const FILES: Readonly<Record<string, () => Promise<Texts>>> = {
  hi: async () => (await import("./hi/hi")).hi,
  bn: async () => (await import("./bn/bn")).bn,
  mr: async () => (await import("./mr/mr")).mr,
};

/** The tables at hand. They are constant texts, the same for every device, so one set serves all. */
export const useTables = create<Readonly<Record<string, Texts>>>(() => ({ en }));

/** Fetches a language's texts unless they are here. Where they can't be reached, English stays. */
export async function loadLanguage(lang: string): Promise<void> {
  if (Object.hasOwn(useTables.getState(), lang) || !Object.hasOwn(FILES, lang)) return;
  try {
    const texts = await FILES[lang]!();
    useTables.setState({ [lang]: texts });
  } catch {
    // Offline before the file was ever fetched: the next change of language tries again.
  }
}
