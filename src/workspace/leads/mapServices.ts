import { PUBLIC_LOOKUPS } from "@/base/config";
import { joined } from "@/base/dotted";
import { urlText } from "@/base/links";
import type { Network } from "@/platform/platform";
import { candidateOf, type GeocoderAnswer, type MapElement, placeOf } from "./places";

/** Tried in this order. */
const OVERPASS_MIRRORS = [PUBLIC_LOOKUPS.maps, PUBLIC_LOOKUPS.mapsMirror].map((host) => `${host}/api/interpreter`);
const PATIENCE_MS = 30_000;
const BUSY = [429, 504];

/** An area and its city in one line. */
export const placeName = (area: string, city: string) => joined(", ", area.trim(), city.trim());

/** The two public services of the open map. What fails throws an error whose message is a code that begins "LF_". */
export function mapServices(network: Network) {
  /** The places in India that an area and a city may mean: one at least, five at most. */
  async function geocodePlace(area: string, city: string) {
    const asked = `format=jsonv2&addressdetails=1&countrycodes=in&limit=5&q=${urlText(placeName(area, city))}`;
    const headers = { Accept: "application/json" };
    const response = await network.request(`${PUBLIC_LOOKUPS.places}/search?${asked}`, { headers });
    if (!response.ok) throw new Error("LF_AREA");
    const answers: GeocoderAnswer[] | null = await response.json().catch(() => null);
    if (!Array.isArray(answers)) throw new Error("LF_FAIL");
    if (answers.length === 0) throw new Error("LF_AREA_BIG");
    return answers.map(candidateOf);
  }

  /** The businesses with one of the tags around a point, from the first mirror that answers. */
  async function fetchPlaces(
    tags: readonly string[],
    lat: number,
    lon: number,
    radiusKm: number,
    onAttempt: (attempt: number) => void,
  ) {
    const query = overpassQuery(tags, lat, lon, radiusKm);
    let failure = "LF_FAIL";
    for (const [attempt, mirror] of OVERPASS_MIRRORS.entries()) {
      onAttempt(attempt);
      const outcome = await ask(mirror, query).catch(() => "LF_NET");
      if (typeof outcome !== "string") return outcome;
      failure = outcome;
    }
    throw new Error(failure);
  }

  async function ask(mirror: string, query: string) {
    const response = await network.request(mirror, {
      method: "POST",
      headers: { "Content-Type": "application/x-www-form-urlencoded" },
      body: `data=${urlText(query)}`,
      timeout: PATIENCE_MS,
      // The places of a whole city may take longer than that to arrive.
      untilSilent: true,
    });
    if (!response.ok) return BUSY.includes(response.status) ? "LF_BUSY" : `LF_FAIL:${response.status}`;
    const { elements = [], remark = "" }: { elements?: MapElement[]; remark?: string } = await response.json();
    // A mirror that gives up on a query says so in a remark, with the status 200.
    if (elements.length === 0 && remark.startsWith("runtime error")) return "LF_BUSY";
    return elements.flatMap((element) => placeOf(element) ?? []);
  }

  return { geocodePlace, fetchPlaces };
}

function overpassQuery(tags: readonly string[], lat: number, lon: number, radiusKm: number): string {
  const metres = 1000 * Math.min(50, Math.max(1, Math.round(radiusKm)));
  const statements = tags.map((tag) => {
    const [key, value] = tag.split("=");
    return key && value ? `nwr["${key}"="${value}"](around:${metres},${lat},${lon});` : "";
  });
  return `[out:json][timeout:25];(${statements.join("")});out center tags;`;
}
