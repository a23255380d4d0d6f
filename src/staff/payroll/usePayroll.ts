import { useMemo } from "react";
import { type Payroll, payrollOf } from "@/store/staff/payroll";
import { useBiz } from "@/store/useBiz";

/** What each active member gets for a month, and the totals. */
export function usePayroll(month: string): Payroll {
  const staff = useBiz((state) => state.staff);
  const attendance = useBiz((state) => state.attendance);
  const advances = useBiz((state) => state.advances);
  const salaries = useBiz((state) => state.salaries);
  return useMemo(
    () => payrollOf({ staff, advances, salaries }, month, useBiz.books.marks.inMonth(attendance, month)),
    [staff, attendance, advances, salaries, month],
  );
}
