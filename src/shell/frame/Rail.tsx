import { GripVertical, LogOut, PanelLeftClose, PanelLeftOpen, Store, User } from "lucide-react";
import { type MouseEvent, type RefObject, useEffect, useRef, useState } from "react";
import { Link } from "react-router";
import { Btn } from "@/kit/Btn";
import { Logo } from "@/kit/Logo";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import type { NavItem } from "@/navigation/navItem";
import type { Navigation } from "@/navigation/useNavigation";
import { NotificationBell } from "../bell/NotificationBell";
import { EntryMenu, type MenuPlace } from "./EntryMenu";
import { useDrag } from "./useDrag";
import { useTips } from "./useTips";
import { Wordmark } from "./Wordmark";

/** The menu at the side of a wide window. Its entries can be dragged, and have a menu of their own on the right button. */
export function Rail({ navigation, path, onLogOut }: { navigation: Navigation; path: string; onLogOut: () => void }) {
  const t = useT();
  const session = useBiz((state) => state.session);
  const setPickBiz = useBiz((state) => state.setPickBiz);
  const openName = useBiz(({ businesses, business }) => businesses.length > 1 && business.name);
  const [menu, setMenu] = useState<MenuPlace | null>(null);
  const { isCollapsed, toggleCollapsed, more } = navigation;
  // Folding and unfolding is animated, the first display is not.
  const [atFirst] = useState(isCollapsed);
  const [wasToggled, setWasToggled] = useState(false);
  if (isCollapsed !== atFirst && !wasToggled) setWasToggled(true);
  const tips = useTips(isCollapsed);
  const drag = useDrag(navigation.place);
  const end = useRef<HTMLSpanElement>(null);
  const goesOn = useIsHidden(end);

  const openMenu = (event: MouseEvent, item: NavItem) => {
    event.preventDefault();
    const open = () => setMenu({ item, x: event.clientX, y: event.clientY });
    // On Linux and on a Mac the button is still down, and Firefox would take its release for a press beside the menu.
    if (event.buttons === 0) open();
    else window.addEventListener("mouseup", open, { once: true });
  };
  const staffName = session?.kind === "staff" ? session.name.trim().split(/\s+/)[0] : undefined;

  return (
    <aside className="rail" data-toggled={wasToggled} {...tips.area}>
      <div className="brand">
        <button
          type="button"
          className={isCollapsed ? "rail-logo" : "rail-wordmark"}
          title={isCollapsed ? undefined : "Click to collapse sidebar ([)"}
          aria-label={isCollapsed ? "Click to expand sidebar ([)" : undefined}
          data-tip="Expand sidebar ([)"
          onClick={toggleCollapsed}
        >
          {isCollapsed ? <Logo size="size-8" alt="" /> : <Wordmark />}
        </button>
        {!isCollapsed && (
          <>
            <NotificationBell />
            <Btn tone="icon" className="size-8" aria-label="Collapse sidebar ([)" onClick={toggleCollapsed}>
              <PanelLeftClose />
            </Btn>
          </>
        )}
      </div>

      <nav aria-label="Main">
        {navigation.visibleNav.map((item) => {
          const { href, label, icon: Icon } = item;
          return (
            <Link
              key={href}
              to={href}
              aria-current={href === path ? "page" : undefined}
              aria-label={isCollapsed ? label : undefined}
              data-tip={label}
              onContextMenu={(event) => openMenu(event, item)}
              {...drag.entry(href)}
            >
              <Icon />
              {!isCollapsed && (
                <>
                  <span className="cut flex-1">{label}</span>
                  <span className="rail-grip" title="Drag to rearrange (or Right Click)">
                    <GripVertical />
                  </span>
                </>
              )}
            </Link>
          );
        })}
        <span ref={end} className="h-px" />
      </nav>

      <footer data-covers={goesOn}>
        {!isCollapsed && openName && <b className="m-2 line-clamp-2 text-sm wrap-anywhere">{openName}</b>}
        <Link
          to={more.href}
          aria-current={more.href === path ? "page" : undefined}
          aria-label={isCollapsed ? more.label : undefined}
          data-tip={more.label}
        >
          <more.icon />
          {!isCollapsed && <span className="cut flex-1">{more.label}</span>}
        </Link>
        <RailButton
          icon={staffName ? User : Store}
          label={t("mo_switch")}
          shown={staffName}
          small={isCollapsed}
          onClick={() => setPickBiz(true)}
        />
        <RailButton icon={LogOut} label={t("mo_logout")} small={isCollapsed} onClick={onLogOut} />
        {isCollapsed && (
          <RailButton icon={PanelLeftOpen} label="Expand sidebar ([ or Esc)" small onClick={toggleCollapsed} />
        )}
      </footer>
      {tips.shown}
      {menu && (
        <EntryMenu
          // A new place is a new menu.
          key={`${menu.item.href} ${menu.x} ${menu.y}`}
          place={menu}
          navigation={navigation}
          onClose={() => setMenu((shown) => (shown === menu ? null : shown))}
        />
      )}
    </aside>
  );
}

/** Whether an element is scrolled out of sight. */
function useIsHidden(element: RefObject<Element | null>): boolean {
  const [isHidden, setHidden] = useState(false);
  useEffect(() => {
    const observer = new IntersectionObserver((seen) => setHidden(!seen.at(-1)!.isIntersecting));
    observer.observe(element.current!);
    return () => observer.disconnect();
  }, [element]);
  return isHidden;
}

function RailButton({
  icon: Icon,
  label,
  shown = label,
  small,
  onClick,
}: {
  icon: typeof Store;
  label: string;
  /** What stands there in place of the label. */
  shown?: string;
  small: boolean;
  onClick: () => void;
}) {
  const isNamed = !small && shown === label;
  return (
    <button
      type="button"
      title={isNamed || small ? undefined : label}
      aria-label={isNamed ? undefined : small ? label : `${shown}: ${label}`}
      data-tip={label}
      onClick={onClick}
    >
      <Icon />
      {!small && <span className="cut">{shown}</span>}
    </button>
  );
}
