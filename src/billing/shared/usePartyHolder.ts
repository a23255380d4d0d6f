import { useMemo } from "react";
import { holderFinder } from "@/store/parties/mergedBuyers";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";

/**
 * Another device may merge or delete the party for which a form is open: `take` then gets the one of `parties` that has
 * taken it over, if any.
 */
export function usePartyHolder(
  party: Contact | undefined,
  parties: readonly Contact[],
  take: (holder?: Contact) => void,
): void {
  const isThere = useMemo(() => !party || parties.some(({ id }) => id === party.id), [party, parties]);
  if (isThere) return;
  const holder = holderFinder(useBiz.getState())(party?.id);
  take(parties.find(({ id }) => id === holder?.id));
}
