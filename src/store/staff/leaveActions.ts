import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { dropById, patchById } from "@/base/lists";
import type { LeaveRequest } from "../records/staff";
import type { Slice } from "../slice";
import { canCancel, canDecide } from "./leave";
import { isStaffSession, mayUse, memberInLog, staffEntry } from "./staffLog";

export interface LeaveActions {
  /** Records a request; staff can only ask for themselves. The screen checks it first, with `validateLeave`. */
  addLeaveRequest(input: Pick<LeaveRequest, "staffId" | "type" | "startDate" | "endDate" | "reason">): LeaveRequest;
  /** Approves or rejects; null when refused. A rejection needs a remark. */
  decideLeaveRequest(id: string, status: "approved" | "rejected", remark?: string): LeaveRequest | null;
  /** Withdraws a pending request; false when refused. */
  cancelLeaveRequest(id: string): boolean;
  /** Removes a request for good. Only the owner can. */
  deleteLeaveRequest(id: string): void;
}

export const leaveActions = ({ get, set, scheduleSave }: Slice): LeaveActions => {
  const find = (id: string) => get().leaveRequests.find((request) => request.id === id);
  const patchRequest = (id: string, patch: Partial<LeaveRequest>) =>
    set((state) => ({ leaveRequests: patchById(state.leaveRequests, id, patch) }));
  const log = (verb: string, id: string, summary: string, reason?: string) =>
    get().addAuditLog(staffEntry(`leave.${verb}`, "leave_request", id, summary, { reason }));
  const actorId = () => {
    const { session } = get();
    return session?.kind === "staff" ? session.staffId : "";
  };

  return {
    addLeaveRequest({ staffId, type, startDate, endDate, reason }) {
      const request: LeaveRequest = {
        id: uid("lv"),
        staffId: actorId() || staffId,
        type,
        startDate,
        endDate,
        reason,
        status: "pending",
        appliedOn: todayISO(),
      };
      set((state) => ({ leaveRequests: [request, ...state.leaveRequests] }));
      const who = memberInLog(get(), request.staffId);
      log("request", request.id, `Leave requested by ${who} for ${startDate} to ${endDate} (${type})`);
      scheduleSave();
      return request;
    },

    decideLeaveRequest(id, status, remark = "") {
      const request = find(id);
      const said = remark.trim();
      if (!request || !canDecide(request, actorId(), mayUse(get(), "leave")).ok) return null;
      if (status === "rejected" && !said) return null;

      patchRequest(id, { status, remark: said || undefined, decidedBy: actorId(), decidedOn: todayISO() });
      const approved = status === "approved";
      const about = `${memberInLog(get(), request.staffId)} (${request.startDate} to ${request.endDate})`;
      const summary = `${approved ? "Approved" : "Rejected"} leave request for ${about}`;
      log(approved ? "approve" : "reject", id, summary, said);
      scheduleSave();
      return find(id) ?? null;
    },

    cancelLeaveRequest(id) {
      const request = find(id);
      if (!request || !canCancel(request, actorId(), mayUse(get(), "leave"))) return false;
      patchRequest(id, { status: "cancelled", decidedBy: actorId(), decidedOn: todayISO() });
      log("cancel", id, `Cancelled leave request for ${memberInLog(get(), request.staffId)}`);
      scheduleSave();
      return true;
    },

    deleteLeaveRequest(id) {
      if (isStaffSession(get())) return;
      set((state) => ({ leaveRequests: dropById(state.leaveRequests, id) }));
      scheduleSave();
    },
  };
};
