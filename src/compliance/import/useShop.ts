import { useMemo } from "react";
import { useShallow } from "zustand/react/shallow";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { useBiz } from "@/store/useBiz";
import { listsOf, type Shop } from "./shop";

/** The open business; the same object for as long as none of its lists changes. */
export function useShop(): Shop {
  const lists = useBiz(useShallow(listsOf));
  const seesCosts = useSeesCosts();
  return useMemo(() => ({ ...lists, seesCosts, books: useBiz.books }), [lists, seesCosts]);
}
