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
  /** What was paid up to a month ("YYYY-MM") before each change of the salary, the oldest first. Owner only. */
  formerPay?: ({ until: string } & Pick<Staff, "salary" | "salaryType">)[];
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
  /** Settled by hand. What wages keep back settles it too: see `owedAdvances`. */
  adjusted: boolean;
  /** How much was settled by hand; all of it where this is missing. Below 0, so much was opened again. */
  settledByHand?: number;
}

/** What a payment of wages kept back of an advance. */
export interface KeptBack {
  advanceId: string;
  /** Below 0 where too much had been kept back, and is given back. */
  amount: number;
}

/** Wages that were handed over once. */
export interface SalaryPayment {
  id: string;
  /** The paid days that it was for; the whole month without them. */
  days?: number;
  /** How many days of the month were paid before it. */
  daysBefore?: number;
  gross: number;
  /** What was handed over: the gross without what was kept back. */
  net: number;
  keptBack?: KeptBack[];
  paidDate: string;
  paidMode: string;
}

/** One month's salary of one member, with all its payments. */
export interface SalaryRecord extends Partial<Omit<SalaryPayment, "id">> {
  id: string;
  staffId: string;
  month: string;
  /** Without this list, the record is itself the month's one payment, once it is `paid`. */
  payments?: SalaryPayment[];
  paid?: boolean;
  advanceDeducted?: number;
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
