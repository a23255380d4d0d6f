import { HATU_PATHS, IS_HATU } from "@/base/config";
import { MENU_HIDDEN_KEY, MENU_ORDER_KEY, readPages } from "@/navigation/menuChoices";
import type { KeyValues } from "@/platform/platform";

/** What there is to put back in the side menu. Only pages that this edition shows count as hidden. */
export function sidebarLayout(storage: KeyValues): { hasOrder: boolean; hidden: number } {
  const [order, hidden] = [readPages(storage, MENU_ORDER_KEY), readPages(storage, MENU_HIDDEN_KEY)];
  if (!order || !hidden) return { hasOrder: false, hidden: 0 };
  return { hasOrder: order.length > 0, hidden: hidden.filter((page) => !IS_HATU || HATU_PATHS.includes(page)).length };
}
