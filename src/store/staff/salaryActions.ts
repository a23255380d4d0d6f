import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { patchById } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { New } from "../recordList";
import type { Advance, SalaryPayment, SalaryRecord } from "../records/staff";
import type { Slice } from "../slice";
import { paidIn, salaryPreview, type SalaryPreview } from "./payroll";
import { isStaffSession, memberInLog, staffEntry } from "./staffLog";
import { owedAdvances } from "./wages";

/** Advances and salaries. Only the owner pays. */
export interface SalaryActions {
  /** With an id that follows from its cause, two devices give it once. */
  addAdvance(staffId: string, amount: number, note?: string, id?: string): void;
  /** Settles by hand what is left of an advance, or opens all of it again. */
  markAdvanceAdjusted(id: string, adjusted: boolean): void;
  /** Books wages that were handed over, beside all others of the same month. */
  paySalary(wages: Pick<SalaryRecord, "staffId" | "month"> & New<SalaryPayment>): void;
  salaryPreview(staffId: string, month: string): SalaryPreview;
}

const NOTHING: SalaryPreview = { present: 0, half: 0, leave: 0, absent: 0, days: 0, gross: 0, advance: 0, net: 0 };

export const salaryActions = ({ get, set, scheduleSave, books }: Slice): SalaryActions => ({
  addAdvance(staffId, amount, note = "", id = uid("adv")) {
    if (isStaffSession(get())) return;
    const advance: Advance = { id, staffId, date: todayISO(), amount, note, adjusted: false };
    set((state) => ({ advances: [...state.advances, advance] }));
    const summary = `Issued advance of ₹${amount} to ${memberInLog(get(), staffId)}${note && ` (${note})`}`;
    get().addAuditLog(staffEntry("salary.advance_add", "advance", id, summary));
    scheduleSave();
  },

  markAdvanceAdjusted(id, adjusted) {
    if (isStaffSession(get())) return;
    const advance = owedAdvances(get()).find((candidate) => candidate.id === id);
    const { amount = 0, due = 0, settledByHand = advance?.adjusted ? amount : 0 } = advance ?? {};
    const kept = roundPaise(amount - settledByHand - due);
    // One that wages have kept back whole is opened whole again.
    const left = kept < amount ? roundPaise(amount - kept) : amount;
    const byHand = adjusted ? roundPaise(amount - kept) : roundPaise(amount - kept - left);
    set((state) => ({ advances: patchById(state.advances, id, { adjusted, settledByHand: byHand }) }));
    const deed = adjusted ? "Marked advance adjusted" : "Reopened advance";
    const summary = `${deed} of ₹${left} for ${memberInLog(get(), advance?.staffId ?? "")}`;
    const diff = { adjusted: { old: advance?.adjusted, new: adjusted } };
    get().addAuditLog(staffEntry("salary.advance_adjust", "advance", id, summary, { diff }));
    scheduleSave();
  },

  paySalary({ staffId, month, ...wages }) {
    if (isStaffSession(get())) return;
    const payment: SalaryPayment = { ...wages, id: uid("sal") };
    const { salaries } = get();
    const record = salaries.find((one) => one.staffId === staffId && one.month === month && one.payments);
    set({
      salaries: record
        ? patchById(salaries, record.id, { payments: [...record.payments!, payment] })
        : [...salaries, { id: uid("sal"), staffId, month, payments: [payment] }],
    });
    const { gross, net, paidMode } = payment;
    const summary = `Processed salary of ₹${net} for ${memberInLog(get(), staffId)} (${month})`;
    const diff = { gross: { new: gross }, net: { new: net }, paidMode: { new: paidMode } };
    get().addAuditLog(staffEntry("salary.pay", "salary", payment.id, summary, { diff }));
    scheduleSave();
  },

  salaryPreview(staffId, month) {
    const { staff, attendance } = get();
    const member = staff.find((candidate) => candidate.id === staffId);
    if (!member) return NOTHING;
    const open = owedAdvances(get()).filter((advance) => advance.staffId === staffId);
    return salaryPreview(paidIn(member, month), books.marks.inMonth(attendance, month).get(staffId), open);
  },
});
