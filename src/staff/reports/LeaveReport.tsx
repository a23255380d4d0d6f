import { fmtDate } from "@/base/dates";
import { Badge } from "@/kit/Badge";
import { CountStat } from "@/kit/CountUp";
import { Figures } from "@/kit/Stat";
import { leaveTypeLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import type { LeaveAnalysis } from "../leave-analytics/leaveAnalysis";
import { leaveTone } from "../screen/statuses";
import { ReportList } from "./ReportParts";

const tenths = (days: number) => String(Math.round(days * 10) / 10);

/** Who was on leave in the last days. */
export function LeaveReport({ leave, period }: { leave: LeaveAnalysis; period: string }) {
  const t = useStaffT();
  const isAnyoneAway = leave.onLeaveToday > 0;
  return (
    <>
      <Figures>
        <CountStat label={t("approved_days")} value={leave.approvedDays} tone="green" sub={period} />
        <CountStat label={t("pending_days")} value={leave.pendingDays} tone="amber" sub={t("awaiting")} />
        <CountStat
          label={t("avg_per_person")}
          value={leave.averageDaysPerEmployee}
          format={tenths}
          sub={t("among_takers")}
        />
        <CountStat
          label={t("away_today")}
          value={leave.onLeaveToday}
          tone={isAnyoneAway ? "red" : "ink"}
          sub={t(isAnyoneAway ? "on_leave_today" : "all_in")}
        />
      </Figures>
      <ReportList
        title={t("leave_records")}
        sub={period}
        rows={leave.rows}
        keyOf={({ request }) => request.id}
        empty={{ title: t("no_requests"), sub: t("no_leave_window") }}
      >
        {({ name, department, type, startDate, endDate, daysInWindow, decidedByName, status }) => (
          <div className="row">
            <p className="grow wrap-anywhere">
              <b>{name}</b> <span className="small">· {department}</span>
              <span className="small block">
                {leaveTypeLabel(t, type)} · {fmtDate(startDate)} – {fmtDate(endDate)} ·{" "}
                {t("n_days", { n: daysInWindow })}
              </span>
            </p>
            <p className="flex items-end gap-x-3 max-sm:flex-col-reverse sm:items-center">
              <span className="small">{decidedByName}</span>
              <Badge tone={leaveTone(status)}>{t(`ls_${status}`)}</Badge>
            </p>
          </div>
        )}
      </ReportList>
    </>
  );
}
