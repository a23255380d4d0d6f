import { ChevronRight, Sparkles } from "lucide-react";
import { Link } from "react-router";
import { cn } from "@/base/classNames";
import { Card } from "@/kit/Card";
import { PageHead } from "@/kit/PageHead";
import { Row } from "@/kit/Row";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { autoSaved } from "../shared/lastSave";
import { OwnerOnly } from "../shared/OwnerOnly";
import { SECTIONS, sectionHref } from "../shared/sections";
import { useProfileRegistration } from "../shared/useProfileRegistration";
import { useNewerVersion } from "./useNewerVersion";
import "./hub.css";

/** The page /settings: the way to each of its parts. */
export function SettingsScreen() {
  const t = useT();
  const lastSaved = useBiz((state) => state.lastSaved);
  const newer = useNewerVersion();
  useProfileRegistration();

  return (
    <>
      <PageHead title={t("st_title")} sub={lastSaved ? autoSaved(lastSaved) : t("st_autosave")} />
      <OwnerOnly>
        {newer && (
          <Card className="flex flex-wrap items-center gap-3">
            <Sparkles className="text-accent" />
            <div className="min-w-0 flex-1 basis-48">
              <b>Update v{newer} is available</b>
              <p className="small">Tap here to review release notes and install.</p>
            </div>
            <Link className="btn" to={sectionHref("updates")}>
              Update
            </Link>
          </Card>
        )}
        <Card as="ul" pad="none" className="hub">
          {SECTIONS.map(({ slug, title, desc, icon: Icon }) => (
            <li key={slug} className={cn(slug === "danger" && "hub-danger")}>
              <Row
                as={Link}
                to={sectionHref(slug)}
                start={
                  <span className="hub-icon">
                    <Icon />
                  </span>
                }
                title={t(title)}
                sub={desc}
                end={<ChevronRight className="i-s text-muted" />}
              />
            </li>
          ))}
        </Card>
      </OwnerOnly>
    </>
  );
}
