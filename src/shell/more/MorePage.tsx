import { ArrowLeftRight, ChevronRight, LogOut } from "lucide-react";
import { useState } from "react";
import { Link, useNavigate } from "react-router";
import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { PageHead } from "@/kit/PageHead";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { LogOutDialog } from "../frame/LogOutDialog";
import { NAV_ICONS } from "@/navigation/navIcons";
import { moreLinks } from "./moreLinks";
import "./more.css";

/** What does not fit on the phone's bottom bar, and the ways out of a business. */
export function MorePage() {
  const t = useT();
  const navigate = useNavigate();
  const session = useBiz((state) => state.session);
  const staffMode = useBiz((state) => state.business.staffMode);
  const setPickBiz = useBiz((state) => state.setPickBiz);
  const [isLeaving, setIsLeaving] = useState(false);

  const switchBusiness = () => {
    setPickBiz(true);
    void navigate("/");
  };

  return (
    <div className="grid max-w-2xl gap-4">
      <PageHead title={t("more")} sub={t("mo_sub")} />
      <button type="button" className="more-switch" onClick={switchBusiness}>
        <ArrowLeftRight />
        <span>
          <b>{t("mo_switch")}</b>
          <span>
            {session?.kind === "staff" ? fill(t("mo_logged_as"), { name: session.name }) : t("mo_switch_sub")}
          </span>
        </span>
      </button>
      <Card as="ul" pad="none" className="rows overflow-clip">
        {moreLinks(session, staffMode).map(({ href, label }) => {
          const Icon = NAV_ICONS[href]!;
          return (
            <li key={href}>
              <Link className="row" to={href}>
                <Icon className="text-accent" />
                <b className="grow">{t(label)}</b>
                <ChevronRight className="i-s text-muted" />
              </Link>
            </li>
          );
        })}
      </Card>
      <Btn tone="ghost" className="btn-wide" onClick={() => setIsLeaving(true)}>
        <LogOut />
        {t("mo_logout")}
      </Btn>
      <Card as="section">
        <h2 className="title">{t("mo_vs_rest")}</h2>
        <p className="mt-1 text-ink-2">
          One app charges a monthly fee before your staff can use it. Another marks attendance but cannot record a sale.
          A third locks your data until you renew. {APP_NAME} does it all — and your data exports free, forever.
        </p>
      </Card>
      <LogOutDialog open={isLeaving} onClose={() => setIsLeaving(false)} />
    </div>
  );
}
