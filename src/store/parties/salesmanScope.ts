import type { Contact } from "../records/parties";
import type { Session } from "../session/sessionFields";

/** The salesman whose parties alone are shown: a staff member who has parties of his own. */
export function salesmanScope(session: Session | null, parties: readonly Contact[]): string | undefined {
  if (session?.kind !== "staff") return undefined;
  return parties.some((party) => party.salesmanId === session.staffId) ? session.staffId : undefined;
}

/** Whether a salesman sees a party; without a salesman all are seen. */
export const isInScope = (party: Contact, scope: string | undefined) => !scope || party.salesmanId === scope;
