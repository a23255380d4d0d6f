import type { NavItem } from "./navItem";

export type Side = "before" | "after";

const BAR_SLOTS = 5;

/** The user's order of the pages: known ones once each, new ones at the end, home always first. */
export function normalizeNavOrder(saved: readonly unknown[], defaults: readonly string[]): string[] {
  const known = saved.filter((href): href is string => defaults.includes(href as string));
  const order = [...new Set([...known, ...defaults])];
  return order.includes("/") ? ["/", ...order.filter((href) => href !== "/")] : order;
}

/** Moves a page next to another one. */
export function moveHref(order: readonly string[], source: string, target: string, side: Side = "before"): string[] {
  if (source === target || !order.includes(source) || !order.includes(target)) return [...order];
  const others = order.filter((href) => href !== source);
  return others.toSpliced(others.indexOf(target) + (side === "after" ? 1 : 0), 0, source);
}

/**
 * The bar at the bottom of a phone: home, the pinned pages, and as many others as fit, with "More" at its end unless the
 * pinned ones fill it. A pinned page shows here even when it is hidden from the menu.
 */
export function buildBottomBar(
  visible: readonly NavItem[],
  pins: readonly string[],
  all: readonly NavItem[],
): NavItem[] {
  const apps = visible.filter(({ href }) => href !== "/more");
  const home = (pins.length > 0 ? [...all, ...apps] : apps).find(({ href }) => href === "/");
  const pinned = pins.flatMap((href) => all.find((item) => item.href === href && href !== "/more") ?? []);
  const first = new Set([...(home ? [home] : []), ...pinned]);
  // The menu at the top leads there, too.
  const more = first.size < BAR_SLOTS ? visible.filter(({ href }) => href === "/more") : [];
  const chosen = new Map([...first, ...apps].map((item) => [item.href, item]));
  return [...[...chosen.values()].slice(0, BAR_SLOTS - more.length), ...more];
}
