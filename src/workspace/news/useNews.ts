import { useEffect, useState } from "react";
import { platform } from "@/store/useBiz";
import { freshNews, loadNews, type NewsItem, type NewsTab } from "./headlines";

interface Showing {
  tab: NewsTab;
  /** Undefined while they are on their way; null when there are none to be had. */
  items: NewsItem[] | null | undefined;
  /** The moment from which their age is counted. */
  now: number;
}

const opened = (tab: NewsTab): Showing => ({ tab, items: freshNews(platform.storage, tab), now: Date.now() });

/** The open tab and its headlines. A reply that comes after its tab was left is only cached. */
export function useNews() {
  const [showing, setShowing] = useState(() => opened("business"));

  useEffect(() => {
    if (showing.items !== undefined) return;
    const { tab } = showing;
    void loadNews(platform, tab).then((items) =>
      setShowing((current) => (current === showing ? { tab, items, now: Date.now() } : current)),
    );
  }, [showing]);

  return {
    ...showing,
    open: (tab: NewsTab) => tab !== showing.tab && setShowing(opened(tab)),
    refresh: () => setShowing({ ...showing, items: undefined }),
  };
}
