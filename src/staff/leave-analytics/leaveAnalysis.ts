import { byText, groupBy, indexById } from "@/base/lists";
import type { AttendanceRule, LeaveRequest, LeaveType, Staff } from "@/store/records/staff";
import { LEAVE_LABELS } from "@/store/staff/leave";
import { dateOfIndex, dateRange, dayIndex, isRestDay, resolveRule } from "@/store/staff/workingDays";
import { type LeaveRow, leaveRow, type LeaveStatus } from "./leaveRows";

export const RANGE_DAYS = [10, 30, 60] as const;
export type RangeDays = (typeof RANGE_DAYS)[number];
export const RANGE_LABEL: Readonly<Record<RangeDays, string>> = {
  10: "Last 10 days",
  30: "Last 30 days",
  60: "Last 60 days",
};

export const LEAVE_TYPES = Object.keys(LEAVE_LABELS) as readonly LeaveType[];
export const LEAVE_STATUSES: readonly LeaveStatus[] = ["approved", "pending", "rejected", "cancelled"];

export interface LeaveWindow {
  requests: readonly LeaveRequest[];
  staff: readonly Staff[];
  rule?: Partial<AttendanceRule> | null;
  today: string;
  days: number;
  /** Only the requests of these members count; without the list, everybody's. */
  scopeStaffIds?: readonly string[];
}

export type LeaveAnalysis = ReturnType<typeof analyseLeave>;

/** All figures of the leave in a window of days that ends today. */
export function analyseLeave({ requests, staff, rule, today, days, scopeStaffIds }: LeaveWindow) {
  const last = dayIndex(today);
  const first = last - (days - 1);
  const [from, to] = [dateOfIndex(first), dateOfIndex(last)];
  const dates = dateRange(from, to);
  const resolved = resolveRule(rule);
  const isWorked = dates.map((date) => !isRestDay(date, resolved));
  const inScope = scopeStaffIds ? requests.filter(({ staffId }) => scopeStaffIds.includes(staffId)) : requests;

  // Years of requests name few different dates, and reading one is the slowest step here.
  const known = new Map<string, number>();
  const dayOf = (date: string) => known.get(date) ?? known.set(date, dayIndex(date)).get(date)!;

  const submitted = inScope.filter(({ appliedOn }) => {
    const day = dayOf(appliedOn);
    return day >= first && day <= last;
  });
  const members = indexById(staff);
  const leaves = inScope.flatMap((request): Leave[] => {
    const [start, end] = [dayOf(request.startDate), dayOf(request.endDate)];
    if (!(start <= last && end >= first)) return [];
    const worked = dates.filter((_, at) => isWorked[at] && first + at >= start && first + at <= end);
    return [{ row: leaveRow(request, worked.length, members), worked }];
  });

  const approved = leaves.filter(({ row }) => isApproved(row));
  const inTurn = [...approved, ...leaves.filter(({ row }) => !isApproved(row))];
  const claimed = claimDays(inTurn);
  const away = groupBy(claimed.get("approved") ?? [], (date) => date);
  const applied = groupBy(submitted, ({ appliedOn }) => appliedOn);
  const trend = dates.map((date) => ({
    date,
    applications: applied.get(date)?.length ?? 0,
    days: away.get(date)?.length ?? 0,
  }));

  const rows = inTurn.map(({ row }) => row);
  const byType = LEAVE_TYPES.map((type) => ({ type, ...tally(rows.filter((row) => row.type === type)) }));
  const daysOf = (status: LeaveStatus) => claimed.get(status)?.length ?? 0;
  const employees = peopleOnLeave(rows);

  return {
    from,
    to,
    days,
    applicationsSubmitted: submitted.length,
    applicationsApproved: countOf(submitted, "approved"),
    applicationsRejected: countOf(submitted, "rejected"),
    applicationsPending: countOf(submitted, "pending"),
    applicationsCancelled: countOf(submitted, "cancelled"),
    approvedDays: daysOf("approved"),
    pendingDays: daysOf("pending"),
    rejectedDays: daysOf("rejected"),
    cancelledDays: daysOf("cancelled"),
    employeesOnApprovedLeave: employees,
    averageDaysPerEmployee: employees ? Math.round((daysOf("approved") / employees) * 100) / 100 : 0,
    mostCommonType: rows.length > 0 ? [...byType].sort(mostFirst)[0].type : null,
    onLeaveToday: away.get(to)?.length ?? 0,
    trend,
    byType,
    byStatus: LEAVE_STATUSES.map((status) => ({ status, count: countOf(rows, status) })),
    byDepartment: [...groupBy(rows, (row) => row.department)]
      .map(([department, own]) => ({ department, ...tally(own), employees: peopleOnLeave(own) }))
      .sort((a, b) => b.days - a.days || a.department.localeCompare(b.department)),
    byEmployee: [...groupBy(rows, (row) => row.staffId)]
      .map(([staffId, own]) => ({ staffId, name: own[0].name, department: own[0].department, ...tally(own) }))
      .sort((a, b) => mostFirst(a, b) || a.name.localeCompare(b.name)),
    daily: trend.map((day) => ({ date: day.date, count: day.days })),
    rows: rows.sort((a, b) => byText(b.appliedOn, a.appliedOn) || a.name.localeCompare(b.name)),
  };
}

/** A request with its working days in the window. */
interface Leave {
  row: LeaveRow;
  worked: string[];
}

/** A day of one person counts once, for the first request that covers it. Gives the dates so counted, by status. */
function claimDays(leaves: readonly Leave[]): Map<LeaveStatus, string[]> {
  const seen = new Set<string>();
  const claimed = new Map(LEAVE_STATUSES.map((status) => [status, [] as string[]]));
  for (const { row, worked } of leaves)
    for (const date of worked) {
      const personDay = `${row.staffId}|${date}`;
      if (!seen.has(personDay)) claimed.get(row.status)?.push(date);
      seen.add(personDay);
    }
  return claimed;
}

const isApproved = ({ status }: LeaveRow) => status === "approved";
const countOf = (list: readonly { status: LeaveStatus }[], status: LeaveStatus) =>
  list.filter((each) => each.status === status).length;
const peopleOnLeave = (rows: readonly LeaveRow[]) => new Set(rows.filter(isApproved).map((row) => row.staffId)).size;

/** Here a day counts under every approved request that covers it. */
const tally = (rows: readonly LeaveRow[]) => ({
  applications: rows.length,
  days: rows.filter(isApproved).reduce((sum, row) => sum + row.daysInWindow, 0),
});

type Tally = ReturnType<typeof tally>;
const mostFirst = (a: Tally, b: Tally) => b.days - a.days || b.applications - a.applications;
