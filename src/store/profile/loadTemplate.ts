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
  const cached = readCache(storage.get(cacheKey(id)), id);
  if (cached) return cached;
  if (!WEBSITE_BASE || cloudOff) return bundledTemplate(id);
  try {
    const reply = await network.request(`${WEBSITE_BASE}/templates/${encodeURIComponent(id)}.json`, {
      timeout: PATIENCE,
    });
    const template: unknown = reply.ok ? await reply.json() : null;
    if (!isTemplate(template, id)) return bundledTemplate(id);
    storage.set(cacheKey(id), JSON.stringify({ at: Date.now(), tpl: template }));
    return template;
  } catch {
    return bundledTemplate(id);
  }
}

function isTemplate(value: unknown, id: string): value is BusinessTemplate {
  const template = value as Partial<BusinessTemplate> | null | undefined;
  return template?.id === id && Array.isArray(template.modules);
}

function readCache(text: string | null, id: string): BusinessTemplate | undefined {
  try {
    const { at, tpl } = JSON.parse(text ?? "") as { at: number; tpl: unknown };
    return Date.now() - at < WEEK && isTemplate(tpl, id) ? tpl : undefined;
  } catch {
    return undefined;
  }
}
