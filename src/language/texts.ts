import type { en } from "./en/en";

/** A language's texts by key; what it lacks reads English. */
export type Texts = Readonly<Partial<Record<keyof typeof en, string>>>;

/** A key of the dictionary; any other text is taken too and comes back as itself. */
export type TextKey = keyof typeof en | (string & {});
