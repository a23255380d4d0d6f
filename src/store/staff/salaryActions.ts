import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { dropWhere, patchById } from "@/base/lists";
import type { New } from "../recordList";
import type { Advance, SalaryRecord } from "../records/staff";
import type { Slice } from "../slice";
import { salaryPreview, type SalaryPreview } from "./payroll";
import { isStaffSession, memberInLog, staffEntry } from "./staffLog";

/** Advances and salaries. Only the owner pays. */
export interface SalaryActions {
  addAdvance(staffId: string, amount: number, note?: string): void;
  /** Marks an advance as deducted from a salary, or open again. */
  markAdvanceAdjusted(id: string, adjusted: boolean): void;
  /** Books a month's salary, in place of an earlier one for the same month. */
  paySalary(salary: New<SalaryRecord>): void;
  salaryPreview(staffId: string, month: string): SalaryPreview;
}

const NOTHING: SalaryPreview = { present: 0, half: 0, leave: 0, absent: 0, days: 0, gross: 0, advance: 0, net: 0 };

export const salaryActions = ({ get, set, scheduleSave, books }: Slice): SalaryActions => ({
  addAdvance(staffId, amount, note = "") {
    if (isStaffSession(get())) return;
    const advance: Advance = { id: uid("adv"), staffId, date: todayISO(), amount, note, adjusted: false };
    set((state) => ({ advances: [...state.advances, advance] }));
    const summary = `Issued advance of ₹${amount} to ${memberInLog(get(), staffId)}${note && ` (${note})`}`;
    get().addAuditLog(staffEntry("salary.advance_add", "advance", advance.id, summary));
    scheduleSave();
  },

  markAdvanceAdjusted(id, adjusted) {
    if (isStaffSession(get())) return;
    const advance = get().advances.find((candidate) => candidate.id === id);
    set((state) => ({ advances: patchById(state.advances, id, { adjusted }) }));
    const deed = adjusted ? "Marked advance adjusted" : "Reopened advance";
    const summary = `${deed} of ₹${advance?.amount ?? 0} for ${memberInLog(get(), advance?.staffId ?? "")}`;
    const diff = { adjusted: { old: advance?.adjusted, new: adjusted } };
    get().addAuditLog(staffEntry("salary.advance_adjust", "advance", id, summary, { diff }));
    scheduleSave();
  },

  paySalary(fields) {
    if (isStaffSession(get())) return;
    const salary: SalaryRecord = { ...fields, id: uid("sal") };
    const { staffId, month, gross, net } = salary;
    set(({ salaries }) => ({
      salaries: [...dropWhere(salaries, (paid) => paid.staffId === staffId && paid.month === month), salary],
    }));
    const summary = `Processed salary of ₹${net} for ${memberInLog(get(), staffId)} (${month})`;
    const diff = { gross: { new: gross }, net: { new: net } };
    get().addAuditLog(staffEntry("salary.pay", "salary", salary.id, summary, { diff }));
    scheduleSave();
  },

  salaryPreview(staffId, month) {
    const { staff, attendance, advances } = get();
    const member = staff.find((candidate) => candidate.id === staffId);
    if (!member) return NOTHING;
    const open = advances.filter((candidate) => candidate.staffId === staffId && !candidate.adjusted);
    return salaryPreview(member, books.marks.inMonth(attendance, month).get(staffId), open);
  },
});
