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
