import { IS_DESKTOP, UPDATE_MANIFEST } from "@/base/config";
import type { Network, Platform } from "@/platform/platform";

const BUILT_VERSION = "1.0.4";

/** The version of the installed app; empty in a plain browser, which always runs the newest one. */
export const installedVer = ({ phone }: Pick<Platform, "phone">): string =>
  phone.isNativeAppNow() || IS_DESKTOP ? BUILT_VERSION : "";

const withoutV = (version: string) => version.replace(/^v/i, "");

/** Compares two versions part by part: -1 when the first one is older, 1 when it is newer. */
export function cmpVer(first: string, second: string): -1 | 0 | 1 {
  const [one, other] = [first, second].map((version) => withoutV(version).split("."));
  for (let part = 0; part < Math.max(one.length, other.length); part++) {
    const texts = [one[part] ?? "", other[part] ?? ""];
    const [a, b] = texts.map(Number);
    const isText = Number.isNaN(a) || Number.isNaN(b);
    if (isText ? texts[0] !== texts[1] : a !== b) return (isText ? texts[0] < texts[1] : a < b) ? -1 : 1;
  }
  return 0;
}

/** The newest published version. Rejects with "no net" when it cannot be had. */
export async function fetchLatest(
  network: Pick<Network, "request">,
  manifest = UPDATE_MANIFEST,
): Promise<{ tag: string }> {
  const read = async () => {
    const response = await network.request(manifest, { cache: "no-store" });
    const published = response.ok ? ((await response.json()) as { latest?: string } | null) : null;
    return withoutV(String(published?.latest ?? ""));
  };
  const tag = manifest ? await read().catch(() => "") : "";
  if (!tag) throw new Error("no net");
  return { tag };
}
