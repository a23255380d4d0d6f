import { useBiz } from "@/store/useBiz";
import { FIRST_TEXTS } from "./firstTexts";
import { lookUp } from "./lookUp";

/** `useT` for what the first page draws: it knows only the first texts, and so needs no dictionary. */
export function useFirstT(): (key: keyof typeof FIRST_TEXTS.en) => string {
  const lang = useBiz((state) => state.lang);
  return (key) => lookUp(FIRST_TEXTS, lang, key);
}
