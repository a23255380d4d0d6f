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
import type { NavItem } from "@/navigation/navItem";
import { navItems } from "@/navigation/navItems";
import "./more.css";

/** What most people look for here stands first. */
const FIRST = [
  "/invoices",
  "/inventory",
  "/reports",
  "/crm",
  "/staff",
  "/appointments",
  "/deals",
  "/calculator",
  "/projects",
  "/news",
  "/help",
  "/settings",
];
const place = ({ href }: NavItem) => (FIRST.includes(href) ? FIRST.indexOf(href) : FIRST.length);

/** Every page that this person may use, and the ways out of a business. */
export function MorePage() {
  const t = useT();
  const navigate = useNavigate();
  const session = useBiz((state) => state.session);
  const business = useBiz((state) => state.business);
  const setPickBiz = useBiz((state) => state.setPickBiz);
  const [isLeaving, setIsLeaving] = useState(false);

  const pages = navItems(business, session, t)
    .all.filter(({ href }) => href !== "/")
    .toSorted((one, other) => place(one) - place(other));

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
        {pages.map(({ href, label, icon: Icon }) => (
          <li key={href}>
            <Link className="row" to={href}>
              <Icon className="text-accent" />
              <b className="grow">{label}</b>
              <ChevronRight className="i-s text-muted" />
            </Link>
          </li>
        ))}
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
