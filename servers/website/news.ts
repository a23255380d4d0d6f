/*
 * Answers a request for one news tab with fixed headlines, dated relative to the moment of the
 * request so that they always look recent.
 */
import { Hono } from "hono";
import { badInput } from "../api/http/refusal.ts";

const HEADLINES = new Map([
  [
    "business",
    ["Wholesalers stock up for the festival season", "Small shops take most payments by UPI", "Freight rates ease"],
  ],
  ["markets", ["Shares close a quiet day higher", "Gold holds its price", "The rupee is steady against the dollar"]],
  [
    "economy",
    ["A good monsoon lifts rural demand", "Wholesale prices rise more slowly", "Lending rates stay as they are"],
  ],
  ["tax", ["What to check before filing GSTR-1", "E-invoices: who needs them", "Matching purchases with GSTR-2B"]],
]);

/**
 * Ages by position, newest first: 25 minutes, 3 hours and 2 days. Each tab needs no more titles
 * than there are ages here, since a fourth would get an invalid date and toISOString would throw.
 */
const MINUTES_OLD = [25, 3 * 60, 2 * 24 * 60];

/** Made-up headlines for each tab of the news, each of which says that it is a sample. */
export const newsRoutes = () =>
  new Hono().get("/", (c) => {
    const tab = c.req.query("tab") ?? "";
    const titles = HEADLINES.get(tab);
    // A request without a tab ends here too.
    if (!titles) throw badInput("There is no such tab.");
    const items = titles.map((title, at) => ({
      title: `Sample: ${title}`,
      link: `https://news.example/${tab}/${at + 1}`,
      source: "Sample News",
      time: new Date(Date.now() - MINUTES_OLD[at] * 60_000).toISOString(),
    }));
    return c.json({ ok: true, items });
  });
