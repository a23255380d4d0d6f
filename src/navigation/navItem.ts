import type { LucideIcon } from "lucide-react";

/** One entry of the program's menus. */
export interface NavItem {
  /** The page it opens; no two entries share one. */
  href: string;
  label: string;
  icon: LucideIcon;
}
