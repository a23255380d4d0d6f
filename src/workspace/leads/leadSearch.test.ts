import { afterEach, expect, it, vi } from "vitest";
import { PUBLIC_LOOKUPS } from "@/base/config";
import { en } from "@/language/en/en";
import { type MapService, type Mood, testMaps } from "@/test/testMaps";
import { createTestPlatform } from "@/test/testPlatform";
import { createLeadSearch, type Line } from "./leadSearch";
import { mapServices } from "./mapServices";
import { readRecent, recordRecent, type Wish } from "./recentSearches";

const SIGRA: Wish = { area: " Sigra ", city: "Varanasi", cats: ["salon"], radius: "5" };
const RAMPUR: Wish = { ...SIGRA, area: "", city: "Rampur" };
const SERVICES: MapService[] = ["places", "maps", "mapsMirror"];

const english = (line?: Line) => line?.((key) => en[key as keyof typeof en]);

function finder(moods: Partial<Record<MapService, Mood>> = {}) {
  const platform = createTestPlatform();
  const maps = testMaps();
  Object.assign(maps.moods, moods);
  platform.test.server = (request) =>
    maps.answer(
      SERVICES.find((service) => request.url.startsWith(PUBLIC_LOOKUPS[service]))!,
      request,
    );
  const searches = createLeadSearch(platform);
  const statuses = new Set<string | undefined>();
  searches.subscribe(({ status }) => statuses.add(english(status)));
  return { platform, ...maps, statuses, now: searches.getState };
}

afterEach(() => vi.useRealTimers());

it("asks for the area, then for the chosen kinds around it, and lists them nearest first", async () => {
  const { now, asked, statuses } = finder();
  const wish = { ...SIGRA, cats: ["pharmacy", "gone", "gym"], radius: "2" };
  await Promise.all([now().search(wish), now().search(wish)]);

  expect(asked.map(({ url, query }) => query ?? url.search)).toEqual([
    "?format=jsonv2&addressdetails=1&countrycodes=in&limit=5&q=Sigra%2C%20Varanasi",
    '[out:json][timeout:25];(nwr["amenity"="pharmacy"](around:2000,25.3,83);' +
      'nwr["leisure"="fitness_centre"](around:2000,25.3,83););out center tags;',
  ]);
  expect([...statuses]).toEqual(["Searching…", "Searching: 2 types · 2km", undefined]);
  expect(now().results.map(({ key, name, dist, phone }) => [key, name, dist, phone])).toEqual([
    ["node/4", "Unnamed beauty", 1.1, "0542 222 0000"],
    ["way/2", "Roop Salon", 3, "+91 98765 43210"],
    ["relation/1", "Ganga Spa & Co", 9999, ""],
  ]);
  expect(now().recent).toMatchObject([{ place: "Sigra, Varanasi", area: "Sigra", cats: ["pharmacy", "gym"] }]);
});

it.each([
  [0.2, 1000],
  [2.5, 3000],
  [80, 50_000],
])("makes of a radius of %d km %d metres", async (radius, metres) => {
  const { platform, asked } = finder();
  await mapServices(platform.network).fetchPlaces(["shop=car", "shop=", "office"], 1, 2, radius, () => {});
  expect(asked[0]!.query).toBe(`[out:json][timeout:25];(nwr["shop"="car"](around:${metres},1,2););out center tags;`);
});

it("lets the user choose among several places, and has one word for a failure after that", async () => {
  const { now, asked } = finder({ maps: 429, mapsMirror: 429 });
  await now().search(RAMPUR);
  const shimla = now().choices[1]!;
  expect(shimla).toEqual({
    lat: 31.45,
    lon: 77.63,
    label: "Rampur, Shimla",
    detail: "town · Himachal Pradesh · 172001",
  });
  expect([now().choices.length, asked.length, now().status]).toEqual([3, 1, undefined]);

  await now().pick(RAMPUR, shimla);
  expect(asked[1]!.query).toContain("(around:5000,31.45,77.63)");
  expect([now().choices, english(now().error)]).toEqual([[], "Search failed."]);
});

it.each<[Partial<Record<MapService, Mood>>, string]>([
  [{ places: 500 }, "Area not found — check spelling."],
  [{ places: "garbled" }, "Search failed."],
  [{ maps: 504, mapsMirror: 504 }, "Server is busy (free quota) — retry in a minute."],
  [{ maps: "garbled", mapsMirror: 429 }, "Server is busy (free quota) — retry in a minute."],
  [{ maps: "overworked", mapsMirror: "overworked" }, "Server is busy (free quota) — retry in a minute."],
  [{ maps: 500, mapsMirror: 502 }, "Search failed."],
  [{ maps: 429, mapsMirror: "garbled" }, "Network is slow — retry."],
])("with %j the results go, the recent searches stay, and it says %j", async (failing, text) => {
  const { now, moods } = finder();
  await now().search(SIGRA);
  Object.assign(moods, failing);
  await now().search({ ...SIGRA, radius: "10" });
  expect([english(now().error), now().status, now().results, now().recent.length]).toEqual([text, undefined, [], 1]);
});

it("tells an empty area, an unknown one and a missing connection apart", async () => {
  const { now, asked, platform } = finder();
  await now().search({ ...SIGRA, area: " ", city: "" });
  expect([english(now().error), asked]).toEqual(["Area not found — check spelling.", []]);
  await now().search({ ...SIGRA, area: "Atlantis" });
  expect(english(now().error)).toMatch(/^Area not found — write a bigger city/);
  platform.test.server = () => Promise.reject(new TypeError("Failed to fetch"));
  await now().search(SIGRA);
  expect(english(now().error)).toBe("Failed to fetch");
});

it("gives a silent mirror thirty seconds, then asks the other", async () => {
  vi.useFakeTimers();
  const { now, asked, statuses } = finder({ maps: "silent" });
  const searching = now().search(SIGRA);
  await vi.advanceTimersByTimeAsync(29_999);
  expect(asked.map(({ service }) => service)).toEqual(["places", "maps"]);
  await vi.advanceTimersByTimeAsync(1);
  await searching;
  expect([statuses.has("First server busy — trying backup…"), now().results.length]).toEqual([true, 3]);
});

it("takes an empty map for an answer, and remembers the search", async () => {
  const { now, asked } = finder({ maps: "empty" });
  await now().search(SIGRA);
  expect(english(now().error)).toMatch(/^Nothing found — increase the radius/);
  expect([asked.length, now().recent.length]).toEqual([2, 1]);
});

it("remembers five searches, each once", () => {
  const platform = createTestPlatform();
  const record = (cats: string) => recordRecent(platform.storage, { ...SIGRA, cats: cats.split("+") }, 0);
  for (const cats of ["auto", "gym", "gym+hotel", "school", "hotel+gym", "clinic", "school"]) record(cats);
  const kept = readRecent(platform.storage).map(({ cats }) => cats.join("+"));
  expect(kept).toEqual(["school", "clinic", "hotel+gym", "gym+hotel", "gym"]);
  platform.test.storage = "full";
  expect(record("auto")).toEqual([]);
});

it.each([
  ["{not json", []],
  ['{"place":"Sigra"}', []],
  ['"Sigra"', []],
  [
    '[null,{"place":"Sigra","cats":["gym"]}]',
    [{ place: "Sigra", area: "Sigra", city: "", cats: ["gym"], radius: "5" }],
  ],
])("reads the stored searches %s", (stored, searches) => {
  const { storage } = createTestPlatform();
  storage.set("ravelkit.lfRecent", stored);
  expect(readRecent(storage)).toMatchObject(searches);
});
