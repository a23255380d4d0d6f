import { useMemo } from "react";
import { useBiz } from "@/store/useBiz";
import { lookUp } from "./dictionary";
import { useTables } from "./tables";
import type { TextKey } from "./texts";

/** The screen's texts in the chosen language: `const t = useT(); t("save")`. */
export function useT(): (key: TextKey) => string {
  const lang = useBiz((state) => state.lang);
  const tables = useTables();
  // A new function when the language changes or its texts arrive, so that memoised parts redraw too.
  return useMemo(() => (key) => lookUp(tables, lang, key), [lang, tables]);
}
