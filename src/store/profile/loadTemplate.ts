import { WEBSITE_BASE } from "@/base/config";
import type { Platform } from "@/platform/platform";
import { type BusinessTemplate, bundledTemplate } from "./templates";

const WEEK = 604_800_000;
const PATIENCE = 8000;

const cacheKey = (id: string) => `ravelkit.workshop.tpl_${id}`;

/**
 * The newest template of an id: from this device when it was fetched within a week, else from the maker's website,
 * else the built-in one. While cloud sync is off, the website is not asked.
 */
export async function loadTemplate(
  { storage, network }: Platform,
  id: string,
  { cloudOff }: { cloudOff: boolean },
): Promise<BusinessTemplate> {
  const cached = cachedTemplate(storage.get(cacheKey(id)), id);
  if (cached) return cached;
  if (!WEBSITE_BASE || cloudOff) return bundledTemplate(id);
  try {
    const reply = await network.request(`${WEBSITE_BASE}/templates/${encodeURIComponent(id)}.json`, {
      timeout: PATIENCE,
    });
    const template = readTemplate(reply.ok ? await reply.json() : null, id);
    if (!template) return bundledTemplate(id);
    storage.set(cacheKey(id), JSON.stringify({ at: Date.now(), tpl: template }));
    return template;
  } catch {
    return bundledTemplate(id);
  }
}

const isFilledText = (value: unknown): value is string => typeof value === "string" && value !== "";
const text = (value: unknown) => (isFilledText(value) ? value : undefined);
const texts = (value: unknown) => (Array.isArray(value) && value.every(isFilledText) ? value : undefined);

/** The template in what came from outside, if it is the one asked for. A field of the wrong kind counts as missing. */
function readTemplate(value: unknown, id: string): BusinessTemplate | undefined {
  const given = value as Partial<BusinessTemplate> | null | undefined;
  if (given?.id !== id || !Array.isArray(given.modules)) return undefined;
  const bundled = bundledTemplate(id);
  return {
    id,
    name: text(given.name) ?? bundled.name,
    tagline: text(given.tagline) ?? bundled.tagline,
    forTypes: texts(given.forTypes) ?? [],
    labels: {
      items: text(given.labels?.items) ?? bundled.labels.items,
      addItem: text(given.labels?.addItem) ?? bundled.labels.addItem,
      stock: text(given.labels?.stock) ?? bundled.labels.stock,
    },
    modules: given.modules.filter(isFilledText),
    features: texts(given.features) ?? [],
    recipeUnits: texts(given.recipeUnits),
    editorTypes: texts(given.editorTypes),
    softwares: texts(given.softwares),
    skillLevels: texts(given.skillLevels),
  };
}

function cachedTemplate(stored: string | null, id: string): BusinessTemplate | undefined {
  try {
    const { at, tpl } = JSON.parse(stored ?? "") as { at: number; tpl: unknown };
    return Date.now() - at < WEEK ? readTemplate(tpl, id) : undefined;
  } catch {
    return undefined;
  }
}
