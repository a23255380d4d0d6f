import { create } from "zustand";
import { en } from "./en/en";

/** A language's texts by key; what it lacks reads English. */
export type Table = Readonly<Record<string, string>>;

/** A key of the dictionary; any other text is taken too and comes back as itself. */
export type TextKey = keyof typeof en | (string & {});

/** English comes with the program's first code, every other language in a file of its own. */
const FILES: Readonly<Record<string, () => Promise<Table>>> = {};

/** The tables at hand. They are constant texts, the same for every device, so one set serves all. */
export const useTables = create<Readonly<Record<string, Table>>>(() => ({ en }));

/** Fetches a language's texts unless they are here; false when they can't be reached, and English stays. */
export async function loadLanguage(lang: string): Promise<boolean> {
  if (Object.hasOwn(useTables.getState(), lang) || !Object.hasOwn(FILES, lang)) return true;
  try {
    const table = await FILES[lang]!();
    useTables.setState({ [lang]: table });
    return true;
  } catch {
    return false;
  }
}
