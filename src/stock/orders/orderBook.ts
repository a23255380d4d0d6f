import { ordersInScope } from "@/store/parties/salesmanScope";
import type { Contact } from "@/store/records/parties";
import type { SalesOrder } from "@/store/records/sales";
import type { Staff } from "@/store/records/staff";
import { isOpenOrder } from "@/store/sales/orders";

/** The orders and parties that a session sees. */
export interface OrderBook {
  /** The salesman who sees only what is his; absent for everybody else. */
  scope?: string;
  /** In the order of the register. */
  parties: readonly Contact[];
  pending: readonly SalesOrder[];
  finished: readonly SalesOrder[];
}

/** Everything, or for a salesman his parties, their orders and those that he booked for others. */
export function orderBook(orders: readonly SalesOrder[], parties: readonly Contact[], scope?: string): OrderBook {
  const shown = ordersInScope(orders, parties, scope);
  return {
    scope,
    parties: scope ? parties.filter((party) => party.salesmanId === scope) : parties,
    pending: shown.filter(isOpenOrder),
    finished: shown.filter((order) => !isOpenOrder(order)),
  };
}

/** Parties as a list shows them. */
export const inNameOrder = (parties: readonly Contact[]) => parties.toSorted((a, b) => a.name.localeCompare(b.name));

const isActive = ({ status }: Staff) => status === "active";

/** The name of a salesman, also of one who has left; nothing once he is deleted. */
export function salesmanName(staff: readonly Staff[], id: string | undefined): string | undefined {
  const members = staff.filter((member) => member.id === id);
  return (members.find(isActive) ?? members[0])?.name;
}

/** Those who can be chosen as a salesman. */
export const salesmanOptions = (staff: readonly Staff[]) =>
  staff.filter(isActive).map(({ id, name }) => ({ value: id, label: name }));
