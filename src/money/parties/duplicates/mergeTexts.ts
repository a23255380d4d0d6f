import { counted } from "@/base/counted";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import type { Contact } from "@/store/records/parties";

/** The copy to keep, and the others of its group. */
export interface MergeChoice {
  keep: Contact;
  rest: Contact[];
}

/** What one copy knows of the party. */
export function copyDetails(copy: Contact, salesman: string | undefined): string {
  const { gstin, address, priceTier = "retail", extraDiscount, creditDays, openingBalance, beat } = copy;
  const details = inOneLine(
    gstin && "GSTIN",
    // Two of one name may be two people, and what is merged stays so.
    address,
    priceTier !== "retail" && `${priceTier} rates`,
    extraDiscount && `${extraDiscount}% off`,
    creditDays && `${creditDays} days credit`,
    openingBalance && `opening ${inr(openingBalance)}`,
    salesman,
    beat,
  );
  return details || "Name and phone only";
}

/** What is asked before a merge. */
export function mergeQuestion({ keep, rest }: MergeChoice, groups: readonly Contact[][]) {
  const surplus = groups.reduce((sum, group) => sum + group.length - 1, 0);
  const removed = rest.length === 1 ? "The other copy is removed" : "The other copies are removed";
  const others = surplus > rest.length ? "Other parties stay as they are. " : "";
  return {
    title: `Keep this ${keep.name} and merge ${counted(rest.length, "copy", "copies")}?`,
    body: `${removed}; their details fill the gaps and their bills join this khata. ${others}This cannot be undone.`,
  };
}
