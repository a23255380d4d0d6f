/** How a mirror of the map answers: with a status, or in one of these ways. */
export type Mood = number | "well" | "empty" | "garbled" | "overworked" | "silent";

export type MapService = "places" | "maps" | "mapsMirror";

const at = (display_name: string, lat: string, lon: string) => ({ display_name, lat, lon, addresstype: "suburb" });

const AREAS: Record<string, object[]> = {
  "Sigra, Varanasi": [at("Sigra,  Varanasi, Uttar Pradesh, 221010, India", "25.3000", "83.0")],
  Rampur: [
    at("Rampur, Uttar Pradesh, India", "28.8", "79.03"),
    { display_name: "Rampur, Shimla, Himachal Pradesh, 172001, India", lat: "31.45", lon: "77.63", type: "town" },
    at("Rampur, Jaunpur, Uttar Pradesh, India", "25.48", "82.57"),
  ],
};

const ELEMENTS = [
  { type: "relation", id: 1, tags: { name: "Ganga Spa & Co" } },
  {
    type: "way",
    id: 2,
    center: { lat: 25.32, lon: 83.02 },
    tags: {
      name: " Roop Salon ",
      shop: "hairdresser",
      amenity: "cafe",
      phone: " ",
      "contact:mobile": "+91 98765 43210;0542 222 0001",
      url: "roop.example",
      email: "roop@salon.example?bcc=spy@evil.example",
      opening_hours: "Mo-Sa 10:00-20:00",
      "addr:housenumber": "12",
      "addr:neighbourhood": "Sigra",
      "addr:town": "Varanasi",
    },
  },
  { type: "node", id: 3, lat: 25.3, lon: 83.001, tags: { shop: "beauty", website: "nameless.example" } },
  { type: "node", id: 4, lat: 25.31, lon: 83, tags: { shop: "beauty", phone: "0542 222 0000" } },
];

/**
 * Stands in for the place search and the two mirrors of the map. It knows one "Sigra, Varanasi" and three "Rampur",
 * and has the same few salons everywhere.
 */
export function testMaps() {
  const moods: Record<MapService, Mood> = { places: "well", maps: "well", mapsMirror: "well" };
  const asked: { service: MapService; url: URL; query: string | null }[] = [];

  async function answer(service: MapService, request: Request): Promise<Response> {
    const url = new URL(request.url);
    asked.push({ service, url, query: new URLSearchParams(await request.text()).get("data") });
    const mood = moods[service];
    if (mood === "silent") return new Promise(() => {});
    if (mood === "garbled") return new Response("<html>");
    if (mood === "overworked") return Response.json({ elements: [], remark: "runtime error: Query timed out" });
    if (typeof mood === "number") return new Response(null, { status: mood });
    const route = `${request.method} ${url.pathname}`;
    if (route === "GET /search") return Response.json(AREAS[url.searchParams.get("q") ?? ""] ?? []);
    if (route === "POST /api/interpreter") return Response.json({ elements: mood === "empty" ? [] : ELEMENTS });
    return new Response(null, { status: 404 });
  }

  return { moods, asked, answer };
}
