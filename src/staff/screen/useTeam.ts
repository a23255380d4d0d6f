import { useMemo } from "react";
import { layoutFor } from "@/store/profile/businessType";
import { isStaffSession } from "@/store/staff/staffLog";
import { useBiz } from "@/store/useBiz";

/** Whether the owner is working. A member sees the same lists without the owner's buttons. */
export const useOwnerView = () => useBiz((state) => !isStaffSession(state));

/** The members who work here now, in the order in which they were added. */
export function useActiveStaff() {
  const staff = useBiz((state) => state.staff);
  return useMemo(() => staff.filter((member) => member.status === "active"), [staff]);
}

/** Whether the business has teachers beside its other staff. */
export const useHasTeachers = () => useBiz((state) => ["school", "coaching"].includes(layoutFor(state.business)));
