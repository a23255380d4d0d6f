import { ArrowDown, ArrowUp, Eye, EyeOff } from "lucide-react";
import { useLayoutEffect, useRef } from "react";
import { MenuItem, MenuPanel } from "@/kit/Menu";
import type { NavItem } from "@/navigation/navItem";
import type { Navigation } from "@/navigation/useNavigation";

/** The entry that was pressed, and where on the screen. */
export interface MenuPlace {
  item: NavItem;
  x: number;
  y: number;
}

const WIDTH = 210;
const HEIGHT = 250;

/** What can be done with an entry of the side menu. */
export function EntryMenu({
  place: { item, x, y },
  navigation,
  onClose,
}: {
  place: MenuPlace;
  navigation: Navigation;
  onClose: () => void;
}) {
  const menu = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => menu.current?.showPopover(), []);

  return (
    <MenuPanel
      ref={menu}
      aria-label={item.label}
      className="entry-menu"
      style={{ left: Math.min(x, window.innerWidth - WIDTH), top: Math.min(y, window.innerHeight - HEIGHT) }}
      onToggle={(event) => event.newState === "closed" && onClose()}
    >
      <p className="cap cut px-3 py-1.5">{item.label}</p>
      <MenuItem onClick={() => navigation.moveUp(item.href)}>
        <ArrowUp /> Move Up
      </MenuItem>
      <MenuItem onClick={() => navigation.moveDown(item.href)}>
        <ArrowDown /> Move Down
      </MenuItem>
      {item.href !== "/" && (
        <MenuItem onClick={() => navigation.hide(item.href)}>
          <EyeOff /> Hide app
        </MenuItem>
      )}
      {navigation.hiddenCount > 0 && (
        <MenuItem onClick={navigation.unhideAll}>
          <Eye /> Unhide all ({navigation.hiddenCount})
        </MenuItem>
      )}
    </MenuPanel>
  );
}
