import { CalendarOff, Plus } from "lucide-react";
import { useMemo, useState } from "react";
import { byText, idOf, indexById } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { Select } from "@/kit/Select";
import { sayWhenStored } from "@/kit/useBooking";
import type { LeaveRequest } from "@/store/records/staff";
import { canCancel } from "@/store/staff/leave";
import { mayUse } from "@/store/staff/staffLog";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import { useChosenMember } from "../screen/MemberField";
import { useActiveStaff, useLeaveRequests } from "../screen/useTeam";
import { ApplyDialog } from "./ApplyDialog";
import { LeaveBalances, leaveYear } from "./LeaveBalances";
import { RejectDialog } from "./RejectDialog";
import { RequestLine } from "./RequestLine";

/** Requests for leave, and what is left of the year's. The owner decides; a member asks and withdraws. */
export function LeaveTab() {
  const t = useStaffT();
  const staff = useBiz((state) => state.staff);
  const requests = useLeaveRequests();
  const ownId = useBiz(({ session }) => (session?.kind === "staff" ? session.staffId : undefined));
  const isManager = useBiz((state) => mayUse(state, "leave"));
  const active = useActiveStaff();
  const [scope, setScope] = useState<"mine" | "all">("mine");
  const [status, setStatus] = useState<"pending" | "approved" | "rejected" | "all">("pending");
  const [isApplying, setApplying] = useState(false);
  const [rejectedId, setRejectedId] = useState("");

  const onlyOf = scope === "mine" || !isManager ? ownId : undefined;
  const members = useMemo(() => indexById(staff), [staff]);
  const inScope = useMemo(() => requests.filter(({ staffId }) => !onlyOf || staffId === onlyOf), [requests, onlyOf]);
  const shown = useMemo(
    () =>
      inScope
        .filter((request) => status === "all" || request.status === status)
        .sort((one, other) => byText(other.startDate, one.startDate)),
    [inScope, status],
  );
  const waiting = inScope.filter((request) => request.status === "pending").length;

  const { decideLeaveRequest, cancelLeaveRequest } = useBiz.getState();
  const approve = (id: string) => {
    if (decideLeaveRequest(id, "approved", "Approved by manager.")) void sayWhenStored(t("toast_approved"));
  };
  const actionsOf = (request: LeaveRequest) => {
    const action = (key: "approve" | "reject" | "withdraw", act: (id: string) => unknown) => (
      <Btn key={key} tone="quiet" onClick={() => void act(request.id)}>
        {t(key)}
      </Btn>
    );
    if (ownId) return canCancel(request, ownId, isManager) && action("withdraw", cancelLeaveRequest);
    return request.status === "pending" && [action("approve", approve), action("reject", setRejectedId)];
  };

  return (
    <>
      <ListTools>
        {ownId && isManager && (
          <Segmented
            label={t("member")}
            className="seg-light"
            value={scope}
            onChange={setScope}
            options={[
              { value: "mine", label: t("my_leaves") },
              { value: "all", label: t("all_requests") },
            ]}
          />
        )}
        <Segmented
          label={t("leave_approvals")}
          className="seg-light"
          value={status}
          onChange={setStatus}
          options={[
            { value: "pending", label: t("ls_pending"), badge: waiting || undefined, urgent: true },
            { value: "approved", label: t("ls_approved") },
            { value: "rejected", label: t("ls_rejected") },
            { value: "all", label: t("f_all") },
          ]}
        />
        <Btn
          icon={<Plus />}
          className="ms-auto max-sm:flex-1"
          disabled={active.length === 0 && !ownId}
          onClick={() => setApplying(true)}
        >
          {t("apply_leave")}
        </Btn>
      </ListTools>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <PageList
          label={t("leave_approvals")}
          items={shown}
          keyOf={idOf}
          rowHeights={[170, 160]}
          empty={
            <Empty
              icon={<CalendarOff />}
              title={t(status === "pending" ? "no_pending_leave" : "no_requests")}
              sub={t("no_requests_sub")}
            />
          }
        >
          {(request) => (
            <RequestLine request={request} member={members.get(request.staffId)}>
              {actionsOf(request)}
            </RequestLine>
          )}
        </PageList>
        <BalanceCard ownId={ownId} />
      </div>
      <ApplyDialog
        open={isApplying}
        ownId={ownId}
        onClose={() => setApplying(false)}
        onSent={() => setStatus("pending")}
      />
      {rejectedId && <RejectDialog requestId={rejectedId} onClose={() => setRejectedId("")} />}
    </>
  );
}

/** A member sees their own balance; the owner chooses whose. */
function BalanceCard({ ownId }: { ownId?: string }) {
  const t = useStaffT();
  const active = useActiveStaff();
  const [wantedId, setWantedId] = useState("");
  const chosenId = useChosenMember(wantedId);
  const staffId = ownId ?? chosenId;
  const options = useMemo(() => active.map(({ id, name }) => ({ value: id, label: name })), [active]);
  const picker = !ownId && chosenId && (
    <Select aria-label={t("member")} className="w-40" value={chosenId} onChange={setWantedId} options={options} />
  );
  return (
    <Card as="section" className="lg:sticky lg:top-4">
      <SectionHead title={t("balances")} sub={leaveYear()} action={picker} />
      {staffId ? <LeaveBalances staffId={staffId} /> : <p className="small">{t("empty_team")}</p>}
    </Card>
  );
}
