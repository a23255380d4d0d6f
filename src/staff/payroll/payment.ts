import { todayISO } from "@/base/dates";
import type { SalaryRecord, Staff } from "@/store/records/staff";
import { awaitsPay, type PayRow } from "@/store/staff/payroll";

export type PayMode = "UPI" | "Cash" | "Bank";
export type PayFilter = "all" | "unpaid" | "paid";

/** The rows that a search and a filter leave. */
export function findPayRows(rows: readonly PayRow[], search: string, filter: PayFilter): PayRow[] {
  const wanted = search.trim().toLowerCase();
  const isFound = ({ name, post, phone }: Staff) =>
    [name, post, phone].some((text = "") => text.toLowerCase().includes(wanted));
  return rows.filter((row) => ({ all: true, unpaid: awaitsPay(row), paid: row.paid })[filter] && isFound(row.member));
}

/** The address that a member's salary can be sent to by a QR code; empty when there is none. */
export function upiIdOf({ payMethod, payHandle = "" }: Staff): string {
  const handle = payHandle.trim();
  return (payMethod || "upi") === "upi" && /^\S+@\S+$/.test(handle) ? handle : "";
}

/** The record of paying a row now. */
export function paymentOf(row: PayRow, month: string, paidMode: PayMode, now = new Date()): Omit<SalaryRecord, "id"> {
  const { member, days, gross, advance, net } = row;
  const paidDate = todayISO(now);
  return { staffId: member.id, month, days, gross, advanceDeducted: advance, net, paid: true, paidDate, paidMode };
}
