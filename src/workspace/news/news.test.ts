import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { t } from "@/language/dictionary";
import { createTestPlatform, type TestServer } from "@/test/testPlatform";
import { ageOf } from "./age";
import { freshNews, loadNews } from "./headlines";

const WEBSITE = "https://website.test";
const CACHE = "ravelkit.news.v1";
const NOW = Date.parse("2026-03-30T10:00:00Z");
const MINUTE = 60_000;
const GOLD = {
  title: "Gold holds",
  link: "https://news.example/gold",
  source: "Mandi Post",
  time: "2026-03-30T09:00Z",
};

const answering = (body: unknown) => createTestPlatform({ server: () => Response.json(body) });

beforeEach(() => void vi.useFakeTimers({ toFake: ["Date"], now: NOW }));
afterEach(() => void vi.useRealTimers());

it("keeps the headlines of each tab, fresh for half an hour", async () => {
  const platform = createTestPlatform({
    server: ({ url }) =>
      Response.json({ ok: true, items: url === `${WEBSITE}/api/news?tab=markets` ? [GOLD] : undefined }),
  });
  platform.storage.set(CACHE, "{broken");
  expect(await Promise.all([loadNews(platform, "markets", WEBSITE), loadNews(platform, "tax", WEBSITE)])).toEqual([
    [GOLD],
    [],
  ]);
  expect(JSON.parse(platform.storage.get(CACHE)!)).toEqual({
    markets: { at: NOW, items: [GOLD] },
    tax: { at: NOW, items: [] },
  });

  vi.setSystemTime(NOW + 30 * MINUTE - 1);
  expect(freshNews(platform.storage, "markets")).toEqual([GOLD]);
  expect(freshNews(platform.storage, "economy")).toBeUndefined();
  vi.setSystemTime(NOW + 30 * MINUTE);
  expect(freshNews(platform.storage, "markets")).toBeUndefined();
});

it.each<[string, TestServer]>([
  ["no connection", () => Promise.reject(new TypeError("Failed to fetch"))],
  ["a server error", () => Response.json({ ok: true, items: [] }, { status: 500 })],
  ["a refusal", () => Response.json({ ok: "yes", items: [] })],
  ["no JSON", () => new Response("<html>")],
])("falls back to old headlines after %s", async (_, server) => {
  const platform = createTestPlatform({ server });
  platform.storage.set(CACHE, JSON.stringify({ markets: { at: 1, items: [GOLD] }, tax: { at: 1, items: "none" } }));
  expect(await loadNews(platform, "markets", WEBSITE)).toEqual([GOLD]);
  expect(await loadNews(platform, "tax", WEBSITE)).toBeNull();
});

it("shows headlines that a full device cannot keep", async () => {
  const platform = answering({ ok: true, items: [GOLD] });
  platform.test.storage = "full";
  expect(await loadNews(platform, "markets", WEBSITE)).toEqual([GOLD]);
});

it("takes from outside only texts, and only links to web pages", async () => {
  const items = [
    null,
    { title: { html: "<b>" }, link: GOLD.link },
    { title: "Script", link: "javascript:alert(1)//https://", source: {}, time: [] },
    { title: "Own page", link: "/settings/danger" },
    { title: "Plain", link: "HTTP://news.example" },
  ];
  const platform = answering({ ok: true, items });
  const clean = [{ title: "Script" }, { title: "Own page" }, { title: "Plain", link: "HTTP://news.example" }];
  expect(await loadNews(platform, "tax", WEBSITE)).toEqual(clean);
  platform.storage.set(CACHE, JSON.stringify({ tax: { at: NOW, items } }));
  expect(freshNews(platform.storage, "tax")).toEqual(clean);
});

it.each([
  ["2026-03-30T11:00:00Z", "Just now"],
  ["2026-03-30T09:59:01Z", "Just now"],
  ["Mon, 30 Mar 2026 09:00:01 GMT", "59m ago"],
  ["2026-03-30T09:00:00Z", "1h ago"],
  ["2026-03-29T10:00:01Z", "23h ago"],
  ["2026-03-29T10:00:00Z", "1d ago"],
  ["soon", ""],
  [undefined, ""],
])("tells the age of a headline of %s", (time, age) => {
  expect(ageOf(time, NOW, (key) => t("en", key))).toBe(age);
});
