import { Figures, Stat } from "@/kit/Stat";
import { useT } from "@/language/useT";
import type { LeaveAnalysis } from "./leaveAnalysis";

/** The applications of the window, and below them its days and people. */
export function LeaveFigures({ analysis }: { analysis: LeaveAnalysis }) {
  const t = useT();
  const { mostCommonType } = analysis;
  const [applications, days] = [t("la_unit_applications"), t("la_unit_days")];
  return (
    <>
      <Figures className="max-sm:*:first:col-span-2">
        <Stat label={t("la_total_applications")} value={analysis.applicationsSubmitted} sub={applications} />
        <Stat label={t("la_approved")} value={analysis.applicationsApproved} sub={applications} tone="green" />
        <Stat label={t("la_rejected")} value={analysis.applicationsRejected} sub={applications} tone="red" />
        <Stat label={t("la_pending")} value={analysis.applicationsPending} sub={applications} tone="amber" />
        <Stat label={t("la_cancelled")} value={analysis.applicationsCancelled} sub={applications} />
      </Figures>
      <Figures className="sm:grid-flow-row sm:grid-cols-3">
        <Stat label={t("la_approved_days")} value={analysis.approvedDays} sub={days} tone="green" />
        <Stat label={t("la_pending_days")} value={analysis.pendingDays} sub={days} tone="amber" />
        <Stat label={t("la_unique_employees")} value={analysis.employeesOnApprovedLeave} sub={t("la_unit_people")} />
        <Stat label={t("la_avg_days")} value={analysis.averageDaysPerEmployee} sub={t("la_unit_days_per_person")} />
        <Stat
          label={t("la_most_common_type")}
          value={mostCommonType ? t(`lv_${mostCommonType}`) : "-"}
          sub={t("la_by_approved_days")}
        />
        <Stat label={t("la_on_leave_today")} value={analysis.onLeaveToday} sub={t("la_unit_people_today")} />
      </Figures>
    </>
  );
}
