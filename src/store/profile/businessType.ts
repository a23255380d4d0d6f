import type { Business } from "../records/business";
import { TEMPLATES, type WorkshopId } from "./templates";

/** Words in a business type, and the template they stand for. The first match counts: "Skin Clinic" is a clinic. */
const KEYWORDS: readonly [WorkshopId, RegExp][] = [
  ["restaurant", /restaurant|food|cafe|dhaba|bakery|hotel|canteen/],
  ["clinic", /clinic|hospital|doctor|health|medical|dental|pathology|nursing|ayurved|pharma|physio|dispensary/],
  ["salon", /salon|parlour|parlor|spa|hair|beauty|barber|stylist|nail|massage/],
  ["jewellery", /jewel|gold|silver|gem|ornament|kundan|polki/],
  ["coaching", /coach|tuition|institute/],
  ["school", /school|education|classes/],
  ["agency", /agency|video|edit|design|studio|freelanc|service/],
];

type Profile = Pick<Business, "type" | "workshop" | "jewellery">;

export type Layout = "default" | "school" | "coaching" | "clinic" | "salon" | "jewellery";
const LAYOUTS: readonly string[] = ["coaching", "school", "jewellery", "clinic", "salon"] satisfies Layout[];

/** The template that fits a type of business. */
export function workshopForType(type: string | null | undefined): WorkshopId {
  const name = (type ?? "").toLowerCase();
  const byWord = KEYWORDS.find(([, words]) => words.test(name));
  if (byWord) return byWord[0];
  const listed = TEMPLATES.find((template) => template.forTypes.some((own) => own.toLowerCase() === name));
  return listed?.id ?? "retail";
}

/** Which screens a business sees. */
export function layoutFor(business: Pick<Business, "type" | "workshop"> | null | undefined): Layout {
  const chosen = (business?.workshop ?? "").toLowerCase();
  const workshop = LAYOUTS.includes(chosen) ? chosen : workshopForType(business?.type);
  return LAYOUTS.includes(workshop) ? (workshop as Layout) : "default";
}

/**
 * Whether a business deals in jewellery, by its template, its type or its metal rates. Rates that are left over from a
 * jewellery workshop say nothing once its owner has switched to another: else its invoices would move no stock.
 */
export function isJewelleryBiz(business: Profile | null | undefined): boolean {
  if (!business) return false;
  const workshop = business.workshop?.toLowerCase();
  const hasOtherTrade = workshop !== "jewellery" && TEMPLATES.some(({ id }) => id === workshop);
  return (
    workshop === "jewellery" ||
    /jewel|gold|silver|gem|ornament|bullion|kundan|polki/i.test(business.type ?? "") ||
    workshopForType(business.type) === "jewellery" ||
    (!hasOtherTrade && Boolean(business.jewellery?.rates?.length || business.jewellery?.purities?.length))
  );
}
