import { memo, type ReactNode } from "react";
import { Card, SectionHead } from "@/kit/Card";
import { Area } from "@/kit/charts/Area";
import { Bars } from "@/kit/charts/Bars";
import { chartColor } from "@/kit/charts/chartColor";
import { Donut } from "@/kit/charts/Donut";
import { Legend } from "@/kit/charts/Legend";
import { Rank } from "@/kit/charts/Rank";
import type { ChartSelection } from "@/kit/charts/useChartFocus";
import { useT } from "@/language/useT";
import { LEAVE_TYPES, type LeaveAnalysis } from "./leaveAnalysis";
import type { LeaveFilters } from "./leaveRows";

const STATUS_COLORS = { approved: 0, pending: 4, rejected: 1, cancelled: 5 };
const whole = (value: number) => String(Math.round(value));

interface LeaveChartsProps {
  analysis: LeaveAnalysis;
  /** A tap on a day, a kind of leave or a status asks for its requests. */
  onSelect: (filters: LeaveFilters) => void;
}

/** The leave of the window day by day, and by kind, status, department and member. */
export const LeaveCharts = memo(function LeaveCharts({ analysis, onSelect }: LeaveChartsProps) {
  const t = useT();
  const { trend, daily, byDepartment, byEmployee } = analysis;
  const applications = t("la_unit_applications");
  const byDay = {
    labels: trend.map(({ date }) => date.slice(5)),
    format: whole,
    onSelect: ({ index }: ChartSelection) => onSelect({ search: trend[index].date }),
  };
  const series = [
    { name: t("la_unit_days"), data: trend.map((day) => day.days), color: chartColor(0) },
    { name: applications, data: trend.map((day) => day.applications), color: chartColor(2) },
  ];
  const types = analysis.byType
    .filter((each) => each.applications > 0)
    .map(({ type, applications: value }) => ({
      type,
      label: t(`lv_${type}`),
      value,
      color: chartColor(LEAVE_TYPES.indexOf(type)),
    }));
  const statuses = analysis.byStatus
    .filter(({ count }) => count > 0)
    .map(({ status, count: value }) => ({
      status,
      label: t(`lv_${status}`),
      value,
      color: chartColor(STATUS_COLORS[status]),
    }));
  const departments = byDepartment.map((each) => ({
    label: each.department,
    value: each.days,
    note: `${each.applications} ${applications.toLowerCase()}`,
  }));
  const members = byEmployee.slice(0, 8).map((each) => ({ label: each.name, value: each.days, note: each.department }));

  return (
    <div className="grid grid-cols-1 gap-[inherit] sm:grid-cols-2">
      <Sheet title={t("la_leave_trend")} sub={t("la_leave_trend_sub")} action={<Legend series={series} />}>
        <Area name={t("la_leave_trend")} series={series} height={260} {...byDay} />
      </Sheet>
      <Sheet title={t("la_by_type")} sub={t("la_by_type_sub")}>
        <Donut
          name={applications}
          slices={types}
          format={whole}
          onSelect={({ index }) => onSelect({ type: types[index].type })}
        />
      </Sheet>
      <Sheet title={t("la_by_status")} sub={t("la_by_status_sub")}>
        <Donut
          name={applications}
          slices={statuses}
          format={whole}
          onSelect={({ index }) => onSelect({ status: statuses[index].status })}
        />
      </Sheet>
      <Sheet title={t("la_daily_calendar")} sub={t("la_daily_calendar_sub")}>
        <Bars name={t("la_unit_people")} data={daily.map(({ count }) => count)} height={90} {...byDay} />
      </Sheet>
      <Sheet title={t("la_by_department")} sub={t("la_by_department_sub")}>
        <Rank name={t("la_by_department")} rows={departments} format={whole} emptyLabel={t("la_no_departments")} />
      </Sheet>
      <Sheet title={t("la_by_employee")} sub={t("la_by_employee_sub")}>
        <Rank name={t("la_by_employee")} rows={members} format={whole} emptyLabel={t("la_no_employees")} />
      </Sheet>
    </div>
  );
});

function Sheet({ children, ...head }: { title: string; sub: string; action?: ReactNode; children: ReactNode }) {
  return (
    <Card as="section">
      <SectionHead {...head} />
      {children}
    </Card>
  );
}
