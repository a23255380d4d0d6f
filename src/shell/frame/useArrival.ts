import { useEffect, useRef } from "react";
import { whenIdle } from "@/platform/whenIdle";
import { useBiz } from "@/store/useBiz";
import { pageLanguage } from "./pageLanguage";

/** Once a page has come: says its name to those who do not see it, and declares the language of most of its text. */
export function useArrival(path: string) {
  const page = useRef<HTMLElement>(null);
  const name = useRef<HTMLParagraphElement>(null);
  const lang = useBiz((state) => state.lang);

  useEffect(() => {
    let isHere = true;
    void whenIdle().then(() => {
      const shown = page.current;
      if (!isHere || !shown) return;
      shown.lang = pageLanguage(lang, shown.textContent);
      if (name.current) name.current.textContent = shown.querySelector("h1")?.textContent ?? document.title;
    });
    return () => void (isHere = false);
  }, [path, lang]);
  return { page, name };
}
