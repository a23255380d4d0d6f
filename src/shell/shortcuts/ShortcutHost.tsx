import { useState } from "react";
import { flushSync } from "react-dom";
import { useNavigate } from "react-router";
import { useWindowEvent } from "@/kit/useWindowEvent";
import { useBiz } from "@/store/useBiz";
import type { NavItem } from "@/navigation/navItem";
import { comboOf, effectiveCombos, SHORTCUTS, worksWhileTyping } from "@/navigation/shortcuts";
import { handlerOf, handOver } from "@/navigation/useShortcut";
import { GoToPalette } from "./GoToPalette";
import { isTyping } from "@/navigation/isTyping";
import { ShortcutList } from "./ShortcutList";

/**
 * Leaves a field and comes back to it. Some hand on what was typed only when they are left, as a press on "Save" does: an
 * item's name becomes that item.
 */
function settleField(field: Element | null) {
  if (!(field instanceof HTMLElement) || !isTyping(field)) return;
  flushSync(() => field.blur());
  field.focus({ preventScroll: true });
}

/**
 * Answers to the keyboard wherever the user is; `nav` are the entries of the side menu, as Alt and a digit open them, and
 * `pages` all that this person may use: a shortcut to another page is none.
 */
export function ShortcutHost({ nav, pages }: { nav: readonly NavItem[]; pages: readonly NavItem[] }) {
  const navigate = useNavigate();
  const own = useBiz((state) => state.shortcuts);
  const [shown, setShown] = useState<"palette" | "list" | null>(null);
  const combos = effectiveCombos(own);
  const shortcuts = SHORTCUTS.filter(({ href }) => !href || pages.some((page) => page.href === href));

  const go = (href: string) => void navigate(href);
  const openPageOf = (id: string, href: string) => {
    handOver(id);
    go(href);
  };

  /** Does what a shortcut stands for; false when that is nothing here. */
  const run = (id: string): boolean => {
    if (id === "form.save") settleField(document.activeElement);
    const handler = handlerOf(id);
    if (handler) {
      handler();
      return true;
    }
    // The browser's own way of saving would only confuse.
    if (id === "form.save") return true;
    if (document.querySelector('[aria-modal="true"]')) return false;
    if (id === "app.search") setShown("palette");
    else if (id === "app.help") setShown("list");
    else {
      const href = shortcuts.find((shortcut) => shortcut.id === id)?.href;
      const entry = nav[Number(id.replace("nav.", "")) - 1];
      if (href) openPageOf(id, href);
      else if (entry) go(entry.href);
      else return false;
    }
    return true;
  };

  useWindowEvent("keydown", (event) => {
    const combo = event.defaultPrevented || event.repeat ? "" : comboOf(event);
    const id = combo && SHORTCUTS.find((shortcut) => combos[shortcut.id] === combo)?.id;
    if (!id || (isTyping(document.activeElement) && !worksWhileTyping(combo))) return;
    if (run(id)) event.preventDefault();
  });

  return (
    <>
      {shown === "palette" && (
        <GoToPalette
          nav={nav}
          pages={pages}
          shortcuts={shortcuts}
          combos={combos}
          onClose={() => setShown(null)}
          onShortcut={(id, href) => {
            const handler = handlerOf(id);
            if (handler) handler();
            else openPageOf(id, href);
          }}
          onPage={go}
          onList={() => setShown("list")}
        />
      )}
      {shown === "list" && (
        <ShortcutList nav={nav} shortcuts={shortcuts} combos={combos} onClose={() => setShown(null)} />
      )}
    </>
  );
}
