import { HandCoins, KeyRound, MessageCircle, Pencil } from "lucide-react";
import { createElement, memo } from "react";
import { cn } from "@/base/classNames";
import { monthISO } from "@/base/dates";
import { waLink } from "@/base/links";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import type { Staff } from "@/store/records/staff";
import { paidIn } from "@/store/staff/payroll";
import { useBiz } from "@/store/useBiz";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { useHasLogin } from "../login/useLogin";
import { useOwnerView, usePayText } from "../screen/useTeam";
import { postIcon } from "../shared/posts";
import { StaffAvatar } from "../shared/StaffAvatar";

interface StaffCardProps {
  member: Staff;
  /** The member's open advances. */
  due: number;
  onOpen: (staffId: string) => void;
  onAdvance: (member: Staff) => void;
  onEdit: (member: Staff) => void;
}

/** One member in the team list: who, the pay, what is due, and what can be done. */
export const StaffCard = memo(function StaffCard({ member, due, onOpen, onAdvance, onEdit }: StaffCardProps) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const pay = usePayText();
  const { salary, salaryType } = paidIn(member, monthISO());
  return (
    <article
      aria-label={member.name}
      className="grid items-center gap-x-4 gap-y-2 px-(--card-pad) py-3 lg:grid-cols-[minmax(0,1fr)_14rem_15.5rem]"
    >
      <button type="button" className="flex min-w-0 items-center gap-3 text-start" onClick={() => onOpen(member.id)}>
        <Who member={member} />
      </button>
      <dl className="grid grid-cols-2 gap-4 lg:text-end">
        <div>
          <dt className="small">{t(salaryType === "daily" ? "per_day" : "per_month")}</dt>
          <dd className="money">{pay(salary)}</dd>
        </div>
        <div>
          <dt className="small">{t("advance_due")}</dt>
          <dd className={due ? "money warn" : "muted"}>{due ? inr(due) : "—"}</dd>
        </div>
      </dl>
      <div className="flex items-center justify-end gap-1">
        <Btn tone="quiet" className="me-auto bg-soft lg:ms-2" onClick={() => onOpen(member.id)}>
          {t("view_profile")}
        </Btn>
        {member.phone && (
          <a
            className="btn btn-icon"
            href={waLink(member.phone, `Hi ${member.name}!`)}
            target="_blank"
            rel="noreferrer"
            aria-label={t("whatsapp")}
            title={t("whatsapp")}
          >
            <MessageCircle />
          </a>
        )}
        {isOwner && (
          <>
            <Btn tone="icon" aria-label={t("give_advance")} title={t("give_advance")} onClick={() => onAdvance(member)}>
              <HandCoins />
            </Btn>
            <Btn tone="icon" aria-label={t("edit")} title={t("edit")} onClick={() => onEdit(member)}>
              <Pencil />
            </Btn>
          </>
        )}
      </div>
    </article>
  );
});

function Who({ member }: { member: Staff }) {
  const t = useStaffT();
  const hasLogin = useHasLogin(member.id);
  const subjects = useBiz((state) => state.subjects);
  const taught = member.kind === "teacher" ? subjects.filter(({ id }) => member.subjectIds?.includes(id)) : [];
  const isActive = member.status === "active";
  const icon = postIcon(member.post);
  return (
    <>
      <span className="relative flex-none">
        <StaffAvatar {...member} size={44} className={cn(!isActive && "opacity-75 grayscale")} />
        {hasLogin && (
          <span
            title={t("has_login")}
            className="absolute -end-1 -bottom-1 rounded-full border bg-surface p-0.5 text-accent"
          >
            <KeyRound className="size-3" />
          </span>
        )}
      </span>
      <span className="min-w-0">
        <b className="cut block font-semibold">{member.name}</b>
        <span className="small flex items-center gap-1">
          {icon && createElement(icon, { className: "size-3.5" })}
          <span className="cut">{roleLabel(t, member.post)}</span>
        </span>
        {taught.length > 0 && <span className="small cut block">{taught.map(({ name }) => name).join(", ")}</span>}
      </span>
      {!isActive && <Badge>{t("inactive")}</Badge>}
    </>
  );
}
