import { useState } from "react";
import { fmtDate } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import type { LeaveRequest } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { leaveTypeLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { RejectDialog } from "../leave/RejectDialog";
import { useOwnerView } from "../screen/useTeam";
import { StaffAvatar } from "../shared/StaffAvatar";

/** The four newest requests that wait for the owner's answer. */
export function LeaveApprovals({ pending, onSeeAll }: { pending: readonly LeaveRequest[]; onSeeAll: () => void }) {
  const t = useStaffT();
  const [rejecting, setRejecting] = useState<string>();
  const seeAll = (
    <button type="button" className="more" onClick={onSeeAll}>
      {t("see_all")}
    </button>
  );
  return (
    <Card as="section" pad="none" aria-label={t("leave_approvals")}>
      <SectionHead title={t("leave_approvals")} action={seeAll} />
      {pending.length === 0 ? (
        <div className="*:py-6">
          <Empty title={t("no_pending_leave")} sub={t("no_pending_leave_sub")} />
        </div>
      ) : (
        <ul className="rows">
          {pending.slice(0, 4).map((request) => (
            <Request key={request.id} request={request} onReject={() => setRejecting(request.id)} />
          ))}
        </ul>
      )}
      {rejecting && <RejectDialog requestId={rejecting} onClose={() => setRejecting(undefined)} />}
    </Card>
  );
}

function Request({ request, onReject }: { request: LeaveRequest; onReject: () => void }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const { id, staffId, type, startDate, endDate, reason } = request;
  const member = useBiz((state) => state.staff).find((one) => one.id === staffId);
  const approve = () => useBiz.getState().decideLeaveRequest(id, "approved", "Approved from Overview");
  return (
    <li className="flex gap-3 px-(--card-pad) py-3">
      <StaffAvatar name="?" {...member} size={36} />
      <div className="min-w-0 flex-1">
        <b className="cut block font-semibold">{member?.name ?? t("unknown")}</b>
        <p className="small">
          {leaveTypeLabel(t, type)} · {fmtDate(startDate)} – {fmtDate(endDate)}
        </p>
        {reason && <p className="mt-1 line-clamp-2 text-sm text-ink-2 wrap-anywhere">“{reason}”</p>}
        {isOwner && (
          // Quiet buttons ignore the second half of a double click, which would meet the next request.
          <div className="mt-2 grid grid-cols-2 gap-2">
            <Btn tone="quiet" className="pos bg-pos-soft font-semibold" onClick={approve}>
              {t("approve")}
            </Btn>
            <Btn tone="quiet" className="bg-soft" onClick={onReject}>
              {t("reject")}
            </Btn>
          </div>
        )}
      </div>
    </li>
  );
}
