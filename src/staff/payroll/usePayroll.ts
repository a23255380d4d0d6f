import { useDeferredValue, useMemo } from "react";
import type { Attendance } from "@/store/records/staff";
import { type Payroll, payrollOf } from "@/store/staff/payroll";
import { useBiz } from "@/store/useBiz";
import { useAdvances } from "../screen/useTeam";

/** What each active member gets for a month, and the totals. */
export const usePayroll = (month: string): Payroll => usePayrollBy(useMarks(), month);

/** The same for a figure beside the register: a mark is shown first, and the figure follows. */
export const useLaggingPayroll = (month: string): Payroll => usePayrollBy(useDeferredValue(useMarks()), month);

const useMarks = () => useBiz((state) => state.attendance);

function usePayrollBy(attendance: readonly Attendance[], month: string): Payroll {
  const staff = useBiz((state) => state.staff);
  const advances = useBiz((state) => state.advances);
  const salaries = useBiz((state) => state.salaries);
  // A mark changes nothing here, and there are the wages of all years.
  const owed = useAdvances();
  return useMemo(
    () => payrollOf({ staff, advances, salaries }, month, useBiz.books.marks.inMonth(attendance, month), owed),
    [staff, attendance, advances, salaries, month, owed],
  );
}
