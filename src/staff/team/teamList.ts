import { groupBy } from "@/base/lists";
import { phoneFinder } from "@/base/phones";
import { searchFor } from "@/base/typed";
import type { Staff } from "@/store/records/staff";
import type { OwedAdvance } from "@/store/staff/wages";
import { advanceTotals } from "../advances/advances";

export interface TeamFilter {
  search: string;
  status: Staff["status"] | "all";
  kind: NonNullable<Staff["kind"]> | "all";
}

/** The members who pass the filters. The search knows a post as it is stored, not its translation. */
export function filterTeam(staff: readonly Staff[], { search, status, kind }: TeamFilter): Staff[] {
  const hasText = searchFor(search.trim());
  const hasPhone = phoneFinder(search);
  return staff.filter(
    (member) =>
      (status === "all" || member.status === status) &&
      (kind === "all" || (member.kind ?? "helper") === kind) &&
      (hasPhone(member.phone) || hasText(member.name, member.email, member.post)),
  );
}

/** What each member still has to give back. */
export function advancesDue(advances: readonly OwedAdvance[]): Map<string, number> {
  const byMember = groupBy(advances, ({ staffId }) => staffId);
  return new Map([...byMember].map(([staffId, own]) => [staffId, advanceTotals(own).due]));
}
