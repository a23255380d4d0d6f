import { APP_NAME } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { byText } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { Advance, Staff } from "@/store/records/staff";

export interface AdvanceFilter {
  /** A member's id, or "all". */
  staffId: string;
  status: "unadjusted" | "adjusted" | "all";
  search: string;
}

const sumOf = (advances: readonly Advance[]) => roundPaise(advances.reduce((sum, { amount }) => sum + amount, 0));

/** What was given, what came back, and how many still owe. */
export function advanceTotals(advances: readonly Advance[]) {
  const open = advances.filter(({ adjusted }) => !adjusted);
  return {
    given: sumOf(advances),
    due: sumOf(open),
    settled: sumOf(advances.filter(({ adjusted }) => adjusted)),
    open: open.length,
    people: new Set(open.map(({ staffId }) => staffId)).size,
  };
}

/** The advances that the filters leave, the newest day first. */
export function findAdvances(
  advances: readonly Advance[],
  members: ReadonlyMap<string, Staff>,
  { staffId, status, search }: AdvanceFilter,
): Advance[] {
  const wanted = search.trim().toLowerCase();
  const hasText = (text = "") => text.toLowerCase().includes(wanted);
  return advances
    .filter((advance) => staffId === "all" || advance.staffId === staffId)
    .filter(({ adjusted }) => status === "all" || adjusted === (status === "adjusted"))
    .filter((advance) => hasText(members.get(advance.staffId)?.name) || hasText(advance.note))
    .sort((one, other) => byText(other.date, one.date));
}

/** The WhatsApp message that confirms an advance. */
export function voucherText({ amount, date, adjusted, note }: Advance, name: string, businessName: string): string {
  return [
    "*Advance Voucher*",
    businessName || APP_NAME,
    "",
    `Employee: ${name}`,
    `Amount: ${inr(amount)}`,
    `Date: ${fmtDate(date)}`,
    `Status: ${adjusted ? "Settled" : "Pending Payroll Adjustment"}`,
    ...(note ? [`Note: ${note}`] : []),
  ].join("\n");
}
