import { Link } from "react-router";
import type { NavItem } from "@/navigation/navItem";

/** The bar at the thumb's end of a phone. */
export function BottomBar({ items, path }: { items: readonly NavItem[]; path: string }) {
  // A page that has no place of its own on the bar was reached through "More".
  const isHere = items.some(({ href }) => href === path);
  const current = (href: string) => (href === path ? "page" : href === "/more" && !isHere ? "true" : undefined);
  return (
    <nav className="bottombar" aria-label="Quick access">
      {items.map(({ href, label, icon: Icon }) => (
        <Link key={href} to={href} aria-current={current(href)}>
          <Icon />
          <span className="max-w-full px-0.5 text-balance wrap-anywhere">{label}</span>
        </Link>
      ))}
    </nav>
  );
}
