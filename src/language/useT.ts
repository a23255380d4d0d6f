import { use, useMemo } from "react";
import { useBiz } from "@/store/useBiz";
import { en } from "./en/en";
import { lookUp } from "./lookUp";
import { arrivalOf, useTables } from "./tables";
import type { TextKey } from "./texts";

/** Marked the way React marks a promise that it need not wait for. */
const HERE = Object.assign(Promise.resolve(), { status: "fulfilled" as const, value: undefined });

/** The screen's texts in the chosen language: `const t = useT(); t("save")`. */
export function useT(): (key: TextKey) => string {
  const lang = useBiz((state) => state.lang);
  // Rather nothing for a moment than English first.
  use(arrivalOf(lang) ?? HERE);
  const tables = useTables();
  // A new function when the language changes or its texts arrive, so that memoised parts redraw too.
  return useMemo(() => lookUp.bind(null, { en, ...tables }, lang), [lang, tables]);
}
