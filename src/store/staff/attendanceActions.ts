/*
 * Keeps the attendance of the staff: marks set by hand or for the whole team, the owner's
 * corrections, and the raw punches of attendance machines. Marking first asks whether the user may
 * use attendance, while corrections, user maps and the rule are closed to a staff session. A mark
 * or a correction is first put into the state, then logged, then scheduled for saving. Punches are
 * stored on their own and do not change marks here.
 */
import { uid } from "@/base/ids";
import { patchById } from "@/base/lists";
import type { BizState } from "../bizState";
import {
  DEFAULT_ATTENDANCE_RULE,
  type Attendance,
  type AttendanceAudit,
  type AttendanceRule,
  type AttendanceStatus,
  type DeviceUserMap,
  type Punch,
} from "../records/staff";
import type { Slice } from "../slice";
import { leaveOn, teamOn } from "./leave";
import { isStaffSession, mayUse, memberInLog, staffEntry } from "./staffLog";

/** An event read from an attendance machine. */
type PunchEvent = Pick<Punch, "deviceId" | "sourceRecordId" | "staffId"> & Record<string, unknown>;

export interface AttendanceActions {
  /** Marks a member's day, in place of an earlier mark. */
  addAttendance(staffId: string, date: string, status: AttendanceStatus, note?: string): void;
  /** Marks everybody who has no mark on that date, or his approved leave; answers how many got this status. */
  markRemaining(date: string, status: AttendanceStatus): number;
  /** Corrects a mark and keeps why; null when refused. Only the owner corrects. */
  correctAttendance(attendanceId: string, status: AttendanceStatus, why: string): AttendanceAudit | null;
  /** Takes in the events of an attendance machine, each once. */
  addPunchEvents(events: readonly PunchEvent[]): { imported: number; duplicates: number; unmatched: number };
  /** Sets which machine user is which member. */
  setDeviceUserMaps(maps: DeviceUserMap[]): void;
  setAttendanceRule(patch: Partial<AttendanceRule>): void;
}

/**
 * A record number is told apart by its machine: record 7 of two devices makes two keys.
 */
const punchKey = (event: PunchEvent) => `${event.deviceId}:${event.sourceRecordId}`;

const markEntry = (state: BizState, { id, staffId, status, date }: Attendance) =>
  staffEntry(
    "attendance.mark",
    "attendance",
    id,
    `Marked attendance for ${memberInLog(state, staffId)} as ${status} on ${date}`,
  );

export const attendanceActions = ({ get, set, scheduleSave, books }: Slice): AttendanceActions => ({
  addAttendance(staffId, date, status, note) {
    if (!mayUse(get(), "attendance")) return;
    const mark: Attendance = { id: uid("att"), staffId, date, status, ...(note && { note }) };
    const { attendance } = get();
    // The lookup gets the same array that is copied below, so the marks it finds are the very
    // objects in that copy.
    const earlier = books.marks.written(attendance, date, staffId);
    // One copy of all years' marks is what a press can afford.
    const marks = attendance.concat(mark);
    // Marks are found by identity, searching from the end. Each must be in the list: for one that
    // is not, lastIndexOf gives -1 and splice would cut off the last mark, the new one.
    for (const old of earlier) marks.splice(marks.lastIndexOf(old), 1);
    set({ attendance: marks });
    get().addAuditLog(markEntry(get(), mark));
    scheduleSave();
  },

  markRemaining(date, status) {
    if (!mayUse(get(), "attendance")) return 0;
    const { attendance } = get();
    // Whoever has a mark on the date is skipped, whatever its status, so a second run adds nothing
    // for the same people.
    const marked = new Set(books.marks.on(attendance, date).map((mark) => mark.staffId));
    const leave = leaveOn(get(), date);
    const marks = teamOn(get().staff, date)
      .filter(({ id }) => !marked.has(id))
      // Before all "att_…": what another device has marked by hand holds, be it earlier.
      .map(({ id }): Attendance => ({ id: uid("at"), staffId: id, date, status: leave.get(id) ?? status }));
    // With nobody left to mark, neither the state nor the log is touched and no save is scheduled.
    if (marks.length === 0) return 0;
    set({ attendance: attendance.concat(marks) });
    for (const mark of marks) get().addAuditLog(markEntry(get(), mark));
    scheduleSave();
    // Approved leave takes the place of the asked status and is not counted unless it is the same.
    // Five unmarked members, one of them on leave, answer 4 for "present".
    return marks.filter((mark) => mark.status === status).length;
  },

  correctAttendance(attendanceId, status, why) {
    const mark = get().attendance.find((candidate) => candidate.id === attendanceId);
    const reason = why.trim();
    // Refused before anything is written: a staff session, a reason of blanks alone, an unknown
    // mark, or a status the mark has already.
    if (!canCorrectAttendance(!isStaffSession(get())) || !reason || !mark || mark.status === status) return null;

    // The old status is taken before the state changes, since the audit record, the summary and
    // the diff all need it.
    const { staffId, date, status: old } = mark;
    const correction: AttendanceAudit = {
      id: uid("aud"),
      attendanceId,
      staffId,
      date,
      from: old,
      to: status,
      byStaffId: "",
      byName: "Owner",
      why: reason,
      at: Date.now(),
    };
    // The mark and its audit record change in one update, so no reader sees one without the other.
    // The note is cleared along with the old status, and the newest correction stands first.
    set((state) => ({
      attendance: patchById(state.attendance, attendanceId, { status, note: undefined }),
      attendanceAudit: [correction, ...state.attendanceAudit],
    }));
    const summary = `Corrected attendance for ${memberInLog(get(), staffId)} from ${old} to ${status}: ${reason}`;
    const more = { diff: { status: { old, new: status } }, reason };
    get().addAuditLog(staffEntry("attendance.correct", "attendance", attendanceId, summary, more));
    scheduleSave();
    return correction;
  },

  addPunchEvents(events) {
    // Starts with the keys of the stored punches and grows with the batch, so an event repeated
    // within one import is dropped as well.
    const seen = new Set(get().punches.map(punchKey));
    const importedAt = Date.now();
    const punches: Punch[] = [];
    for (const event of events) {
      if (seen.has(punchKey(event))) continue;
      seen.add(punchKey(event));
      const unknown = { status: "unmatched", problem: "No device-user mapping for this id" };
      // An event without a member is still stored. The unmatched fields come last in the spread,
      // so they override a status the event brought along.
      punches.push({ ...event, id: uid("pch"), importedAt, ...(!event.staffId && unknown) });
    }
    if (punches.length) {
      set((state) => ({ punches: [...punches, ...state.punches] }));
      scheduleSave();
    }
    // Unmatched punches are among the imported ones. Of five events, two known already and one new
    // without a member, this answers imported 3, duplicates 2, unmatched 1.
    return {
      imported: punches.length,
      duplicates: events.length - punches.length,
      unmatched: punches.filter((punch) => !punch.staffId).length,
    };
  },

  // Replaces the whole list of maps; punches stored earlier keep the member they have, or none.
  setDeviceUserMaps(deviceUserMaps) {
    if (isStaffSession(get())) return;
    set({ deviceUserMaps });
    scheduleSave();
  },

  setAttendanceRule(patch) {
    if (isStaffSession(get())) return;
    // Later spreads win: defaults fill what the stored rule lacks, and the patch overrides both.
    set((state) => ({ attendanceRule: { ...DEFAULT_ATTENDANCE_RULE, ...state.attendanceRule, ...patch } }));
    scheduleSave();
  },
});

/** Only the owner corrects attendance. */
function canCorrectAttendance(isOwner: boolean): boolean {
  return isOwner;
}
