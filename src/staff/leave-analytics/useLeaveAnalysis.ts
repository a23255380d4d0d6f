import { useMemo } from "react";
import { todayISO } from "@/base/dates";
import { useBiz } from "@/store/useBiz";
import { useLeaveRequests } from "../screen/useTeam";
import { analyseLeave } from "./leaveAnalysis";

/** The leave of the last days, as far as the signed-in person may see it. */
export function useLeaveAnalysis(days: number) {
  const requests = useLeaveRequests();
  const staff = useBiz((state) => state.staff);
  const rule = useBiz((state) => state.attendanceRule);
  const onlyOf = useBiz(({ session }) =>
    session?.kind === "staff" && !session.perms.includes("leave") ? session.staffId : undefined,
  );
  const today = todayISO();
  const analysis = useMemo(() => {
    const scopeStaffIds = onlyOf === undefined ? undefined : [onlyOf];
    return analyseLeave({ requests: requests ?? [], staff, rule, today, days, scopeStaffIds });
  }, [requests, staff, rule, today, days, onlyOf]);
  return { analysis, seesAll: onlyOf === undefined };
}
