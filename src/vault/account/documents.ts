import { done } from "@/base/reply";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import { INDEX, restGetIndex } from "../shared/accountIndex";
import { type Caller, RestError, restRequest } from "../shared/restRequest";
import { bizPath, restGetBiz } from "./api";

/** Index and copies in the shape of a document store. A copy is one text here, so large ones go through `api.ts`. */
type DocumentFields = Record<string, { stringValue: string } | undefined>;

const isIndex = (path: string) => /^vaults\/[^/]+$/.test(path);

function bizIdIn(path: string): string | null {
  const id = /^vaults\/[^/]+\/businesses\/([^/]+)$/.exec(path)?.[1];
  return id ? decodeURIComponent(id) : null;
}

function entriesIn(text = ""): BusinessListEntry[] {
  try {
    const entries: unknown = JSON.parse(text);
    return Array.isArray(entries) ? entries : [];
  } catch {
    return [];
  }
}

/** Reads "vaults/<uid>" or "vaults/<uid>/businesses/<id>"; null when there is no such document. */
export async function restGetDoc(
  platform: Caller,
  path: string,
): Promise<{ fields: DocumentFields; updateTime?: string } | null> {
  if (isIndex(path)) return { fields: { index: { stringValue: JSON.stringify(await restGetIndex(platform)) } } };
  const bizId = bizIdIn(path);
  const copy = bizId && (await restGetBiz(platform, bizId));
  if (!copy) return null;
  const [iv, data, salt] = [copy.iv, await copy.data.text(), copy.salt].map((stringValue) => ({ stringValue }));
  return { fields: { iv, data, salt }, updateTime: copy.updatedAt };
}

/** Writes such a document. A copy names no version, so the server takes only a first one. */
export async function restPutDoc(platform: Caller, path: string, fields: DocumentFields, timeout = 20_000) {
  const bizId = bizIdIn(path);
  if (!bizId && !isIndex(path)) throw new RestError("net", `Unsupported path: ${path}`);
  const [iv, data, salt, index] = ["iv", "data", "salt", "index"].map((name) => fields[name]?.stringValue ?? "");
  const body = bizId ? { iv, data, salt } : { entries: entriesIn(index) };
  await restRequest(platform, bizId ? bizPath(bizId) : INDEX, done, { method: "PUT", body, timeout });
}
