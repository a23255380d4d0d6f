import { useMemo } from "react";
import { cn } from "@/base/classNames";
import { todayISO } from "@/base/dates";
import { Meter } from "@/kit/Ledger";
import { balances } from "@/store/staff/leave";
import { useBiz } from "@/store/useBiz";
import { leaveTypeLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";

/** The calendar year in which leave is counted now. */
export const leaveYear = () => Number(todayISO().slice(0, 4));

/** How many days of each type of leave a member has left this year. */
export function LeaveBalances({ staffId }: { staffId: string }) {
  const t = useStaffT();
  const requests = useBiz((state) => state.leaveRequests);
  const year = leaveYear();
  const left = useMemo(() => balances(requests, staffId, year), [requests, staffId, year]);

  return (
    <ul className="rows" aria-label={t("balances")}>
      {left.map(({ type, uncapped, entitlement, available, used, pending }) => (
        <li key={type} className="grid gap-1 py-2 last:pb-0">
          <p className="flex justify-between font-semibold">
            {leaveTypeLabel(t, type)}
            <b className={cn(!uncapped && available < 0 && "neg")}>{uncapped ? "∞" : available}</b>
          </p>
          {!uncapped && <Meter label={leaveTypeLabel(t, type)} share={available / entitlement} />}
          <p className="small">
            {uncapped ? t("no_cap") : t("used_n", { n: used })}
            {pending > 0 && ` · ${t("pending_n", { n: pending })}`}
          </p>
        </li>
      ))}
    </ul>
  );
}
