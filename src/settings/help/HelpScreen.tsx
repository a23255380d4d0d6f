import { Check, CircleHelp, Compass, ScrollText } from "lucide-react";
import { Link } from "react-router";
import { APP_NAME } from "@/base/config";
import { fmtDate, todayISO } from "@/base/dates";
import { useT } from "@/language/useT";
import { platform } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { SettingCard } from "../shared/SettingCard";
import { SECTIONS, sectionHref } from "../shared/sections";

const QUESTIONS = ["pin", "data", "reinstall", "accountant"] as const;
/** The way back in a build without accounts, where nothing is stored but on the device. */
const FROM_A_FILE =
  "Settings → Data & backup → Import file, with the newest file that you exported or that lies in your backup folder.";
const POLICIES = { "/terms": "dz_terms", "/privacy": "lg_privacy", "/data-policy": "lg_data" };

/** The page /settings/help: where things are, common questions, and the way to the policies. */
export function HelpScreen() {
  const t = useT();
  return (
    <SectionShell title={t("st_help")} sub={t("st_help_sub")}>
      <SettingCard icon={<Compass />} title={t("st_find_fast")}>
        <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
          {SECTIONS.map(({ slug, title, icon: Icon }) => (
            <Link
              key={slug}
              className="btn btn-ghost justify-start px-2.5 text-start leading-tight whitespace-normal"
              to={sectionHref(slug)}
            >
              <Icon />
              {t(title)}
            </Link>
          ))}
        </div>
      </SettingCard>
      <SettingCard icon={<CircleHelp />} title={t("st_common_q")}>
        <dl className="rows">
          {QUESTIONS.map((subject) => (
            <div key={subject} className="py-3 first:pt-0 last:pb-0">
              <dt className="font-bold">{t(`st_help_${subject}`)}</dt>
              <dd className="text-ink-2">
                {subject === "reinstall" && !platform.signIn.configured ? FROM_A_FILE : t(`st_help_a_${subject}`)}
              </dd>
            </div>
          ))}
        </dl>
      </SettingCard>
      <SettingCard icon={<ScrollText />} title={t("st_policies")}>
        <div className="flex flex-wrap gap-2">
          {Object.entries(POLICIES).map(([href, title]) => (
            <Link key={href} className="btn btn-ghost" to={href}>
              {t(title)}
            </Link>
          ))}
        </div>
      </SettingCard>
      <p className="small text-center">
        <Check className="i-s pos me-1 inline align-text-bottom" />
        {APP_NAME} v1 · {fmtDate(todayISO())} · Made for Indian businesses
      </p>
    </SectionShell>
  );
}
