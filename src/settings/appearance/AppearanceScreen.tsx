import { Languages, Monitor, Moon, Palette, Sun } from "lucide-react";
import { PressButtons } from "@/kit/Choice";
import { fill } from "@/language/fill";
import { LANGS } from "@/language/languages";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { SettingCard } from "../shared/SettingCard";
import { SidebarCard } from "./SidebarCard";

const LANGUAGES = LANGS.map(({ code, label }) => ({ value: code, label, lang: code }));

/** The page /settings/appearance: colours, language and side menu of this device. */
export function AppearanceScreen() {
  const t = useT();
  const theme = useBiz((state) => state.theme);
  const setTheme = useBiz((state) => state.setTheme);
  const lang = useBiz((state) => state.lang);
  const setLang = useBiz((state) => state.setLang);

  return (
    <SectionShell title={t("st_appearance")} sub={t("st_appearance_sub")}>
      <SettingCard icon={<Palette />} title={t("st_appearance")}>
        <PressButtons
          value={theme}
          onChange={setTheme}
          options={[
            { value: "light", label: t("st_theme_light"), icon: <Sun /> },
            { value: "dark", label: t("st_theme_dark"), icon: <Moon /> },
            { value: "system", label: t("st_theme_system"), icon: <Monitor /> },
          ]}
        />
        <p className="small">{t("st_system_follows")}</p>
      </SettingCard>
      <SettingCard
        icon={<Languages />}
        title={t("st_lang_head")}
        action={<span className="small">{LANGS.find(({ code }) => code === lang)?.label}</span>}
      >
        <PressButtons value={lang} onChange={setLang} options={LANGUAGES} columns={4} />
        <p className="small">{fill(t("st_lang_count"), { n: LANGS.length })}</p>
      </SettingCard>
      <SidebarCard />
    </SectionShell>
  );
}
