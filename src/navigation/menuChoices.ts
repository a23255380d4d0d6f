import type { KeyValues } from "@/platform/platform";

/** Where the device keeps how its user arranged the menu: lists of pages. */
export const MENU_ORDER_KEY = "ravelkit.nav.order";
export const MENU_HIDDEN_KEY = "ravelkit.nav.hidden";

/** The window event that tells the menu to read both lists again. */
export const MENU_CHANGED = "ravelkit:nav-sync";

/** A stored list of pages: empty when there is none, undefined when it cannot be read. */
export function readPages(storage: KeyValues, key: string): string[] | undefined {
  try {
    const pages: unknown = JSON.parse(storage.get(key) ?? "[]");
    return Array.isArray(pages) ? pages.filter((page) => typeof page === "string") : undefined;
  } catch {
    return undefined;
  }
}

/** Brings the pages for staff back into the user's own menu. False when a list could not be read or stored. */
export function showStaffPages(storage: KeyValues): boolean {
  const rewrite = (key: string, change: (pages: string[]) => string[]) => {
    if (storage.get(key) === null) return true;
    const pages = readPages(storage, key);
    return pages !== undefined && storage.set(key, JSON.stringify(change(pages))) === "ok";
  };
  const unhidden = (pages: string[]) => pages.filter((page) => !["/staff", "/attendance", "/salary"].includes(page));
  return rewrite(MENU_HIDDEN_KEY, unhidden) && rewrite(MENU_ORDER_KEY, withStaff);
}

function withStaff(order: string[]): string[] {
  if (order.includes("/staff")) return order;
  if (order.includes("/attendance")) return order.toSpliced(order.indexOf("/attendance"), 0, "/staff");
  return order.toSpliced(order.indexOf("/invoices") + 1 || order.length, 0, "/staff");
}
