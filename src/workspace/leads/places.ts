import { MAP_LINK_HOST } from "@/base/config";
import { inOneLine, joined } from "@/base/dotted";
import { urlText } from "@/base/links";
import { firstPhone } from "@/base/phones";
import { trimmed } from "@/base/unknown";

export interface Point {
  lat: number;
  lon: number;
}

/** One place that a typed area may mean. */
export interface PlaceCandidate extends Point {
  label: string;
  detail: string;
}

/** A business on the map. Without coordinates, both are 0. */
interface MappedPlace extends Point {
  key: string;
  name: string;
  category: string;
  address: string;
  phone: string;
  website: string;
  email: string;
  hours: string;
}

export interface FoundPlace extends MappedPlace {
  /** Kilometres from the searched place, or `NOWHERE`. */
  dist: number;
}

const NOWHERE = 9999;
const EARTH_DIAMETER_KM = 12_742;

/** The tags that may hold a detail, the best first. */
const PHONE_TAGS = [
  "phone",
  "contact:phone",
  "contact:mobile",
  "phone:mobile",
  "contact:whatsapp",
  "contact:phone2",
  "contact:phone:mobile",
];
const WEBSITE_TAGS = ["website", "contact:website", "url", "contact:web", "contact:url", "website:official"];
const EMAIL_TAGS = ["email", "contact:email", "contact:mail", "email:official"];
const CATEGORY_TAGS = ["shop", "amenity", "leisure", "tourism", "office"];
const ADDRESS_TAGS = [
  ["addr:housenumber"],
  ["addr:street"],
  ["addr:suburb", "addr:neighbourhood"],
  ["addr:city", "addr:town", "addr:village"],
  ["addr:postcode"],
];

/** An answer of the place search. */
export interface GeocoderAnswer {
  display_name?: string;
  lat?: string;
  lon?: string;
  addresstype?: string;
  type?: string;
}

/** A point, a building or an area in the map's reply. */
export interface MapElement extends Partial<Point> {
  type: string;
  id: number;
  center?: Point;
  tags?: Record<string, string>;
}

/** An answer of the place search as the user is offered it. */
export function candidateOf(answer: GeocoderAnswer): PlaceCandidate {
  const parts = trimmed(answer.display_name).split(",").map(trimmed);
  return {
    lat: Number(answer.lat),
    lon: Number(answer.lon),
    label: parts.slice(0, 2).join(", "),
    detail: inOneLine(trimmed(answer.addresstype || answer.type), parts[2], parts[3]),
  };
}

/** The business that an element of the map stands for; none when nothing is known that would lead to it. */
export function placeOf({ type, id, lat, lon, center, tags }: MapElement): MappedPlace | undefined {
  const first = (keys: readonly string[]) => keys.map((key) => trimmed(tags?.[key])).find(Boolean) ?? "";
  const name = first(["name"]);
  const category = first(CATEGORY_TAGS);
  const address = joined(", ", ...ADDRESS_TAGS.map(first));
  const phone = firstPhone(first(PHONE_TAGS));
  const hours = first(["opening_hours"]);
  if (!name && !phone && !address && !hours) return undefined;
  return {
    key: `${type}/${id}`,
    name: name || `Unnamed ${category || "place"}`,
    category,
    address,
    phone,
    website: first(WEBSITE_TAGS),
    email: first(EMAIL_TAGS),
    hours,
    lat: Number(lat ?? center?.lat) || 0,
    lon: Number(lon ?? center?.lon) || 0,
  };
}

/** The places with their distances, nearest first; those without coordinates come last. */
export const nearestFirst = (places: readonly MappedPlace[], from: Point): FoundPlace[] =>
  places
    .map((place) => ({ ...place, dist: place.lat && place.lon ? kilometres(from, place) : NOWHERE }))
    .toSorted((one, other) => one.dist - other.dist);

function kilometres(from: Point, to: Point): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2;
  const narrowing = Math.cos(radians(from.lat)) * Math.cos(radians(to.lat));
  const h = haversine(to.lat - from.lat) + narrowing * haversine(to.lon - from.lon);
  return Math.round(EARTH_DIAMETER_KM * Math.atan2(Math.sqrt(h), Math.sqrt(1 - h)) * 10) / 10;
}

/** Whether a place's distance is worth showing. */
export const hasDistance = ({ dist }: FoundPlace) => dist < 9000;

/** A link that looks a place up on a street map. */
export const mapLink = ({ name, lat, lon }: MappedPlace) =>
  `${MAP_LINK_HOST}/maps/search/?api=1&query=${urlText(name)}&query_place_id=&center=${lat},${lon}`;

/** A found place as a new lead; `around` names where it was searched for. */
export const leadOf = (place: MappedPlace, around: string, today: string) => ({
  name: place.name,
  phone: place.phone,
  email: place.email,
  website: place.website,
  source: `Finder · ${around}`,
  status: "new",
  note: inOneLine(place.category, place.address, place.hours && `Hours: ${place.hours}`),
  createdDate: today,
});
