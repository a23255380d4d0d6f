import { useMemo, useState } from "react";
import { monthISO, todayISO } from "@/base/dates";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { useBiz } from "@/store/useBiz";
import { monthTitle } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { analyseLeave, RANGE_DAYS } from "../leave-analytics/leaveAnalysis";
import { usePayroll } from "../payroll/usePayroll";
import { PastMonthStepper } from "../screen/DateStepper";
import { useActiveStaff, useLeaveRequests, useOwnerView } from "../screen/useTeam";
import { AttendanceReport } from "./AttendanceReport";
import { LeaveReport } from "./LeaveReport";
import { PayrollReport } from "./PayrollReport";
import { ExportButton } from "./ReportParts";
import { attendanceFile, attendanceReport, leaveFile, payrollFile } from "./reports";

/** Attendance and salaries of a month and the leave of the last days, on the screen and as a file. */
export function ReportsTab() {
  const t = useStaffT();
  const lang = useBiz((state) => state.lang);
  const marks = useBiz((state) => state.attendance);
  const requests = useLeaveRequests();
  const rule = useBiz((state) => state.attendanceRule);
  const staff = useActiveStaff();
  const isOwner = useOwnerView();
  const [kind, setKind] = useState<"attendance" | "leave" | "payroll">("attendance");
  const [month, setMonth] = useState(() => monthISO());
  const [days, setDays] = useState(30);
  const today = todayISO();

  const attendance = useMemo(
    () => attendanceReport(staff, useBiz.books.marks.inMonth(marks, month)),
    [staff, marks, month],
  );
  const leave = useMemo(
    () => (kind === "leave" ? analyseLeave({ days, today, requests, staff, rule }) : null),
    [kind, days, today, requests, staff, rule],
  );
  const payroll = usePayroll(month);
  const file = () => {
    if (leave) return leaveFile(leave.rows, days, todayISO());
    return kind === "payroll" ? payrollFile(payroll.rows, month) : attendanceFile(attendance.rows, month);
  };

  return (
    <>
      <ListTools>
        <Segmented
          label={t("tab_reports")}
          className="seg-light lg:me-auto"
          value={kind}
          onChange={setKind}
          options={[
            { value: "attendance", label: t("rep_att") },
            { value: "leave", label: t("rep_leave") },
            { value: "payroll", label: t("rep_pay") },
          ]}
        />
        {leave ? (
          <Segmented
            label={t("days")}
            className="seg-light"
            value={days}
            onChange={setDays}
            options={RANGE_DAYS.map((n) => ({ value: n, label: t("last_n_days", { n }) }))}
          />
        ) : (
          <div className="grid max-lg:flex-1">
            <PastMonthStepper value={month} onChange={setMonth} />
          </div>
        )}
        {(isOwner || kind !== "payroll") && <ExportButton file={file} />}
      </ListTools>
      {kind === "attendance" && <AttendanceReport {...attendance} period={monthTitle(month, lang)} />}
      {leave && <LeaveReport leave={leave} period={t("last_n_days", { n: days })} />}
      {kind === "payroll" && <PayrollReport payroll={payroll} period={monthTitle(month, lang)} />}
    </>
  );
}
