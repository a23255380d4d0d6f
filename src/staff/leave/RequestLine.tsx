import type { ReactNode } from "react";
import { fmtDate } from "@/base/dates";
import { Badge } from "@/kit/Badge";
import { RowActions } from "@/kit/RecordRow";
import type { LeaveRequest, Staff } from "@/store/records/staff";
import { leaveDays } from "@/store/staff/workingDays";
import { leaveTypeLabel, roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { leaveTone } from "../screen/statuses";
import { Who } from "../screen/Who";

/** One request for leave: who, when, why, and what became of it. Its children are its actions. */
export function RequestLine({
  request,
  member,
  children,
}: {
  request: LeaveRequest;
  member?: Staff;
  children: ReactNode;
}) {
  const t = useStaffT();
  const { type, status, startDate, endDate, reason, remark, appliedOn } = request;
  const days = leaveDays(startDate, endDate);
  return (
    <article className="grid grid-cols-1 gap-2 px-(--card-pad) py-3">
      <div className="flex items-center gap-3">
        <Who member={member}>{member && roleLabel(t, member.post)}</Who>
        <Badge tone={leaveTone(status)}>{t(`ls_${status}`)}</Badge>
      </div>
      <div className="flex items-start gap-3">
        <p className="small w-10 flex-none rounded-md bg-soft py-1 text-center">
          <b className="block text-base text-ink">{days}</b> {t(days === 1 ? "day" : "days")}
        </p>
        <div className="min-w-0 text-sm wrap-anywhere">
          <p>
            <b className="font-semibold">{leaveTypeLabel(t, type)}</b> · {fmtDate(startDate)} – {fmtDate(endDate)}
          </p>
          {reason && <p className="line-clamp-3 text-ink-2">“{reason}”</p>}
          {remark && (
            <p className="small">
              {t("note")}: {remark}
            </p>
          )}
        </div>
      </div>
      <div className="flex flex-wrap items-center justify-between gap-2 sm:ps-13">
        <p className="small">{t("applied_on", { d: fmtDate(appliedOn) })}</p>
        <RowActions>{children}</RowActions>
      </div>
    </article>
  );
}
