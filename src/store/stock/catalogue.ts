import { PUBLIC_LOOKUPS, WEBSITE_BASE } from "@/base/config";
import { urlText } from "@/base/links";
import { asText, membersOf } from "@/base/unknown";
import type { Network } from "@/platform/platform";

/** A product as a public catalogue knows it. */
export interface CatalogueHit {
  barcode: string;
  name: string;
  brand: string;
  /** The size of the pack as printed: "500 ml". */
  quantity: string;
  image?: string;
  source: "food" | "beauty";
  sourceLabel: string;
}

/** The public catalogues. Where both know a product, the first one counts. */
const CATALOGUES = [
  { key: "food", label: "Food", base: PUBLIC_LOOKUPS.food },
  { key: "beauty", label: "Beauty", base: PUBLIC_LOOKUPS.beauty },
] as const;

const CATALOGUE_FIELDS = "code,product_name,brands,quantity,categories_tags,image_front_url,image_url";

const TRIES = 2;
const PATIENCE_MS = 7000;
const BUSY = [500, 502, 503, 504];
const HEADERS = {
  Accept: "application/json",
  "User-Agent": `Ravelkit/0.20.58${WEBSITE_BASE && ` (${WEBSITE_BASE})`}`,
};

type Catalogue = (typeof CATALOGUES)[number];

/** Makes the look-ups in the public catalogues. They never fail: who gets nothing lets the user type the item. */
export function createCatalogueLookup(network: Pick<Network, "request">) {
  async function fetchCatalogueJson(url: string): Promise<unknown> {
    for (let turn = 0; turn < TRIES; turn++) {
      try {
        const response = await network.request(url, { headers: HEADERS, cache: "no-store", timeout: PATIENCE_MS });
        if (BUSY.includes(response.status)) continue;
        return response.ok ? await response.json() : undefined;
      } catch {
        // No connection, no time, or no answer of the kind: one more try.
      }
    }
    return undefined;
  }

  return {
    /** The product with a barcode. */
    async lookupBarcode(code: string | undefined): Promise<CatalogueHit | undefined> {
      const digits = (code ?? "").replace(/\D/g, "");
      if (digits.length < 8) return undefined;
      const hits = await Promise.all(
        CATALOGUES.map(async (catalogue) => {
          const url = `${catalogue.base}/api/v2/product/${digits}.json?fields=${CATALOGUE_FIELDS}`;
          const answer = membersOf(await fetchCatalogueJson(url));
          return answer.status === 1 ? hitOf(answer.product, catalogue) : undefined;
        }),
      );
      return hits.find(Boolean);
    },

    /** The products that a name may mean, the likeliest first. */
    async searchProducts(query: string, limit = 8): Promise<CatalogueHit[]> {
      const wanted = query.trim().toLowerCase();
      if (wanted.length < 2) return [];
      const terms = [...new Set([wanted, wanted.split(/\s+/)[0]])];
      const found = await Promise.all(
        CATALOGUES.flatMap((catalogue) =>
          terms.map(async (term) => {
            const search = `search_terms=${urlText(term)}&search_simple=1&action=process&json=1&page_size=15`;
            const url = `${catalogue.base}/cgi/search.pl?${search}&fields=${CATALOGUE_FIELDS}`;
            const { products } = membersOf(await fetchCatalogueJson(url));
            return Array.isArray(products) ? products.map((product) => hitOf(product, catalogue)) : [];
          }),
        ),
      );
      return best(found.flat(), wanted, limit);
    },
  };
}

const textOf = (value: unknown) => asText(value).trim();

function hitOf(product: unknown, { key, label }: Catalogue): CatalogueHit | undefined {
  const fields = membersOf(product);
  const barcode = textOf(fields.code);
  const name = textOf(fields.product_name);
  if (!barcode || !name) return undefined;
  return {
    barcode,
    name,
    brand: textOf(textOf(fields.brands).split(",")[0]),
    quantity: textOf(fields.quantity),
    image: [fields.image_front_url, fields.image_url].map(textOf).find((url) => /^https:\/\//i.test(url)),
    source: key,
    sourceLabel: label,
  };
}

function best(found: readonly (CatalogueHit | undefined)[], wanted: string, limit: number): CatalogueHit[] {
  const byBarcode = new Map<string, CatalogueHit>();
  for (const hit of found) if (hit && !byBarcode.has(hit.barcode)) byBarcode.set(hit.barcode, hit);
  return [...byBarcode.values()]
    .map((hit) => ({ hit, score: scoreOf(hit, wanted) }))
    .filter(({ score }) => score > 0)
    .sort((one, other) => other.score - one.score)
    .slice(0, limit)
    .map(({ hit }) => hit);
}

/** How well a product fits. Those made for India, whose barcodes begin with 890, go first. */
function scoreOf({ name, brand, barcode }: CatalogueHit, wanted: string): number {
  const score = likeness(name.toLowerCase(), brand.toLowerCase(), wanted);
  return score > 0 && barcode.startsWith("890") ? score + 30 : score;
}

function likeness(name: string, brand: string, wanted: string): number {
  if (name === wanted) return 100;
  if (name.startsWith(wanted)) return 80;
  if (new RegExp(`\\b${wanted.replace(/[$()*+.?[\\\]^{|}]/g, "\\$&")}`).test(name)) return 60;
  if (name.includes(wanted)) return 40;
  return brand.includes(wanted) ? 20 : 0;
}
