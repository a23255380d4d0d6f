import { APP_NAME } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { byText, sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { searchFor } from "@/base/typed";
import type { Staff } from "@/store/records/staff";
import type { OwedAdvance } from "@/store/staff/wages";

export interface AdvanceFilter {
  /** A member's id, or "all". */
  staffId: string;
  status: "unadjusted" | "adjusted" | "all";
  search: string;
}

/** What was given, what came back, and how many still owe. */
export function advanceTotals(advances: readonly OwedAdvance[]) {
  const open = advances.filter(({ due }) => due !== 0);
  const given = roundPaise(sumOf(advances, ({ amount }) => amount));
  const due = roundPaise(sumOf(open, (advance) => advance.due));
  return {
    given,
    due,
    settled: roundPaise(given - due),
    open: open.length,
    people: new Set(open.map(({ staffId }) => staffId)).size,
  };
}

/** The advances that the filters leave, the newest day first. */
export function findAdvances(
  advances: readonly OwedAdvance[],
  members: ReadonlyMap<string, Staff>,
  { staffId, status, search }: AdvanceFilter,
): OwedAdvance[] {
  const hasText = searchFor(search.trim());
  return advances
    .filter((advance) => staffId === "all" || advance.staffId === staffId)
    .filter(({ due }) => status === "all" || (due === 0) === (status === "adjusted"))
    .filter((advance) => hasText(members.get(advance.staffId)?.name, advance.note))
    .sort((one, other) => byText(other.date, one.date));
}

/** An advance on the screen; one that was kept back in part as "₹2,400 / ₹5,000". */
export const advanceText = ({ due, amount }: OwedAdvance): string =>
  due === 0 || due === amount ? inr(amount) : `${inr(due)} / ${inr(amount)}`;

/** The WhatsApp message that confirms an advance. */
export function voucherText({ amount, date, due, note }: OwedAdvance, name: string, businessName: string): string {
  return [
    "*Advance Voucher*",
    businessName || APP_NAME,
    "",
    `Employee: ${name}`,
    `Amount: ${inr(amount)}`,
    `Date: ${fmtDate(date)}`,
    `Status: ${due === 0 ? "Settled" : "Pending Payroll Adjustment"}`,
    ...(due !== 0 && due !== amount ? [`Balance: ${inr(due)}`] : []),
    ...(note ? [`Note: ${note}`] : []),
  ].join("\n");
}
