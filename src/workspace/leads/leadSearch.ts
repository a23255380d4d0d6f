import { createStore } from "zustand/vanilla";
import type { TextKey } from "@/language/texts";
import type { Platform } from "@/platform/platform";
import { categoriesOf } from "./categories";
import { mapServices, placeName } from "./mapServices";
import { type FoundPlace, nearestFirst, type PlaceCandidate } from "./places";
import { readRecent, type RecentSearch, recordRecent, type Wish } from "./recentSearches";

/** A line for the user, in whichever language is chosen when it is shown. */
export type Line = (t: (key: TextKey) => string) => string;

interface LeadSearch {
  /** Set while a search runs. */
  status?: Line;
  error?: Line;
  /** The places that the typed area may mean, when there are several. */
  choices: readonly PlaceCandidate[];
  /** The place around which the results lie. */
  around: string;
  results: readonly FoundPlace[];
  recent: readonly RecentSearch[];
  /** Looks the area up, and searches around it unless the user has to choose. */
  search(wish: Wish): Promise<void>;
  /** Searches around one of the choices. */
  pick(wish: Wish, place: PlaceCandidate): Promise<void>;
}

const FAILURES: Record<string, TextKey> = {
  LF_AREA: "lf_area1",
  LF_AREA_BIG: "lf_area2",
  LF_BUSY: "lf_busy",
  LF_NET: "lf_slow",
};
const NOTHING_FOUND =
  "Nothing found — increase the radius (10–20 km), check the spelling, or try a bigger nearby area. Small towns have very little OpenStreetMap data.";

const failed: Line = (t) => t("lf_fail");

function explain(failure: unknown): Line {
  const said = failure instanceof Error ? failure.message : "";
  const key = FAILURES[said];
  if (key) return (t) => t(key);
  return said && !said.startsWith("LF_FAIL") ? () => said : failed;
}

/** The searches of one visit to the lead finder, one at a time. */
export function createLeadSearch({ network, storage }: Pick<Platform, "network" | "storage">) {
  const { geocodePlace, fetchPlaces } = mapServices(network);

  return createStore<LeadSearch>((set, get) => {
    const mayStart = (wish: Wish) => !get().status && categoriesOf(wish.cats).length > 0;

    async function run(work: () => Promise<void>, say: (failure: unknown) => Line) {
      set({ error: undefined, results: [], choices: [], status: (t) => `${t("lf_searching")}…` });
      await work().catch((failure) => set({ error: say(failure) }));
      set({ status: undefined });
    }

    async function searchAround(wish: Wish, place: PlaceCandidate) {
      const categories = categoriesOf(wish.cats);
      const tags = [...new Set(categories.flatMap((category) => category.tags))];
      set({ status: (t) => `${t("lf_searching")}: ${categories.length} types · ${wish.radius}km` });
      const places = await fetchPlaces(tags, place.lat, place.lon, Number(wish.radius) || 5, (attempt) => {
        if (attempt > 0) set({ status: (t) => t("lf_backup") });
      });
      set({
        around: place.label,
        results: nearestFirst(places, place),
        recent: recordRecent(storage, { ...wish, cats: categories.map(({ id }) => id) }, Date.now()),
        error: places.length === 0 ? () => NOTHING_FOUND : undefined,
      });
    }

    return {
      choices: [],
      around: "",
      results: [],
      recent: readRecent(storage),

      async search(wish) {
        if (!mayStart(wish)) return;
        if (!placeName(wish.area, wish.city)) return set({ error: (t) => t("lf_area1") });
        await run(async () => {
          const choices = await geocodePlace(wish.area, wish.city);
          if (choices.length > 1) set({ choices });
          else await searchAround(wish, choices[0]!);
        }, explain);
      },

      async pick(wish, place) {
        if (mayStart(wish))
          await run(
            () => searchAround(wish, place),
            () => failed,
          );
      },
    };
  });
}
