import { useCallback } from "react";
import { useBiz } from "@/store/useBiz";
import { t } from "./dictionary";
import { type TextKey, useTables } from "./tables";

/** The screen's texts in the chosen language: `const t = useT(); t("save")`. */
export function useT(): (key: TextKey) => string {
  const lang = useBiz((state) => state.lang);
  const tables = useTables();
  // A new function when the language changes or its texts arrive, so that memoised parts redraw too.
  // eslint-disable-next-line react/exhaustive-deps
  return useCallback((key) => t(lang, key), [lang, tables]);
}
