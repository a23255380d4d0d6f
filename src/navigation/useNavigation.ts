import { useEffect, useMemo, useState } from "react";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { MENU_CHANGED, MENU_HIDDEN_KEY, MENU_ORDER_KEY, readPages } from "./menuChoices";
import { isAlone, navItems } from "./navItems";
import { buildBottomBar, moveHref, normalizeNavOrder, type Side } from "./navOrder";

const PINS_KEY = "ravelkit.mobile.quick_access";
const COLLAPSED_KEY = "ravelkit.nav.collapsed";
const MOST_PINS = 4;

/** Tells whoever shows the arrangement of the menu to read it again. */
export const tellMenuChange = () => void window.dispatchEvent(new Event(MENU_CHANGED));

/** Hears of each new arrangement, made in this window or in another one, until the result is called. */
export function onMenuChange(listener: () => void): () => void {
  const stopListening = platform.page.onStorage(listener);
  window.addEventListener(MENU_CHANGED, listener);
  return () => {
    stopListening();
    window.removeEventListener(MENU_CHANGED, listener);
  };
}

export type Navigation = ReturnType<typeof useNavigation>;

/** The menus as this user arranged them on this device, and everything that arranges them. */
export function useNavigation() {
  const t = useT();
  const session = useBiz((state) => state.session);
  const business = useBiz((state) => state.business);
  const { storage } = platform;

  const [order, setOrder] = useState(() => readPages(storage, MENU_ORDER_KEY) ?? []);
  const [hidden, setHidden] = useState(() => readPages(storage, MENU_HIDDEN_KEY) ?? []);
  const [pins, setPins] = useState(() => (readPages(storage, PINS_KEY) ?? []).slice(-MOST_PINS));
  const [isCollapsed, setIsCollapsed] = useState(() => storage.get(COLLAPSED_KEY) === "1");

  useEffect(() => {
    return onMenuChange(() => {
      setOrder((shown) => readPages(storage, MENU_ORDER_KEY) ?? shown);
      setHidden((shown) => readPages(storage, MENU_HIDDEN_KEY) ?? shown);
    });
  }, [storage]);

  const lists = useMemo(() => {
    const { all, menu, more } = navItems(business, session, t);
    const navOrder = normalizeNavOrder(order, menu.map(({ href }) => href)); // prettier-ignore
    const inOrder = navOrder.map((href) => menu.find((item) => item.href === href)!);
    const staysVisible = (href: string) => href === "/" || (href === "/staff" && !isAlone(business));
    const visibleNav = inOrder.filter(({ href }) => staysVisible(href) || !hidden.includes(href));
    return {
      /** Every page that this person may use here. */
      all,
      /** The way to all of them, with which each menu ends. No shortcut counts it. */
      more,
      navOrder,
      /** The entries of the side menu. */
      visibleNav,
      /** What the side menu leaves out. */
      otherTools: inOrder.filter((item) => !visibleNav.includes(item)),
      bottomBar: buildBottomBar([...visibleNav, more], pins, menu),
    };
  }, [business, session, t, order, hidden, pins]);

  const store = <T>(key: string, set: (value: T) => void) => {
    return (value: T) => {
      storage.set(key, JSON.stringify(value));
      tellMenuChange();
      set(value);
    };
  };
  const storeOrder = store(MENU_ORDER_KEY, setOrder);
  const storeHidden = store(MENU_HIDDEN_KEY, setHidden);
  const storePins = store(PINS_KEY, setPins);

  return {
    ...lists,
    pins,
    isCollapsed,
    hiddenCount: hidden.length,
    /** Puts a page next to another one. */
    place: (href: string, target: string, side: Side) => storeOrder(moveHref(lists.navOrder, href, target, side)),
    moveUp(href: string) {
      const above = lists.navOrder[lists.navOrder.indexOf(href) - 1];
      if (above) storeOrder(moveHref(lists.navOrder, href, above, "before"));
    },
    moveDown(href: string) {
      const at = lists.navOrder.indexOf(href);
      const below = at < 0 ? undefined : lists.navOrder[at + 1];
      if (below) storeOrder(moveHref(lists.navOrder, href, below, "after"));
    },
    hide(href: string) {
      if (href !== "/" && !hidden.includes(href)) storeHidden([...hidden, href]);
    },
    unhideAll: () => storeHidden([]),
    /** Puts a page on the phone's bottom bar, in place of the oldest of four, or takes it off. */
    togglePin(href: string) {
      if (href === "/more") return;
      const others = pins.filter((pin) => pin !== href);
      storePins(pins.includes(href) ? others : [...others, href].slice(-MOST_PINS));
    },
    toggleCollapsed() {
      storage.set(COLLAPSED_KEY, isCollapsed ? "0" : "1");
      setIsCollapsed(!isCollapsed);
    },
  };
}
