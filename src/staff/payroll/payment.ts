import { fmtDate, todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { phoneFinder } from "@/base/phones";
import { searchFor } from "@/base/typed";
import type { SalaryPayment, Staff } from "@/store/records/staff";
import { awaitsPay, type PayRow } from "@/store/staff/payroll";

export const PAY_MODES = ["UPI", "Cash", "Bank"] as const;
export type PayMode = (typeof PAY_MODES)[number];
export type PayFilter = "all" | "unpaid" | "paid";

/** The rows that a search and a filter leave. */
export function findPayRows(rows: readonly PayRow[], search: string, filter: PayFilter): PayRow[] {
  const hasText = searchFor(search.trim());
  const hasPhone = phoneFinder(search);
  const isFound = ({ name, post, phone }: Staff) => hasPhone(phone) || hasText(name, post);
  return rows.filter((row) => ({ all: true, unpaid: awaitsPay(row), paid: row.paid })[filter] && isFound(row.member));
}

/** The address that a member's salary can be sent to by a QR code; empty when there is none. */
export function upiIdOf({ payMethod, payHandle = "" }: Staff): string {
  const handle = payHandle.trim();
  return (payMethod || "upi") === "upi" && /^\S+@\S+$/.test(handle) ? handle : "";
}

/** How a member is usually paid: as last in this month, or as the profile says. */
export function usualMode({ member, payments }: PayRow): PayMode {
  const last = payments.at(-1)?.paidMode;
  const method = member.payMethod || "upi";
  return PAY_MODES.find((mode) => mode === last) ?? (method === "upi" ? "UPI" : method === "bank" ? "Bank" : "Cash");
}

/** The payment of what a row still owes, handed over now. */
export const paymentOf = ({ member, next }: PayRow, month: string, paidMode: PayMode, now = new Date()) => ({
  staffId: member.id,
  month,
  ...next,
  paidDate: todayISO(now),
  paidMode,
});

/** What wages were cut by for advances: "− ₹500"; with a plus, what had been cut too much before. */
export const lessText = (advance: number): string => `${advance < 0 ? "+" : "−"} ${inr(Math.abs(advance))}`;

/** How a month was paid: "UPI · 31 Jul 2026". Of several payments, each has its amount. */
export const waysPaid = (payments: readonly SalaryPayment[]): string[] =>
  payments.map(({ net, paidMode, paidDate }) =>
    inOneLine(payments.length > 1 && inr(net), paidMode || "UPI", paidDate && fmtDate(paidDate)),
  );
