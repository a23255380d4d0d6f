import { useMemo } from "react";
import { inr } from "@/base/money";
import { layoutFor } from "@/store/profile/businessType";
import { readableLeave } from "@/store/staff/leave";
import { isStaffSession } from "@/store/staff/staffLog";
import { owedAdvances } from "@/store/staff/wages";
import { useBiz } from "@/store/useBiz";

/** Whether the owner is working. A member sees the same lists without the owner's buttons. */
export const useOwnerView = () => useBiz((state) => !isStaffSession(state));

/** Writes pay and advances. A staff device cannot open them: there a dash stands for each. */
export const usePayText = () => (useOwnerView() ? inr : () => "—");

/** The members who work here now, in the order in which they were added. */
export function useActiveStaff() {
  const staff = useBiz((state) => state.staff);
  return useMemo(() => staff.filter((member) => member.status === "active"), [staff]);
}

/** All advances, each with what it still owes. */
export function useAdvances() {
  const advances = useBiz((state) => state.advances);
  const salaries = useBiz((state) => state.salaries);
  return useMemo(() => owedAdvances({ advances, salaries }), [advances, salaries]);
}

/** The requests for leave, with a reason only for those who may read it. */
export function useLeaveRequests() {
  const leaveRequests = useBiz((state) => state.leaveRequests);
  const session = useBiz((state) => state.session);
  return useMemo(() => readableLeave({ leaveRequests, session }), [leaveRequests, session]);
}

/** Whether the business has teachers beside its other staff. */
export const useHasTeachers = () => useBiz((state) => ["school", "coaching"].includes(layoutFor(state.business)));
