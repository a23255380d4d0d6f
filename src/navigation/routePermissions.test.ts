import { expect, it } from "vitest";
import { mayOpen } from "./routePermissions";

const staff = (...perms: string[]) => ({ kind: "staff" as const, staffId: "s1", name: "Bablu", perms });

it.each([
  ["/reports", staff("sales"), false],
  ["/reports", staff("reports"), true],
  ["/expenses", staff("home"), false],
  ["/", staff("sales"), false],
  // Every member finds the own record on the staff pages; the overview of all leave is another matter.
  ["/salary", staff(), true],
  ["/leave/analytics", staff("staff"), false],
  ["/leave/analytics", staff("leave"), true],
  // The sections of the settings protect themselves.
  ["/settings", staff("__owner__"), false],
  ["/settings/business", staff(), true],
  ["/settings/audit", staff(), false],
  // Whoever may not bill does not change what every bill says.
  ["/invoices/designer", staff("home"), false],
  ["/receipt", staff("sales"), false],
  ["/receipt", staff("invoices"), true],
  ["/settings", { kind: "owner" as const }, true],
])("%s for %j: %s", (path, session, allowed) => {
  expect(mayOpen(session, path)).toBe(allowed);
});
