import { groupBy } from "@/base/lists";
import type { Contact } from "../records/parties";
import { nameKey, phoneKey } from "./matching";
import { buyerId, isFilled } from "./merge";

/** Of a new buyer, whichever party stands for him. */
const OWN_FIELDS = ["id", "name", "createdDate"];

/** Whether two parties say different things of one detail, of which a merge would lose one. */
const areAtOdds = (one: Contact, other: Contact) =>
  (Object.keys(one) as (keyof Contact)[]).some(
    (field) =>
      !OWN_FIELDS.includes(field) && isFilled(one[field]) && isFilled(other[field]) && one[field] !== other[field],
  );

/**
 * New buyers whom two devices billed before they heard of each other, and only one of them with a phone: the party to
 * keep, and its copy. On one device, the second bill would have found the party of the first.
 */
export function crossedBuyers(
  contacts: readonly Contact[],
  areCrossed: (id: string, otherId: string) => boolean,
): [kept: Contact, copy: Contact][] {
  const byName = groupBy(contacts, ({ name }) => nameKey(name));
  return [...byName.values()].flatMap((namesakes): [Contact, Contact][] => {
    // Of three, only the user can tell who is who.
    if (namesakes.length !== 2) return [];
    const [kept, copy] = phoneKey(namesakes[0].phone) ? namesakes : namesakes.toReversed();
    const isOneBuyer = phoneKey(kept.phone) && !phoneKey(copy.phone) && !areAtOdds(kept, copy);
    const areMereBuyers = namesakes.every((party) => party.id === buyerId(party));
    return isOneBuyer && areMereBuyers && areCrossed(kept.id, copy.id) ? [[kept, copy]] : [];
  });
}
