import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import type { BusinessDocument } from "../records/document";
import { isPaidTwice, wagesPaidTwice } from "./wages";

type Pay = Partial<Pick<BusinessDocument, "salaries" | "advances" | "staff">>;

/** What the owner has to hear when a merge brings wages for days that another device has paid too. */
export function crossedPay(before: object, after: object): string[] {
  const { salaries: former, advances: known = [] }: Pay = before;
  const { salaries = [], advances = [], staff = [] }: Pay = after;
  if (former === salaries) return [];
  const knownIds = new Set(known.map(idOf));
  // The other device may have made an advance of it already.
  const twice = [...advances.filter(isPaidTwice), ...wagesPaidTwice({ salaries, advances })];
  return twice
    .filter(({ id }) => !knownIds.has(id))
    .map(({ staffId, amount, note }) => {
      const name = staff.find(({ id }) => id === staffId)?.name || "a staff member";
      return `Two devices paid ${name} twice: ${note}. The second payment of ${inr(amount)} is now an advance, to be cut from the next pay: settle it if the money was handed over only once.`;
    });
}
