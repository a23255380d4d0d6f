import type { Contact } from "../records/parties";
import type { SalesOrder } from "../records/sales";
import type { Session } from "../session/sessionFields";
import { partyFinder } from "./matching";

/** The salesman whose parties alone are shown: a staff member who has parties of his own. */
export function salesmanScope(session: Session | null, parties: readonly Contact[]): string | undefined {
  if (session?.kind !== "staff") return undefined;
  return parties.some((party) => party.salesmanId === session.staffId) ? session.staffId : undefined;
}

/** Whether a salesman sees a party; without a salesman all are seen. */
export const isInScope = (party: Contact, scope: string | undefined) => !scope || party.salesmanId === scope;

/** All orders, or for a salesman those of his parties and those that he booked for others. */
export function ordersInScope(orders: readonly SalesOrder[], parties: readonly Contact[], scope: string | undefined) {
  if (!scope) return orders;
  const partyOf = partyFinder(parties);
  return orders.filter((order) => order.salesmanId === scope || partyOf(order)?.salesmanId === scope);
}
