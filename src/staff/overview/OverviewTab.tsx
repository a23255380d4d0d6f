import { useMemo } from "react";
import { fmtDate } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { CountStat } from "@/kit/CountUp";
import { StackedBar } from "@/kit/StackedBar";
import { Figures } from "@/kit/Stat";
import { useBiz } from "@/store/useBiz";
import type { Register } from "../attendance/register";
import { RegisterList } from "../attendance/RegisterList";
import { useRegister } from "../attendance/useRegister";
import { useStaffT } from "../language/useStaffT";
import { useLaggingPayroll } from "../payroll/usePayroll";
import { MoneyStat } from "../screen/MoneyStat";
import { NoTeam } from "../screen/NoTeam";
import { attendanceParts } from "../screen/statuses";
import type { StaffTab } from "../screen/tabs";
import { useLeaveRequests, useOwnerView } from "../screen/useTeam";
import { useToday } from "@/kit/useToday";
import { LeaveApprovals } from "./LeaveApprovals";
import { MoneyThisMonth } from "./MoneyThisMonth";

interface OverviewTabProps {
  onSwitchTab: (tab: StaffTab) => void;
  onOpenAddStaff: () => void;
}

/** The team at a glance: who came, who asks for leave, what the month costs. Each part leads to its own tab. */
export function OverviewTab({ onSwitchTab, onOpenAddStaff }: OverviewTabProps) {
  const t = useStaffT();
  const today = useToday();
  const staff = useBiz((state) => state.staff);
  const requests = useLeaveRequests();
  const register = useRegister(today);
  const payroll = useLaggingPayroll(today.slice(0, 7));
  const pending = useMemo(() => requests.filter(({ status }) => status === "pending"), [requests]);
  const active = register.members.length;
  const inactive = staff.length - active;

  return (
    <>
      <Figures>
        <CountStat
          label={t("kpi_active")}
          value={active}
          sub={inactive > 0 ? t("n_inactive", { n: inactive }) : t(staff.length > 0 ? "all_active" : "empty_team")}
          onClick={() => onSwitchTab("directory")}
        />
        <CountStat
          label={t("kpi_today")}
          value={register.counts.present}
          suffix={`/ ${active}`}
          tone="green"
          sub={register.unmarked > 0 ? t("n_unmarked", { n: register.unmarked }) : active > 0 && t("all_marked")}
          onClick={() => onSwitchTab("attendance")}
        >
          <StackedBar parts={attendanceParts(register.counts)} total={active} />
        </CountStat>
        <CountStat
          label={t("kpi_pending_leave")}
          value={pending.length}
          tone={pending.length > 0 ? "amber" : "ink"}
          sub={t(pending.length > 0 ? "needs_review" : "nothing_pending")}
          onClick={() => onSwitchTab("leave")}
        />
        <MoneyStat
          label={t("kpi_payroll")}
          value={payroll.net}
          sub={t("n_of_paid", { a: payroll.paidCount, b: payroll.rows.length })}
          onClick={() => onSwitchTab("salary")}
        />
      </Figures>
      <div className="grid grid-cols-1 items-start gap-4 min-[1200px]:grid-cols-[minmax(0,1fr)_22rem]">
        <TodaysAttendance
          today={today}
          register={register}
          onOpen={() => onSwitchTab("attendance")}
          onAdd={onOpenAddStaff}
        />
        <div className="grid grid-cols-1 items-start gap-4 sm:max-[1200px]:grid-cols-2">
          <LeaveApprovals pending={pending} onSeeAll={() => onSwitchTab("leave")} />
          <MoneyThisMonth payroll={payroll} onSwitchTab={onSwitchTab} />
        </div>
      </div>
    </>
  );
}

interface TodaysAttendanceProps {
  today: string;
  register: Register;
  onOpen: () => void;
  onAdd: () => void;
}

function TodaysAttendance({ today, register, onOpen, onAdd }: TodaysAttendanceProps) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const rule = useBiz((state) => state.attendanceRule);
  const hasTeam = register.members.length > 0;
  const shift = `${t("shift")} ${rule?.shiftStart || "09:00"}–${rule?.shiftEnd || "18:00"}`;
  const actions = (
    <div className="actions">
      {isOwner && register.rest > 0 && (
        <Btn tone="ghost" onClick={() => useBiz.getState().markRemaining(today, "present")}>
          {t("mark_rest_present")}
        </Btn>
      )}
      <Btn tone="ghost" onClick={onOpen}>
        {t("open")}
      </Btn>
    </div>
  );

  return (
    <Card as="section" pad={hasTeam ? "none" : "md"} aria-label={t("today_attendance")} className="[&>.head]:flex-wrap">
      <SectionHead title={t("today_attendance")} sub={`${fmtDate(today)} · ${shift}`} action={hasTeam && actions} />
      {hasTeam ? <RegisterList register={register} date={today} /> : <NoTeam onAdd={onAdd} />}
    </Card>
  );
}
