import { PressChoice } from "@/kit/Choice";
import { TextField } from "@/kit/TextField";
import { LANGS } from "@/language/languages";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { isNameMissing } from "./form";
import type { Setup } from "./setup";

const LANGUAGES = LANGS.map(({ code, label }) => ({ value: code, label, lang: code }));

/** Who the owner is, and the language of the app, which changes at once. */
export function YouStep({ step, form, refused, change }: Setup) {
  const t = useT();
  const lang = useBiz((state) => state.lang) || "en";
  const setLang = useBiz((state) => state.setLang);
  return (
    <>
      <div className="grid grid-cols-2 gap-3">
        <TextField
          label={t("ob_first")}
          value={form.firstName}
          onChange={(firstName) => change({ firstName })}
          error={refused && isNameMissing(step, form) && t("ob_name_need")}
          autoComplete="given-name"
        />
        <TextField
          label={t("ob_last")}
          value={form.lastName}
          onChange={(lastName) => change({ lastName })}
          autoComplete="family-name"
        />
      </div>
      <PressChoice label={t("ob_lang")} value={lang} onChange={setLang} options={LANGUAGES} columns={4} />
    </>
  );
}
