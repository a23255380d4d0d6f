import { HATU_PATHS, IS_HATU } from "@/base/config";
import { type Layout, layoutFor } from "@/store/profile/businessType";
import type { Business } from "@/store/records/business";
import type { Session } from "@/store/session/sessionFields";
import { isPermitted, OWNER_ONLY } from "./permissions";
import { STAFF_ROUTES } from "./routePermissions";
import { NAV_ICONS } from "./navIcons";
import type { NavItem } from "./navItem";

/** A page, its label (a key of the dictionary, or the text itself) and the permission that it needs. */
type Entry = readonly [href: string, label: string, perm: string];

const HOME: Entry = ["/", "home", "home"];
const STAFF: Entry = ["/staff", "staff", "staff"];
const ACTIVITY: Entry = ["/audit", "Activity Logs", "audit"];
const EXPENSES: Entry = ["/expenses", "nav_expenses", "sales"];
const INVOICES: Entry = ["/invoices", "invoices", "invoices"];
const ORDERS: Entry = ["/orders", "nav_orders", "invoices"];
const PURCHASES: Entry = ["/purchases", "ai_scr_purchases", "sales"];
const BOOKINGS: Entry = ["/appointments", "bookings", "bookings"];
const INVENTORY: Entry = ["/inventory", "nav_inventory", "sales"];
const CUSTOMERS: Entry = ["/crm", "nav_crm", "crm"];
const DEALS: Entry = ["/deals", "deals", "deals"];
const SALES: Entry = ["/sales", "sales", "sales"];
const MORE_PAGE: Entry = ["/more", "more", ""];

/** The first entries of a distributor's menu. */
const HATU_NAV: readonly Entry[] = [
  HOME,
  INVOICES,
  ["/crm", "nav_khata", "crm"],
  ORDERS,
  INVENTORY,
  PURCHASES,
  MORE_PAGE,
];

const SIMPLE_NAV: readonly Entry[] = [HOME, STAFF, ACTIVITY, EXPENSES, MORE_PAGE];

/** The first entries of the menu in the general edition, by the kind of business. */
const NAV: Readonly<Record<Layout, readonly Entry[]>> = {
  default: [HOME, SALES, INVENTORY, INVOICES, DEALS, STAFF, ACTIVITY, MORE_PAGE],
  school: [HOME, ["/classes", "nav_classes", "home"], STAFF, ACTIVITY, EXPENSES, MORE_PAGE],
  coaching: SIMPLE_NAV,
  clinic: [
    HOME,
    ["/opd", "OPD Queue", "home"],
    ["/patients", "Patients", "home"],
    ["/prescriptions", "Digital Rx", "home"],
    ["/medical-reports", "Medical Reports", "home"],
    ["/specialty", "Specialty Desk", "home"],
    ["/dispensary", "Dispensary", "sales"],
    ["/equipment", "Equipment", "home"],
    ["/recalls", "Tasks & Recalls", "home"],
    MORE_PAGE,
  ],
  salon: [HOME, BOOKINGS, SALES, INVOICES, CUSTOMERS, STAFF, ACTIVITY, MORE_PAGE],
  jewellery: [HOME, ["/jewellery", "sales", "sales"], INVOICES, STAFF, ACTIVITY, EXPENSES, MORE_PAGE],
};

/** The other entries, in this order in every edition. */
const MORE: readonly Entry[] = [
  STAFF,
  BOOKINGS,
  DEALS,
  INVOICES,
  PURCHASES,
  ["/bank", "ai_scr_bank", "sales"],
  ORDERS,
  ["/calculator", "calculator", "calculator"],
  ["/analytics", "nav_analytics", "reports"],
  ["/reports", "reports", "reports"],
  EXPENSES,
  ["/assets", "nav_assets", OWNER_ONLY],
  ["/timetable", "nav_timetable", "home"],
  CUSTOMERS,
  ["/projects", "nav_projects", "projects"],
  ACTIVITY,
  ["/news", "nav_news", ""],
  ["/help", IS_HATU ? "nav_ai" : "nav_help", ""],
  ["/settings", "settings", OWNER_ONLY],
];

const SIMPLE_MORE = ["/staff", "/expenses", "/assets", "/crm", "/audit", "/news", "/help", "/settings"];

/** Which of the other entries the general edition shows, by the kind of business. */
const MORE_ROUTES: Readonly<Record<Layout, readonly string[]>> = {
  default: MORE.map(([href]) => href).filter((href) => href !== "/timetable"),
  school: ["/timetable", "/staff", "/crm", "/audit", "/news", "/help", "/settings"],
  coaching: SIMPLE_MORE,
  clinic: [
    "/clinic",
    "/appointments",
    "/staff",
    "/expenses",
    "/assets",
    "/crm",
    "/audit",
    "/news",
    "/help",
    "/settings",
  ],
  salon: [
    "/appointments",
    "/sales",
    "/invoices",
    "/crm",
    "/staff",
    "/expenses",
    "/assets",
    "/audit",
    "/news",
    "/help",
    "/settings",
  ],
  jewellery: SIMPLE_MORE,
};

/** The menu entries that this person has in this business, in the program's own order; "/more" apart from the others. */
export function navItems(
  business: Pick<Business, "type" | "workshop" | "staffMode">,
  session: Session | null,
  t: (key: string) => string,
): { all: NavItem[]; more: NavItem[] } {
  const layout = layoutFor(business);
  const moreRoutes = IS_HATU ? HATU_PATHS : MORE_ROUTES[layout];
  const entries = new Map<string, Entry>();
  for (const entry of IS_HATU ? HATU_NAV : NAV[layout]) entries.set(entry[0], entry);
  for (const entry of MORE) if (moreRoutes.includes(entry[0]) && !entries.has(entry[0])) entries.set(entry[0], entry);

  const offered = [...entries.values()]
    .filter(([href, , perm]) => isPermitted(session, perm) && !(isAlone(business) && STAFF_ROUTES.includes(href)))
    .map(([href, label, perm]) => ({ href, label: t(label), icon: NAV_ICONS[href]!, perm }));
  const isMore = ({ href }: NavItem) => href === "/more";
  return { all: offered.filter((item) => !isMore(item)), more: offered.filter(isMore) };
}

/** Whether the owner works without staff. */
export const isAlone = (business: Pick<Business, "staffMode">) => business.staffMode === "individual";
