import type { Gate } from "./gate";

/** The page in its frame, with whatever is half typed in it. */
export interface KeptPage {
  /** Changes when another page has to take its place. */
  opening: number;
  /** Whose it is: a business, and who works in it. */
  owner: string;
  /** Out of sight until the same person is back in the same business. */
  isWaiting: boolean;
}

/**
 * What becomes of the page at the next gate. It outlasts the picker, and a lock that the user did not ask for because
 * another window took the vault; any other closed gate ends it.
 */
export function keepPage(page: KeptPage | null, gate: Gate, owner: string, openElsewhere: boolean): KeptPage | null {
  if (gate === "frame") {
    if (page?.owner === owner && !page.isWaiting) return page;
    const isStranger = page?.isWaiting && page.owner !== owner;
    return { opening: (page?.opening ?? 0) + (isStranger ? 1 : 0), owner, isWaiting: false };
  }
  if (!page || !(gate === "pickBusiness" || (gate === "lock" && openElsewhere))) return null;
  return page.isWaiting ? page : { ...page, isWaiting: true };
}
