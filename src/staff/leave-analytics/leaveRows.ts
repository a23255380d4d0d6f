import { searchFor } from "@/base/typed";
import type { LeaveRequest, LeaveType, Staff } from "@/store/records/staff";

export type LeaveStatus = LeaveRequest["status"];

/** One request as a line of the table. */
export interface LeaveRow extends Omit<LeaveRequest, "id" | "reason" | "decidedBy"> {
  request: LeaveRequest;
  name: string;
  department: string;
  /** Working days, also those that the totals count under another request. */
  daysInWindow: number;
  decidedByName: string;
}

/** A request with the names that belong to it. */
export function leaveRow(request: LeaveRequest, daysInWindow: number, members: ReadonlyMap<string, Staff>): LeaveRow {
  const { staffId, type, startDate, endDate, appliedOn, status, decidedBy, decidedOn, remark } = request;
  const member = members.get(staffId);
  const decider = decidedBy ? (members.get(decidedBy)?.name ?? "Staff") : "Owner";
  return {
    request,
    staffId,
    name: member?.name ?? "Unknown",
    department: member?.department?.trim() || member?.post?.trim() || "Unassigned",
    type,
    startDate,
    endDate,
    daysInWindow,
    appliedOn,
    status,
    decidedByName: status === "pending" || !decidedOn ? "" : decider,
    decidedOn,
    remark,
  };
}

export interface LeaveFilters {
  department?: string;
  staffId?: string;
  type?: LeaveType | "";
  status?: LeaveStatus | "";
  search?: string;
}

export const NO_FILTERS: Required<LeaveFilters> = { department: "", staffId: "", type: "", status: "", search: "" };

/** Whether any filter is set. */
export const isFiltered = (filters: LeaveFilters) => Object.values(filters).some(Boolean);

const MATCHED_WHOLE = ["department", "staffId", "type", "status"] as const;

/** The rows that pass every filter. A search for a whole date also finds the leave on that day, or asked for on it. */
export function filterRows(rows: readonly LeaveRow[], filters: LeaveFilters): LeaveRow[] {
  const wanted = filters.search?.trim() ?? "";
  const hasText = searchFor(wanted);
  const isDate = /^\d{4}-\d\d-\d\d$/.test(wanted);
  const isFound = (row: LeaveRow) =>
    hasText(row.name, row.department, row.remark, row.request.id) ||
    (isDate && (row.appliedOn === wanted || (row.startDate <= wanted && wanted <= row.endDate)));
  return rows.filter((row) => MATCHED_WHOLE.every((key) => !filters[key] || filters[key] === row[key]) && isFound(row));
}

export type SortKey = "name" | "department" | "type" | "startDate" | "days" | "appliedOn" | "status";

/** The rows in the order of one column; equal ones by name. */
export function sortRows(rows: readonly LeaveRow[], key: SortKey, dir: "asc" | "desc"): LeaveRow[] {
  const field = key === "days" ? "daysInWindow" : key;
  const way = dir === "asc" ? 1 : -1;
  return [...rows].sort((a, b) =>
    a[field] < b[field] ? -way : a[field] > b[field] ? way : a.name.localeCompare(b.name),
  );
}
