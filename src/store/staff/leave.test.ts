import { expect, it } from "vitest";
import type { LeaveRequest } from "../records/staff";
import { balances, canCancel, canDecide, type LeaveInput, validateLeave } from "./leave";
import { dateRange, dayIndex, leaveDays } from "./workingDays";

const aLeave = (fields: Partial<LeaveRequest> = {}): LeaveRequest => ({
  id: "lv_1",
  staffId: "st_1",
  type: "casual",
  startDate: "2026-08-10",
  endDate: "2026-08-12",
  reason: "Wedding",
  status: "pending",
  appliedOn: "2026-08-01",
  ...fields,
});

const asked: LeaveInput = {
  staffId: "st_1",
  startDate: "2026-08-10",
  endDate: "2026-08-12",
  reason: "Wedding",
  existing: [],
  today: "2026-08-10",
};

it.each<[string, Partial<LeaveInput>, string | undefined]>([
  ["ok", {}, undefined],
  ["not-found", { staffId: "", startDate: "" }, "No employee selected."],
  ["bad-dates", { endDate: "soon" }, "Pick a start and end date."],
  ["end-before-start", { endDate: "2026-08-09" }, "The end date is before the start date."],
  ["in-past", { startDate: "2026-08-09" }, "Leave cannot start in the past."],
  ["ok", { endDate: "2026-10-08" }, undefined],
  ["too-long", { endDate: "2026-10-09" }, "That is 61 days. The limit is 60 days in one request."],
  ["no-reason", { reason: "  " }, "Add a reason for the leave."],
  ["attachment-too-big", { attachmentBytes: 204_801 }, "Attachment is larger than 200KB."],
  ["duplicate", { existing: [aLeave()] }, "An identical leave request already exists."],
  [
    "overlaps",
    { existing: [aLeave({ startDate: "2026-08-12", endDate: "2026-08-14", status: "approved" })] },
    "This overlaps leave from 2026-08-12 to 2026-08-14.",
  ],
  ["ok", { existing: [aLeave({ status: "rejected" }), aLeave({ status: "cancelled" })] }, undefined],
  ["ok", { existing: [aLeave()], editingId: "lv_1" }, undefined],
])("answers %s for a leave with %j", (code, change, message) => {
  expect(validateLeave({ ...asked, ...change })).toMatchObject({
    ok: code === "ok",
    code,
    ...(message && { message }),
  });
});

it("counts working days, across months and years", () => {
  expect(dateRange("2026-02-27", "2026-03-01")).toEqual(["2026-02-27", "2026-02-28", "2026-03-01"]);
  expect(["1970-02", "1970-01-02T23:00", "1970", "02/01/1970", ""].map(dayIndex)).toEqual([31, 1, 0, NaN, NaN]);
  expect(leaveDays("2026-08-08", "2026-08-10")).toBe(2);
  expect(leaveDays("2026-08-08", "2026-08-10", { holidays: ["2026-08-10"], weeklyOffs: [0, 6] })).toBe(0);

  const newYear = [aLeave({ startDate: "2026-12-28", endDate: "2027-01-03", status: "approved" })];
  const casual = (year: number) => balances(newYear, "st_1", year)[0];
  expect(casual(2026)).toMatchObject({ label: "Casual Leave", entitlement: 12, used: 4, available: 8 });
  expect(casual(2027)).toMatchObject({ used: 2, pending: 0, available: 10 });
  expect(
    balances([], "st_1", 2026)
      .filter((balance) => balance.uncapped)
      .map((balance) => balance.type),
  ).toEqual(["emergency", "unpaid"]);
});

it("lets nobody decide their own leave", () => {
  expect(canDecide(aLeave(), "st_1", true).reason).toBe("You cannot decide your own leave request.");
  expect(canDecide(aLeave(), "st_2", false).reason).toBe("You do not have permission to decide leave.");
  expect(canDecide(aLeave(), "", true).ok).toBe(true);
  expect([canCancel(aLeave(), "st_1", false), canCancel(aLeave(), "st_2", false)]).toEqual([true, false]);
});
