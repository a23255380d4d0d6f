import { beforeEach, expect, it } from "vitest";
import { type BizStore, createBiz } from "../createBiz";
import { createTestPlatform } from "@/test/testPlatform";
import { owedAdvances } from "./wages";

let biz: BizStore;
const get = () => biz.getState();
const asStaff = (...perms: string[]) =>
  biz.setState({ session: { kind: "staff", staffId: get().staff[0]!.id, name: "Ravi", perms } });

beforeEach(() => {
  biz = createBiz(createTestPlatform());
  biz.setState({ session: { kind: "owner" } });
  get().addStaff({ name: "Ravi", salaryType: "monthly", salary: 15_000 });
});

it("pays for the days worked, less open advances", () => {
  const ravi = get().staff[0]!.id;
  for (let day = 1; day <= 25; day++) get().addAttendance(ravi, `2026-07-${String(day).padStart(2, "0")}`, "present");
  get().addAttendance(ravi, "2026-07-26", "absent");
  get().addAttendance(ravi, "2026-07-26", "half");
  expect(get().attendance).toHaveLength(26);
  expect(get().salaryPreview(ravi, "2026-07")).toEqual({
    present: 25,
    half: 1,
    leave: 0,
    absent: 0,
    days: 25.5,
    gross: 12_750,
    advance: 0,
    net: 12_750,
  });
  get().addAdvance(ravi, 20_000, "Wedding");
  expect(get().auditLogs[0]!.summary).toBe('Issued advance of ₹20000 to "Ravi" (Wedding)');
  expect(get().salaryPreview(ravi, "2026-07")).toMatchObject({ advance: 20_000, net: 0 });
  get().markAdvanceAdjusted(get().advances[0]!.id, true);
  for (const amount of [100.1, 200.2]) get().addAdvance(ravi, amount);
  expect(get().salaryPreview(ravi, "2026-07")).toMatchObject({ advance: 300.3, net: 12_449.7 });
});

it("settles an advance by what wages kept back, or by hand, and opens it again", () => {
  const ravi = get().staff[0]!.id;
  get().addAdvance(ravi, 5000);
  const { id } = get().advances[0]!;
  const wages = { staffId: ravi, month: "2026-07", daysBefore: 0, paidDate: "2026-07-11", paidMode: "Cash" };
  get().paySalary({ ...wages, days: 6, gross: 3000, net: 400, keptBack: [{ advanceId: id, amount: 2600 }] });
  expect(get().auditLogs[0]).toMatchObject({
    summary: 'Processed salary of ₹400 for "Ravi" (2026-07)',
    diff: { net: { new: 400 }, paidMode: { new: "Cash" } },
  });

  const dueAfter = (adjusted?: boolean) => {
    if (adjusted !== undefined) get().markAdvanceAdjusted(id, adjusted);
    return owedAdvances(get())[0]!.due;
  };
  expect([dueAfter(), dueAfter(true), dueAfter(false)]).toEqual([2400, 0, 2400]);
  get().paySalary({
    ...wages,
    days: 6,
    daysBefore: 6,
    gross: 3000,
    net: 600,
    keptBack: [{ advanceId: id, amount: 2400 }],
  });
  // Now without anything that was settled by hand.
  expect([dueAfter(), dueAfter(false), dueAfter(true)]).toEqual([0, 5000, 0]);
  expect(get().salaries).toMatchObject([{ payments: [{ net: 400 }, { net: 600 }] }]);
});

it("leaves pay, permissions and attendance to those who may change them", () => {
  const ravi = get().staff[0]!;
  asStaff("staff");
  get().updateStaff(ravi.id, { phone: "9800000001", salary: 99_000, perms: ["undo"], loginEmail: "x@y.in" });
  expect(get().staff[0]).toEqual({ ...ravi, phone: "9800000001" });
  expect(Object.keys(get().auditLogs[0]!.diff!)).toEqual(["phone"]);

  get().addAdvance(ravi.id, 500);
  get().addAttendance(ravi.id, "2026-07-01", "present");
  get().setAttendanceRule({ graceMinutes: 60 });
  expect([get().advances, get().attendance, get().attendanceRule.graceMinutes]).toEqual([[], [], 10]);

  asStaff("attendance");
  get().addAttendance(ravi.id, "2026-07-01", "absent");
  const mark = get().attendance[0]!;
  expect(get().correctAttendance(mark.id, "present", "Was here")).toBeNull();

  biz.setState({ session: { kind: "owner" } });
  expect(get().correctAttendance(mark.id, "absent", "Same")).toBeNull();
  expect(get().correctAttendance(mark.id, "present", " Was here ")).toMatchObject({ from: "absent", why: "Was here" });
  expect(get().attendance[0]!.status).toBe("present");
});

it("takes a leave request from asking to decision", () => {
  asStaff("leave");
  const { id, staffId } = get().addLeaveRequest({
    staffId: "somebody else",
    type: "sick",
    startDate: "2026-08-10",
    endDate: "2026-08-11",
    reason: "Fever",
  });
  expect(staffId).toBe(get().staff[0]!.id);
  expect(get().decideLeaveRequest(id, "approved")).toBeNull();

  biz.setState({ session: { kind: "owner" } });
  expect(get().decideLeaveRequest(id, "rejected", "  ")).toBeNull();
  expect(get().decideLeaveRequest(id, "approved", " Get well ")).toMatchObject({
    status: "approved",
    remark: "Get well",
  });
  expect(get().auditLogs[0]).toMatchObject({
    action: "leave.approve",
    summary: 'Approved leave request for "Ravi" (2026-08-10 to 2026-08-11)',
    reason: "Get well",
  });
  expect(get().cancelLeaveRequest(id)).toBe(false);
});

it("takes in each event of the attendance machine once", () => {
  const events = [
    { deviceId: "d1", sourceRecordId: "1", staffId: "st_1", at: "09:00" },
    { deviceId: "d1", sourceRecordId: "2" },
    { deviceId: "d1", sourceRecordId: "2" },
  ];
  expect(get().addPunchEvents(events)).toEqual({ imported: 2, duplicates: 1, unmatched: 1 });
  const { punches } = get();
  expect(punches[1]).toMatchObject({ status: "unmatched", problem: "No device-user mapping for this id" });
  expect(get().addPunchEvents(events)).toEqual({ imported: 0, duplicates: 3, unmatched: 0 });
  expect(get().punches).toBe(punches);
});

it("moves the teachers of an older document among the staff", () => {
  biz.setState({
    staff: [{ id: "st_old", name: "Meena", status: "active", kind: "teacher" }],
    teachers: [
      { id: "t1", name: " meena " },
      { id: "t2", name: "Arun", status: "active", subjectIds: ["sub_1"] },
    ],
    sections: [{ id: "sec_1", classId: "cls_1", name: "A", classTeacherId: "t2" }],
    subjects: [{ id: "sub_1", name: "Maths", teacherIds: ["t1", "t2"], classIds: [], periodsPerWeek: 5 }],
  });
  get().migrateLegacyTeachers();
  const [, arun] = get().staff;
  expect(arun).toMatchObject({
    name: "Arun",
    kind: "teacher",
    post: "Teacher",
    color: "#B45309",
    subjectIds: ["sub_1"],
  });
  expect(get().sections[0]!.classTeacherId).toBe(arun!.id);
  expect(get().subjects[0]!.teacherIds).toEqual(["st_old", arun!.id]);
  expect([get().staff.length, get().teachers]).toEqual([2, []]);
});
