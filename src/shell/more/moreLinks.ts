import { IS_HATU } from "@/base/config";
import type { Business } from "@/store/records/business";
import type { Session } from "@/store/session/sessionFields";
import { isPermitted, OWNER_ONLY } from "@/navigation/permissions";
import { STAFF_ROUTES } from "@/navigation/routePermissions";

/** The rows of the page "More" with the permission that a staff member needs here. */
const LINKS = [
  { href: "/invoices", label: "mo_invoices", perm: "invoices" },
  { href: "/inventory", label: "mo_inventory", perm: OWNER_ONLY },
  { href: "/reports", label: "mo_reports", perm: "reports" },
  { href: "/crm", label: "CRM", perm: "crm" },
  { href: "/staff", label: "staff", perm: "staff" },
  { href: "/appointments", label: "bookings", perm: "bookings" },
  { href: "/deals", label: "deals", perm: "deals" },
  { href: "/calculator", label: "calculator", perm: "calculator" },
  { href: "/projects", label: "mo_projects", perm: "projects" },
  { href: "/news", label: "mo_news", perm: OWNER_ONLY },
  { href: "/help", label: IS_HATU ? "nav_ai" : "mo_help", perm: OWNER_ONLY },
  { href: "/settings", label: "settings", perm: OWNER_ONLY },
];

/** The rows that this person sees. */
export function moreLinks(session: Session | null, staffMode: Business["staffMode"]) {
  return LINKS.filter(
    ({ href, perm }) => isPermitted(session, perm) && !(staffMode === "individual" && STAFF_ROUTES.includes(href)),
  );
}
