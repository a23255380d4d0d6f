import { Plus } from "lucide-react";
import { IS_HATU } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { Avatar } from "@/kit/Avatar";
import { useHour } from "@/kit/useToday";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { avatarSrc } from "@/staff/shared/avatars";
import { StaffAvatar } from "@/staff/shared/StaffAvatar";
import type { Staff } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { NEW_BILL } from "./edition";
import { greetedName } from "./greetedName";

const FACES = 4;

/** The top of the dashboard: the day, the team, whose business this is, and the way to the next bill. */
export function Greeting({ today, billsToday, team }: { today: string; billsToday: number; team: readonly Staff[] }) {
  const t = useT();
  const hour = useHour();
  const name = useBiz(greetedName);
  const greeting = t(hour < 12 ? "db_good_morning" : hour < 17 ? "db_good_afternoon" : "db_good_evening");

  return (
    <header className="pagehead home-head">
      <div>
        <h1 className="line-clamp-2">{name ? `${greeting}, ${name}` : greeting}</h1>
        <p>
          {fmtDate(today)} · {fill(t(billsToday > 0 ? "db_sales_today" : "sh_no_sale_today"), { n: billsToday })}
        </p>
      </div>
      <div className="home-faces">
        {team.slice(0, FACES).map((member) => (
          <span key={member.id} title={member.name}>
            {avatarSrc(member.avatar ?? "") ? (
              <StaffAvatar name={member.name} avatar={member.avatar} size={28} />
            ) : (
              <Avatar name={member.name} />
            )}
          </span>
        ))}
        {team.length > FACES && <span className="avatar home-rest">+{team.length - FACES}</span>}
      </div>
      <BusinessButton />
      <div className="actions">
        <PermittedLink
          className="btn btn-ghost"
          {...(IS_HATU ? { to: "/orders", starts: "order.new" } : { to: "/expenses" })}
        >
          {t(IS_HATU ? "db_new_order" : "db_add_expense")}
        </PermittedLink>
        <PermittedLink className="btn" {...NEW_BILL}>
          <Plus />
          {t(IS_HATU ? "db_new_invoice" : "db_new_sale")}
        </PermittedLink>
      </div>
    </header>
  );
}

function BusinessButton() {
  const t = useT();
  const { owner, name } = useBiz((state) => state.business);
  const count = useBiz((state) => state.businesses.length);
  const setPickBiz = useBiz((state) => state.setPickBiz);
  const role = owner ? "sh_owner_label" : count > 1 ? "sh_biz_n" : "sh_business";

  return (
    <button
      type="button"
      className="home-owner"
      title={t(count > 1 ? "db_switch_business" : "db_business_settings")}
      onClick={() => setPickBiz(true)}
    >
      <Avatar name={owner || name || "B"} />
      <span className="grid">
        <b className="cut">{owner || name || t("db_my_business")}</b>
        <span className="small">{fill(t(role), { n: count })}</span>
      </span>
    </button>
  );
}
