import { counted } from "@/base/counted";
import { dotted } from "@/base/dotted";
import { groupBy } from "@/base/lists";
import type { Contact } from "@/store/records/parties";
import { inNameOrder } from "./orderBook";

/** A line of the route: the heading of a beat, or one of its parties. */
export type RouteLine = { heading: string } | { party: Contact };

/** The parties to visit on a weekday, beat by beat; all salesmen's unless one is named. */
export function beatRoute(parties: readonly Contact[], day: number, salesmanId = ""): RouteLine[] {
  const visited = parties.filter((party) => party.visitDay === day && (!salesmanId || party.salesmanId === salesmanId));
  return [...groupBy(inNameOrder(visited), (party) => party.beat?.trim() || "No beat set")]
    .sort(([one], [other]) => one.localeCompare(other))
    .flatMap(([beat, stops]) => [{ heading: `${beat} · ${stops.length}` }, ...stops.map((party) => ({ party }))]);
}

/** What a salesman wants to know at the party's door, besides its due. */
export const stopFacts = (party: Contact, salesman: string | undefined, pending: number) =>
  dotted([party.phone, salesman, pending > 0 && `${counted(pending, "order")} pending`]) || "No phone";
