import type { StaffTexts } from "./en";
import { type StaffT, translator } from "./translate";

const STAFF_TRANSLATIONS = new Map<string, () => Promise<StaffTexts>>([
  ["hi", async () => (await import("./hi")).hi],
  ["bn", async () => (await import("./bn")).bn],
  ["mr", async () => (await import("./mr")).mr],
]);

/** Marked the way React marks a promise that it need not wait for. */
const here = (t: StaffT) => Object.assign(Promise.resolve(t), { status: "fulfilled" as const, value: t });
const ENGLISH = here(translator());

/** Constant texts, the same for every device, so one set serves all. */
const translators = new Map<string, Promise<StaffT>>();

/** The translator of a language, whose texts are fetched once. Where they can't be reached, it speaks English. */
export function staffTranslator(lang: string): Promise<StaffT> {
  const fetchTexts = STAFF_TRANSLATIONS.get(lang);
  if (!fetchTexts) return ENGLISH;
  if (!translators.has(lang)) {
    const arrive = (t: StaffT) => (translators.set(lang, here(t)), t);
    translators.set(
      lang,
      fetchTexts()
        .then(translator, () => ENGLISH.value)
        .then(arrive),
    );
  }
  return translators.get(lang)!;
}
