import { Moon } from "lucide-react";
import { useEffect, useState } from "react";
import { APP_NAME } from "@/base/config";
import { LANGS } from "@/language/languages";
import { loadLanguage } from "@/language/tables";
import { useBiz } from "@/store/useBiz";
import { Btn } from "../Btn";
import { PageHead } from "../PageHead";
import { Segmented } from "../Segmented";
import { Toaster } from "../Toaster";
import { Basics } from "./Basics";
import { Charts } from "./Charts";
import { Controls } from "./Controls";
import { Floating } from "./Floating";
import { Moving } from "./Moving";
import { Patterns } from "./Patterns";
import { Sheets } from "./Sheets";
import { samplesIn } from "./samples";

const asked = new URLSearchParams(window.location.search);

/** Every element of the kit in every tone and state. `?lang=hi&theme=dark` opens it so. */
export function Gallery() {
  const [lang, setLang] = useState(asked.get("lang") ?? "en");
  const [dark, setDark] = useState(asked.get("theme") === "dark");

  useEffect(() => {
    document.documentElement.lang = lang;
    useBiz.setState({ lang });
    void loadLanguage(lang);
  }, [lang]);
  useEffect(() => {
    document.documentElement.classList.toggle("dark", dark);
  }, [dark]);

  const say = samplesIn(lang);
  const languages = LANGS.slice(0, 3).map(({ code, label }) => ({ value: code, label }));
  return (
    <main className="mx-auto max-w-[76rem] px-(--page-x) pt-6 pb-10">
      <PageHead
        title={APP_NAME}
        sub="The kit. Every element in every tone and state."
        action={
          <>
            <Segmented label="Language" value={lang} onChange={setLang} options={languages} />
            <Btn tone="ghost" aria-pressed={dark} onClick={() => setDark(!dark)}>
              <Moon />
              Dark
            </Btn>
          </>
        }
      />
      <div className="mt-6" />
      <Basics say={say} />
      <Controls say={say} />
      <Sheets say={say} />
      <Moving say={say} />
      <Charts />
      <Patterns say={say} />
      <Floating say={say} />
      <Toaster />
    </main>
  );
}
