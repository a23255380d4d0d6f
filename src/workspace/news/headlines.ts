import { WEBSITE_BASE } from "@/base/config";
import { urlText } from "@/base/links";
import type { KeyValues, Network, Platform } from "@/platform/platform";

export const NEWS_TABS = [
  { id: "business", label: "nw_tab_business" },
  { id: "markets", label: "nw_tab_markets" },
  { id: "economy", label: "nw_tab_economy" },
  { id: "tax", label: "nw_tax_gst" },
] as const;

export type NewsTab = (typeof NEWS_TABS)[number]["id"];

export interface NewsItem {
  title: string;
  /** Only ever the address of a web page. */
  link?: string;
  source?: string;
  time?: string;
}

const CACHE_KEY = "ravelkit.news.v1";
const FRESH_FOR = 30 * 60_000;

/** The headlines of a tab that this device fetched within the last half hour. */
export function freshNews(storage: KeyValues, tab: NewsTab): NewsItem[] | undefined {
  const entry = cached(storage, tab);
  return entry && Date.now() - entry.at < FRESH_FOR ? entry.items : undefined;
}

/** The headlines of a tab: the website's, else those that this device has, however old; null when there are none. */
export async function loadNews(
  { storage, network }: Platform,
  tab: NewsTab,
  website = WEBSITE_BASE,
): Promise<NewsItem[] | null> {
  const items = website ? await fetchNews(network, website, tab) : null;
  if (!items) return cached(storage, tab)?.items ?? null;
  storage.set(CACHE_KEY, JSON.stringify({ ...readCache(storage), [tab]: { at: Date.now(), items } }));
  return items;
}

async function fetchNews(network: Network, website: string, tab: NewsTab): Promise<NewsItem[] | null> {
  try {
    const reply = await network.request(`${website}/api/news?tab=${urlText(tab)}`);
    const { ok, items } = fieldsOf(await reply.json());
    return reply.ok && ok === true ? headlinesIn(items) : null;
  } catch {
    return null;
  }
}

function readCache(storage: KeyValues): Record<string, unknown> {
  try {
    return fieldsOf(JSON.parse(storage.get(CACHE_KEY) ?? "{}"));
  } catch {
    return {};
  }
}

function cached(storage: KeyValues, tab: NewsTab) {
  const { at, items } = fieldsOf(readCache(storage)[tab]);
  return typeof at === "number" && Array.isArray(items) ? { at, items: headlinesIn(items) } : undefined;
}

/** Headlines come from outside: a field of the wrong kind counts as missing, and without a title there is none. */
function headlinesIn(items: unknown): NewsItem[] {
  if (!Array.isArray(items)) return [];
  return items.flatMap((item) => {
    const fields = fieldsOf(item);
    const [title, link, source, time] = [fields.title, fields.link, fields.source, fields.time].map(textOf);
    return title ? [{ title, link: link && /^https?:\/\//i.test(link) ? link : undefined, source, time }] : [];
  });
}

const textOf = (value: unknown) => (typeof value === "string" && value.trim()) || undefined;

const fieldsOf = (value: unknown) =>
  (value && typeof value === "object" && !Array.isArray(value) ? value : {}) as Record<string, unknown>;
