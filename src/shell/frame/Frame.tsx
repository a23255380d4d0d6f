import { type ReactNode, type RefObject, useLayoutEffect, useState } from "react";
import { useLocation } from "react-router";
import { cn } from "@/base/classNames";
import { enterPage } from "@/kit/enterPage";
import { Toaster } from "@/kit/Toaster";
import { useSteady } from "@/kit/useSteady";
import { useWindowEvent } from "@/kit/useWindowEvent";
import { useNavigation } from "@/navigation/useNavigation";
import { isTyping } from "@/navigation/isTyping";
import { ShortcutHost } from "../shortcuts/ShortcutHost";
import { Banners, SyncNoteBanner } from "./Banners";
import { BottomBar } from "./BottomBar";
import { Drawer } from "./Drawer";
import { FingerprintOffer } from "./FingerprintOffer";
import { LiveSyncChip } from "./LiveSyncChip";
import { LogOutDialog } from "./LogOutDialog";
import { PageErrorBoundary } from "./PageErrorBoundary";
import { Rail } from "./Rail";
import { routeWidth } from "./routeWidth";
import { Topbar } from "./Topbar";
import { useArrival } from "./useArrival";
import { useIsWide } from "@/kit/useIsWide";

/** Everything around a page: the menus, the messages, the keyboard. */
export function Frame({ children }: { children: ReactNode }) {
  const { pathname, key } = useLocation();
  const navigation = useNavigation();
  const isWide = useIsWide();
  const [isLeaving, setIsLeaving] = useState(false);
  // The drawer belongs to the opening of a page, so that every other one finds it closed.
  const [drawerOn, setDrawerOn] = useState<string | null>(null);
  const width = routeWidth(pathname);
  const isFull = width === "full";
  const { page, name } = useArrival(pathname);
  usePageEntrance(page, pathname, !isFull);
  useCollapseKeys(navigation.isCollapsed, navigation.toggleCollapsed);

  return (
    <div className={cn("frame", navigation.isCollapsed && "frame-small")}>
      <button type="button" className="btn skip" onClick={() => page.current?.focus()}>
        Skip to the page
      </button>
      <p ref={name} className="sr-only" aria-live="polite" />
      {isWide && <Rail navigation={navigation} path={pathname} onLogOut={() => setIsLeaving(true)} />}
      <div className="main">
        <div className="sticky top-0 z-20">
          <Banners />
          {!isWide && !isFull && <Topbar onMenu={() => setDrawerOn(key)} />}
        </div>
        <div className="relative">
          {isWide && !isFull && <LiveSyncChip className="frame-sync" />}
          {isWide && !isFull && <SyncNoteBanner passing />}
          <main ref={page} tabIndex={-1} className={isFull ? "page-full" : cn("page", width === "wide" && "page-wide")}>
            <PageErrorBoundary key={pathname}>{children}</PageErrorBoundary>
          </main>
        </div>
      </div>
      {!isWide && !isFull && <BottomBar items={navigation.bottomBar} path={pathname} />}
      {!isWide && (
        <Drawer
          open={drawerOn === key}
          onClose={() => setDrawerOn(null)}
          navigation={navigation}
          path={pathname}
          onLogOut={() => setIsLeaving(true)}
        />
      )}
      <LogOutDialog open={isLeaving} onClose={() => setIsLeaving(false)} />
      <FingerprintOffer />
      <ShortcutHost nav={navigation.visibleNav} pages={navigation.all} />
      <Toaster />
    </div>
  );
}

/** Lets the parts of each new page come in one after the other; leaving it ends that at once. */
function usePageEntrance(page: RefObject<HTMLElement | null>, path: string, moves: boolean) {
  useLayoutEffect(() => {
    if (!moves) return;
    const entrance = enterPage(page.current, { head: ".pagehead", blocks: ":scope > *", rows: "tbody tr, li" });
    return () => entrance?.complete();
  }, [page, path, moves]);
}

/** "[" folds the side menu and unfolds it; Escape unfolds it when nothing else wants that key. */
function useCollapseKeys(isCollapsed: boolean, toggle: () => void) {
  const { unfold } = useSteady({ unfold: () => isCollapsed && toggle() });
  useWindowEvent("keydown", (event) => {
    if (event.defaultPrevented || isTyping(document.activeElement)) return;
    // With AltGr, which some keyboards need for this sign, both Ctrl and Alt are down.
    const isCommand = event.metaKey || event.ctrlKey !== event.altKey;
    if (event.key === "[" && !isCommand) {
      event.preventDefault();
      toggle();
    }
    if (event.key !== "Escape" || document.querySelector('[aria-modal="true"], :popover-open')) return;
    // Whoever listens after this one may still take the key. By then the menu may have been unfolded, or folded.
    setTimeout(() => event.defaultPrevented || unfold());
  });
}
