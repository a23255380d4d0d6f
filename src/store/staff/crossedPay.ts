import { monthLabel } from "@/base/dates";
import { byText, groupBy, idOf, sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { BusinessDocument } from "../records/document";
import type { SalaryRecord } from "../records/staff";
import { latestOfEach } from "./latest";

type Pay = Partial<Pick<BusinessDocument, "salaries" | "advances" | "staff">>;

/** What the owner has to hear when a merge brings a payment of a member that crossed another. */
export function crossedPay(before: object, after: object): string[] {
  const { salaries: former = [] }: Pay = before;
  const { salaries = [] }: Pay = after;
  if (former === salaries) return [];
  const known = new Set(former.map(idOf));
  return [...paidTwice(after, known), ...deductedTwice(before, after, known)];
}

const nameIn = ({ staff = [] }: Pay, staffId: string) =>
  staff.find(({ id }) => id === staffId)?.name || "a staff member";

/**
 * One month, paid on two devices. The books count the payment made last, but only the owner knows which money was handed
 * over, and so which advances were really deducted.
 */
function paidTwice(after: Pay, known: ReadonlySet<string>): string[] {
  const { salaries = [] } = after;
  const months = groupBy(
    salaries.filter(({ paid }) => paid),
    ({ staffId, month }) => `${staffId} ${month}`,
  );
  const isNew = (payments: SalaryRecord[]) => payments.length > 1 && payments.some(({ id }) => !known.has(id));

  return [...months.values()].filter(isNew).map((payments) => {
    const inOrder = payments.toSorted((a, b) => byText(a.id, b.id));
    const [{ staffId, month, advanceDeducted }] = inOrder;
    const name = nameIn(after, staffId);
    const paid = inOrder.map(({ net }) => inr(net)).join(" and ");
    const differ = inOrder.some((payment) => payment.advanceDeducted !== advanceDeducted);
    const advances = differ ? " Reopen any advance that was not really deducted." : "";
    return `Two devices paid ${name} for ${monthLabel(month)}: ${paid}. Only the last counts: check what was handed over, and enter what was paid beyond it as an advance.${advances}`;
  });
}

/** The same advance, deducted from two months: then more was deducted than was ever settled. */
function deductedTwice(before: Pay, after: Pay, known: ReadonlySet<string>): string[] {
  const tooMuch = ({ salaries = [], advances = [] }: Pay, staffId: string) => {
    const own = salaries.filter((payment) => payment.paid && payment.staffId === staffId);
    const settled = advances.filter((advance) => advance.adjusted && advance.staffId === staffId);
    const deducted = sumOf(
      latestOfEach(own, ({ month }) => month),
      ({ advanceDeducted }) => advanceDeducted,
    );
    return roundPaise(deducted - sumOf(settled, ({ amount }) => amount));
  };
  const { salaries = [] } = after;
  const paidNow = salaries.filter(({ id, advanceDeducted }) => advanceDeducted > 0 && !known.has(id));

  return [...new Set(paidNow.map(({ staffId }) => staffId))].flatMap((staffId) => {
    const more = roundPaise(tooMuch(after, staffId) - Math.max(0, tooMuch(before, staffId)));
    const isCrossed = more > 0 && (before.salaries ?? []).some((payment) => payment.staffId === staffId);
    if (!isCrossed) return [];
    return `Two devices deducted the same advance from ${nameIn(after, staffId)}'s pay: ${inr(more)} is to be handed back. Enter that as an advance, and mark it as settled.`;
  });
}
