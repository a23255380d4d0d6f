import type { LeaveRequest, Staff } from "@/store/records/staff";
import type { LeaveWindow } from "./leaveAnalysis";

const member = (id: string, name: string, fields: Partial<Staff> = {}) => ({ id, name, ...fields }) as Staff;

/** A request of January 2026 by its days: asked for on, first, last. */
const request = (
  id: string,
  staffId: string,
  [type, status]: [LeaveRequest["type"], LeaveRequest["status"]],
  days: [number, number, number],
  fields: Partial<LeaveRequest> = {},
): LeaveRequest => {
  const [appliedOn, startDate, endDate] = days.map((day) => `2026-01-${String(day).padStart(2, "0")}`);
  const decided = status !== "pending" && { decidedOn: appliedOn };
  return { id, staffId, type, status, appliedOn, startDate, endDate, reason: "Family", ...decided, ...fields };
};

/** For tests: the ten days from Sunday 11 to Tuesday 20 January 2026, with a holiday on the 14th. */
export const TEN_DAYS = {
  today: "2026-01-20",
  days: 10,
  rule: { holidays: ["2026-01-14"] },
  staff: [
    member("asha", "Asha", { department: " Godown ", post: "Manager" }),
    member("bala", "Bala", { department: " ", post: "Driver" }),
    member("chitra", "Chitra", { post: "Driver" }),
  ],
  requests: [
    request("lv-later", "bala", ["earned", "pending"], [19, 25, 26]),
    request("lv-over", "asha", ["sick", "pending"], [12, 15, 17]),
    request("lv-again", "asha", ["sick", "rejected"], [12, 17, 19], { decidedBy: "left", remark: "Stock-taking" }),
    request("lv-long", "asha", ["casual", "approved"], [2, 9, 15]),
    request("lv-now", "bala", ["sick", "approved"], [18, 19, 22], { decidedBy: "asha" }),
    request("lv-twice", "bala", ["sick", "approved"], [11, 19, 19]),
    request("lv-sunday", "chitra", ["unpaid", "approved"], [13, 18, 18]),
    request("lv-left", "left", ["casual", "cancelled"], [10, 12, 12]),
    request("lv-bad", "chitra", ["casual", "rejected"], [13, 1, 16], { startDate: "soon" }),
    request("lv-old", "chitra", ["casual", "approved"], [1, 5, 10]),
  ],
} satisfies LeaveWindow;
