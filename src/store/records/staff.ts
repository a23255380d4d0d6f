export interface Staff {
  id: string;
  name: string;
  phone?: string;
  email?: string;
  post?: string;
  /** No screen fills it; without it, the post stands in. */
  department?: string;
  role?: string;
  gender?: string;
  photo?: string;
  avatar?: string;
  salaryType?: "monthly" | "daily";
  /** Rupees a month, or a day. Owner only. */
  salary?: number;
  payMethod?: string;
  payHandle?: string;
  joiningDate?: string;
  dob?: string;
  address?: string;
  status: "active" | "inactive";
  color?: string;
  loginEmail?: string;
  pinHash?: string;
  /** Permitted modules. */
  perms?: string[];
  kind?: "helper" | "teacher";
  subjectIds?: string[];
  classIds?: string[];
  sectionIds?: string[];
  responsibilities?: string[];
  availableDays?: number[];
  unavailableSlots?: string[];
}

export type AttendanceStatus = "present" | "half" | "leave" | "absent";

/** At most one mark for each member and date. */
export interface Attendance {
  id: string;
  staffId: string;
  date: string;
  status: AttendanceStatus;
  note?: string;
}

export interface AttendanceAudit {
  id: string;
  attendanceId: string;
  staffId: string;
  date: string;
  from: AttendanceStatus;
  to: AttendanceStatus;
  byStaffId: string;
  byName: string;
  why: string;
  at: number;
}

/** An event of an attendance machine. */
export interface Punch {
  id: string;
  deviceId: string;
  sourceRecordId: string;
  staffId?: string;
  importedAt: number;
  status?: string;
  problem?: string;
  [field: string]: unknown;
}

export interface DeviceUserMap {
  deviceId: string;
  deviceUserId: string;
  staffId: string;
  [field: string]: unknown;
}

export type LeaveType = "casual" | "sick" | "earned" | "emergency" | "unpaid";

export interface LeaveRequest {
  id: string;
  staffId: string;
  type: LeaveType;
  startDate: string;
  endDate: string;
  reason: string;
  status: "pending" | "approved" | "rejected" | "cancelled";
  appliedOn: string;
  remark?: string;
  decidedBy?: string;
  decidedOn?: string;
}

export interface Advance {
  id: string;
  staffId: string;
  date: string;
  amount: number;
  note?: string;
  adjusted: boolean;
}

/** One month's salary of one member. */
export interface SalaryRecord {
  id: string;
  staffId: string;
  month: string;
  gross: number;
  advanceDeducted: number;
  net: number;
  /** The paid days that it was for. */
  days?: number;
  paid: boolean;
  paidDate: string;
  paidMode: string;
}

export interface AttendanceRule {
  /** Weekdays, 0 = Sunday. */
  weeklyOffs: number[];
  holidays: string[];
  shiftStart: string;
  shiftEnd: string;
  graceMinutes: number;
  halfDayHours: number;
  flagMissingPunch: boolean;
  /** Days a calendar year. */
  entitlements: Record<LeaveType, number>;
}

export const DEFAULT_ATTENDANCE_RULE: AttendanceRule = {
  weeklyOffs: [0],
  holidays: [],
  shiftStart: "09:00",
  shiftEnd: "18:00",
  graceMinutes: 10,
  halfDayHours: 4,
  flagMissingPunch: true,
  entitlements: { casual: 12, sick: 12, earned: 18, emergency: 0, unpaid: 0 },
};
