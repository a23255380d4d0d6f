import { monthLabel } from "@/base/dates";
import { byText, groupBy, idOf } from "@/base/lists";
import { inr } from "@/base/money";
import type { BusinessDocument } from "../records/document";
import type { SalaryRecord } from "../records/staff";

type Pay = Partial<Pick<BusinessDocument, "salaries" | "staff">>;

/**
 * What the owner has to hear when a merge brings a second payment of a member's month. The books count the one made
 * last, but only he knows which money was handed over, and so which advances were really deducted.
 */
export function paidTwice(before: object, after: object): string[] {
  const { salaries: former = [] }: Pay = before;
  const { salaries = [], staff = [] }: Pay = after;
  if (former === salaries) return [];
  const known = new Set(former.map(idOf));
  const months = groupBy(
    salaries.filter(({ paid }) => paid),
    ({ staffId, month }) => `${staffId} ${month}`,
  );
  const isNew = (payments: SalaryRecord[]) => payments.length > 1 && payments.some(({ id }) => !known.has(id));

  return [...months.values()].filter(isNew).map((payments) => {
    const inOrder = payments.toSorted((a, b) => byText(a.id, b.id));
    const [{ staffId, month, advanceDeducted }] = inOrder;
    const name = staff.find(({ id }) => id === staffId)?.name || "a staff member";
    const paid = inOrder.map(({ net }) => inr(net)).join(" and ");
    const differ = inOrder.some((payment) => payment.advanceDeducted !== advanceDeducted);
    const advances = differ ? " Reopen any advance that was not really deducted." : "";
    return `Two devices paid ${name} for ${monthLabel(month)}: ${paid}. Only the last counts: check what was handed over.${advances}`;
  });
}
