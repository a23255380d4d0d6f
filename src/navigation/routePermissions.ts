import type { Session } from "@/store/session/sessionFields";
import { isPermitted, OWNER_ONLY } from "./permissions";

/** What a staff member needs to open a page. A page that is not listed is open to everybody. */
export const ROUTE_PERMS: Readonly<Record<string, string>> = {
  "/": "home",
  "/classes": "home",
  "/timetable": "home",
  "/opd": "home",
  "/patients": "home",
  "/prescriptions": "home",
  "/medical-reports": "home",
  "/specialty": "home",
  "/equipment": "home",
  "/recalls": "home",
  "/sales": "sales",
  "/inventory": "sales",
  "/import": "sales",
  "/purchases": "sales",
  "/bank": "sales",
  "/expenses": "sales",
  "/workshop": "sales",
  "/jewellery": "sales",
  "/clinic": "sales",
  "/dispensary": "sales",
  "/invoices": "invoices",
  // What is changed there stands on every bill, and could name another UPI ID.
  "/invoices/designer": "invoices",
  "/receipt": "invoices",
  "/orders": "invoices",
  "/deals": "deals",
  "/staff": "staff",
  "/attendance": "attendance",
  "/salary": "salary",
  "/leave": "",
  "/leave/analytics": "leave",
  "/appointments": "bookings",
  "/calculator": "calculator",
  "/reports": "reports",
  "/analytics": "reports",
  "/crm": "crm",
  "/projects": "projects",
  "/audit": "audit",
  "/settings/audit": "audit",
  "/settings": OWNER_ONLY,
  "/assets": OWNER_ONLY,
};

/** The pages about staff, which a business of one person does without. */
export const STAFF_ROUTES: readonly string[] = ["/staff", "/attendance", "/leave", "/salary"];

/** Whether the person at work may open a page. */
export function mayOpen(session: Session | null, path: string): boolean {
  return isPermitted(session, STAFF_ROUTES.includes(path) ? "staff" : (ROUTE_PERMS[path] ?? ""));
}
