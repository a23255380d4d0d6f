import { STAFF_ROUTES } from "@/navigation/routePermissions";
import type { Gate } from "./gate";

/** The page in its frame, with whatever is half typed in it. */
export interface KeptPage {
  /** Changes when another page has to take its place. */
  opening: number;
  /** Whose it is: the id of a business, and after a blank that of the member of staff who works in it. */
  owner: string;
  /** Out of sight until the same person is back in the same business; out of the document while that is locked. */
  isWaiting: boolean;
}

/** Here PINs and other secrets are typed, which may not wait behind the lock screen. */
const hasSecrets = (path: string) => path.startsWith("/settings") || STAFF_ROUTES.includes(path);

const staffIn = (owner: string) => owner.split(" ")[1];

/**
 * What becomes of the page at the next gate. It outlasts the lock, which may come unasked when another window takes the
 * vault, and the picker; any other closed gate ends it.
 */
export function keepPage(page: KeptPage | null, gate: Gate, owner: string, path: string): KeptPage | null {
  if (gate === "frame") {
    if (page?.owner === owner && !page.isWaiting) return page;
    const isStranger = page?.isWaiting && page.owner !== owner;
    return { opening: (page?.opening ?? 0) + (isStranger ? 1 : 0), owner, isWaiting: false };
  }
  if (!page || !(gate === "lock" || gate === "pickBusiness") || hasSecrets(path)) return null;
  // The picker stands in the document with whatever waits, so that must be of the one who unlocked.
  if (gate === "pickBusiness" && staffIn(page.owner) !== staffIn(owner)) return null;
  return page.isWaiting ? page : { ...page, isWaiting: true };
}
